using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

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

    public Button buyButton = null!;

    /// <summary>What the player pays with: coins, or a boost that he has.</summary>
    public SpriteWidget priceIcon = null!;
    public Label coinAmount = null!;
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
    public void Activate(PointOfLossType lossType, Action accept, Action? decline, MTXBundle bundle)
    {
        bool isFirst = _acceptUpsellCallback is null;
        (_acceptUpsellCallback, _declineUpsellCallback, _lossType, _bundleID) = (accept, decline, lossType, bundle.bundleID);
        (string header, Boost.BoostType boostType) = Offers[(int)lossType];
        if (lossType == PointOfLossType.OutOfBalls) PersistedDataManager.instance.EnableExtraBallBoost();
        Boost boost = SharedManagers.boostManager.GetBoost(boostType)!;
        headerText.Text = DialogManager.Localized(header);
        primaryBoostIcon.Sprite = boost.largeIconSpriteName;
        master.Sprite = masterSprites[(int)lossType];
        objectiveText.Text = Managers.objectivesManager.GetObjectiveProgressRemainingText() ?? "";
        if (Managers.objectivesManager.GetObjectiveIconForDisplay() is { } icon) objectiveIconPlaceholder.Sprite = icon;
        ShowPrice(bundle, !freeBoostGrant && BoostManager.GetBoostInventoryCount(boostType) > 0 ? boost : null);
        ShowBonus(bundle);
        ShowResult("", canRetry: false);
        if (isFirst) OfferVideo();
    }

    private void ShowPrice(MTXBundle bundle, Boost? own)
    {
        if (own is not null)
        {
            priceIcon.Sprite = own.iconSpriteName;
            buyButton.Caption!.Text = DialogManager.Localized("MasterCreditUseID");
        }
        priceIcon.Node.SetActive(own is not null || (!freeBoostGrant && PaysWithCoins));
        coinAmount.Node.SetActive(own is null && !freeBoostGrant);
        coinAmount.Text = PaysWithCoins
            ? $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(bundle.bundleID)}"
            : SharedManagers.transactionManager.TryGetCatalogItemPriceWithCurrencyAndFormat(bundle) ?? "";
    }

    private void ShowBonus(MTXBundle bundle)
    {
        bonusArea?.SetActive(!bundle.IsSingleItem());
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

    /// <summary>Closes the dialog without an answer.</summary>
    public void Withdraw()
    {
        if (_warning.Alive() is { } warning) DialogManager.Answer(warning, null);
        DialogManager.Answer(this, null);
    }

    /// <summary>Closes the dialog after a purchase with coins; after one in the store it tells how that ended.</summary>
    public void ShowOutcome(PurchaseOutcome outcome)
    {
        _blockingCloseDuringPurchase = false;
        bool isSold = outcome == PurchaseOutcome.Succeeded;
        if (isSold && PaysWithCoins)
        {
            DialogManager.Answer(this, null);
            return;
        }
        // A player who tried again while a purchase awaits approval would buy twice.
        ShowResult(outcome == PurchaseOutcome.Deferred ? "PurchaseDeferredText" : $"Purchase{outcome}", canRetry: outcome is PurchaseOutcome.Failed or PurchaseOutcome.Canceled);
        okButton.Node.SetActive(isSold);
        endGameButton?.Node.SetActive(!isSold);
        // The level goes on: nothing is left to give up.
        if (isSold) _declineUpsellCallback = null;
    }

    /// <summary>Shows a result in place of the offer; "" brings the offer back.</summary>
    private void ShowResult(string textKey, bool canRetry)
    {
        bool isOffer = textKey.Length == 0;
        resultText.Text = isOffer ? "" : DialogManager.Localized(textKey);
        buyButton.Node.SetActive(isOffer);
        videoPlace.SetActive(isOffer);
        retryButton.Node.SetActive(canRetry);
        okButton.Node.SetActive(false);
        endGameButton?.Node.SetActive(isOffer || canRetry);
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
                ShowResult("PurchaseInProgress", canRetry: false);
            }
        }
        _acceptUpsellCallback?.Invoke();
    }

    public void OnEndGameClicked()
    {
        if (_blockingCloseDuringPurchase) return;
        if (freeBoostGrant)
            OnAddBallsClicked();
        else if (_declineUpsellCallback is not null && _warningEnabled && warningDialogPrefab is not null && SharedManagers.levelManager.seriesLevelCount > 1)
        {
            _warning = DialogManager.SpawnDialog(warningDialogPrefab).Require<PointOfLossWarningDialog>();
            _warning.declineWawrningCallback = EndGame;
        }
        else
            EndGame();
    }

    private void EndGame() => DialogManager.Answer(this, _declineUpsellCallback);
}
