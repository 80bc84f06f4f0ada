using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Results;

/// <summary>Tells by what the level is about to be lost, and offers what saves it.</summary>
public sealed partial class GUIPointOfLossDialog : Component, ABTestable
{
    private const string ABTestVariableBossBattlePOLWarning = "boss_battle_pol_warning";

    private static readonly (string Header, Boost.BoostType Boost)[] Offers =
    [
        ("OutOfBallsStringID", Boost.BoostType.ExtraBallsPointOfLoss),
        ("TimeBombExploded", Boost.BoostType.TimeBombExtender),
        ("EggDropped", Boost.BoostType.EggNet),
    ];

    // What the template holds

    public Label headerText = null!;
    public Label objectiveText = null!;
    public SpriteWidget objectiveIconPlaceholder = null!;
    public SpriteWidget primaryBoostIcon = null!;

    /// <summary>The Master who hopes for the best, with a sprite for each kind of loss.</summary>
    public SpriteWidget master = null!;
    public List<string> masterSprites = [];

    /// <summary>The two forms of the buy button. The one without coins also takes what the player has in stock, or is given.</summary>
    public Button coinBuyButton = null!;
    public Button moneyBuyButton = null!;
    public Label coinAmount = null!;
    public BuyButtonTextWrangler buyButtonTextManager = null!;
    public Button? endGameButton;

    /// <summary>What comes on top of the rescue.</summary>
    public Node? bonusArea;
    public List<SpriteWidget> multiBonusItemSprites = [];
    public List<Label> multiBonusItemTexts = [];

    /// <summary>How a purchase in the store goes.</summary>
    public Label resultText = null!;
    public Button retryButton = null!;
    public Button okButton = null!;

    public Template? warningDialogPrefab;

    /// <summary>A gift: there is nothing to pay and no reason to decline.</summary>
    public bool freeBoostGrant;

    // State

    private Action? _acceptUpsellCallback;
    private Action? _declineUpsellCallback;
    private string _bundleID = "";
    private bool _blockingCloseDuringPurchase;
    private bool _warningEnabled = true;

    /// <summary>Warns in front of the offer that a series is lost.</summary>
    private PointOfLossWarningDialog? _warning;

    private bool PaysWithCoins => SharedManagers.transactionDecider.PaysWithCoins(_bundleID);

    public override void OnCreate()
    {
        if (GameDataTunables.IsGameDataTunablesEnabled())
        {
            GameDataTunables.IsBossBattleWarningEnabled(Managers.boardManager.levelDescriptiveName, out bool? enabled);
            _warningEnabled = enabled ?? _warningEnabled;
        }
        SharedManagers.abTestManager.RegisterTestable(this);
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded += OnRewardVideoAdRewarded;
    }

    public override void OnDestroy()
    {
        SharedManagers.abTestManager.UnregisterTestable(this);
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded -= OnRewardVideoAdRewarded;
    }

    // A/B tests

    public string GetABTestResourceID() => "abtest_boss_battle";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableBossBattlePOLWarning, out string? value)) ABTestManager.TryConvertValueAbsolute(value, ref _warningEnabled);
    }

    // Set up by the owner

    /// <summary>Shows the offer, or shows it again.</summary>
    public void Activate(PointOfLossType lossType, Action accept, Action? decline, string productIdentifier)
    {
        bool isFirst = _acceptUpsellCallback is null;
        (_acceptUpsellCallback, _declineUpsellCallback, _lossType, _bundleID) = (accept, decline, lossType, productIdentifier);
        (string header, Boost.BoostType boostType) = Offers[(int)lossType];
        if (lossType == PointOfLossType.OutOfBalls) PersistedDataManager.instance.EnableExtraBallBoost();
        bool costsCoins = !freeBoostGrant && PaysWithCoins && BoostManager.GetBoostInventoryCount(boostType) <= 0;
        coinBuyButton.Node.SetActive(costsCoins);
        moneyBuyButton.Node.SetActive(!costsCoins);
        coinAmount.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(productIdentifier)}";
        headerText.Text = DialogManager.Localized(header);
        primaryBoostIcon.Sprite = SharedManagers.boostManager.GetBoost(boostType)!.largeIconSpriteName;
        master.Sprite = masterSprites[(int)lossType];
        objectiveText.Text = Managers.objectivesManager.GetObjectiveProgressRemainingText() ?? "";
        if (Managers.objectivesManager.GetObjectiveIconForDisplay() is { } icon) objectiveIconPlaceholder.Sprite = icon;
        if (isFirst) OfferVideo();
    }

    public void ShowBundleBonusContents(MTXBundle bundle)
    {
        for (int i = 0; i < multiBonusItemSprites.Count; i++)
        {
            bool isShown = i < bundle.bonusOffers.Count;
            multiBonusItemSprites[i].Node.SetActive(isShown);
            multiBonusItemTexts[i].Node.SetActive(isShown);
            if (!isShown) continue;
            MTXBundleItem item = bundle.bonusOffers[i];
            multiBonusItemSprites[i].Sprite = SharedManagers.boostManager.GetBoost(item.GetItemAsBoost())?.iconSpriteName ?? "";
            multiBonusItemTexts[i].Text = $"x{item.quantity}";
        }
    }

    // Results

    /// <summary>The purchase has succeeded. After one with coins there is nothing more to say.</summary>
    public void ResultSuccess()
    {
        if (PaysWithCoins)
        {
            DoDestroy();
            return;
        }
        ShowResultText("PurchaseSucceeded");
        okButton.Node.SetActive(true);
    }

    public void ResultError() => ShowFailure("PurchaseFailed", canRetry: true);

    public void ResultCancel() => ShowFailure("PurchaseCanceled", canRetry: true);

    /// <summary>A player who tried again while a purchase awaits approval would buy twice.</summary>
    public void ResultDefer() => ShowFailure("PurchaseDeferredText", canRetry: false);

    private void ShowFailure(string textKey, bool canRetry)
    {
        _blockingCloseDuringPurchase = false;
        ShowResultText(textKey);
        retryButton.Node.SetActive(canRetry);
        endGameButton?.Node.SetActive(true);
    }

    /// <summary>Shows a text in place of the offer.</summary>
    private void ShowResultText(string textKey)
    {
        foreach (Node? part in (Node?[])[coinBuyButton.Node, moneyBuyButton.Node, videoPlace, endGameButton?.Node, retryButton.Node, okButton.Node, primaryBoostIcon.Node, objectiveIconPlaceholder.Node, objectiveText.Node, bonusArea])
            part?.SetActive(false);
        resultText.Text = DialogManager.Localized(textKey);
    }

    // Called by the dialog's buttons

    public void OnAddBallsClicked()
    {
        if (!freeBoostGrant)
        {
            SharedManagers.adsMissionControl.Tell(new VideoNews(VideoStep.BoughtInstead, _adsButton.Alive() is not null));
            if (!PaysWithCoins)
            {
                _blockingCloseDuringPurchase = true;
                ShowResultText("PurchaseInProgress");
            }
        }
        _acceptUpsellCallback?.Invoke();
    }

    public void OnEndGameClicked()
    {
        if (_blockingCloseDuringPurchase) return;
        if (_warningEnabled && warningDialogPrefab is not null && SharedManagers.levelManager.isLevelInSeries())
        {
            _warning = DialogManager.SpawnDialog(warningDialogPrefab).Require<PointOfLossWarningDialog>();
            _warning.declineWawrningCallback = EndGame;
        }
        else
            EndGame();
    }

    /// <summary>Closes the dialog without an answer.</summary>
    public void DoDestroy()
    {
        if (_warning.Alive() is { } warning) DialogManager.Answer(warning, null);
        DialogManager.Answer(this, null);
    }

    private void EndGame() => DialogManager.Answer(this, _declineUpsellCallback);
}
