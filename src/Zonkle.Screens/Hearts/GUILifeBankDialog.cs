using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Live.Social;
using Zonkle.Live.Store;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens.Hearts;

/// <summary>For a player who wants more lives: he waits for the next one, buys a refill, or wins some.</summary>
public sealed partial class GUILifeBankDialog : Component, ILifeBankDialog
{
    // What the template holds

    public Label titleText = null!;

    /// <summary>Takes a heart for every life that the player can have.</summary>
    public Node hearts = null!;
    public Template heart = null!;

    /// <summary>How many hearts fit at their full size.</summary>
    [Within(1, 20)] public int heartsAtFullSize = 5;

    public Label timeToNextLife = null!;
    public Label nextLifeTime = null!;

    /// <summary>Says what the checkbox does while no countdown stands beside it.</summary>
    public Label reminderText = null!;

    public Button closeButton = null!;

    /// <summary>Friends give lives: the button leads to them, or to the login that finds some.</summary>
    public Node askButton = null!;
    public Node signInText = null!;
    public Template facebookDialogPrefab = null!;

    /// <summary>What can be done, from top to bottom; the panel is as long as the rows that are shown.</summary>
    public List<Node> rows = [];
    public SpriteWidget panel = null!;

    [Within(0, 200)] public float rowGap = 36f;

    /// <summary>Below the last row, where a text may ask the player to sign in.</summary>
    [Within(0, 400)] public float footHeight = 100f;

    // State

    private static readonly PerHost<string> Location = new(_ => "");

    private MetaMapUIController? _map;
    private int _shownLives = -1;

    /// <summary>Where the dialog was opened, for reports.</summary>
    public static string telemetryLocation { get => Location.Value; set => Location.Value = value; }

    string ILifeBankDialog.openedAt { set => telemetryLocation = value; }

    /// <summary>The player is done with it, with or without new lives.</summary>
    public event Action? OnClose;

    /// <summary>A refill was bought.</summary>
    public event Action? OnLivesAdded;

    private static LifeManager Lives => LifeManager.instance;

    public override void OnCreate()
    {
        timeToNextLife.Text = DialogManager.Localized("LifeBankNextLifeID");
        reminderText.Text = DialogManager.Localized("LifeBankNotificationID");
        OnUpdateUI();
    }

    public override void OnStart()
    {
        _map = MetaMapManager.instance?.uiController;
        if (_map is not null) _map.OnUpdateUI += OnUpdateUI;
        if (Lives.GetLifeCount() <= 0 && HasRefillInStore)
            NativeAlertHelper.ShowNativeAlert(DialogManager.Localized("LifeBankDialogTitleGetMoreLives"), DialogManager.Localized("LifeBankUnusedLives"));
        SharedManagers.transactionDecider.TellOffer(Refill);
        OfferVideo();
        OnUpdateUI();
    }

    /// <summary>On the map the dialog follows the map's own refresh.</summary>
    public override void OnUpdate()
    {
        if (_map is null) OnUpdateUI();
    }

    public override void OnDestroy()
    {
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded -= OnRewardVideoAdRewarded;
        if (_map is not null) _map.OnUpdateUI -= OnUpdateUI;
    }

    private void OnUpdateUI()
    {
        string untilNext = Lives.GetTimeUntilNextLifeString();
        int count = Lives.GetLifeCount();
        bool hasOffer = _sale == SaleStep.Offered;
        bool isMissingLives = count < LifeManager.CalculateMaxLives();
        bool showsTimer = isMissingLives && hasOffer;

        if (hasOffer) titleText.Text = DialogManager.Localized(isMissingLives ? "LifeBankDialogTitleGetMoreLives" : "LifeBankDialogTitleMaxLives");
        ShowHearts(count);
        nextLifeTime.Text = untilNext;
        nextLifeTime.Node.SetActive(showsTimer);
        timeToNextLife.Node.SetActive(showsTimer);
        reminderText.Node.SetActive(!showsTimer);
        bool isForSale = showsTimer && count <= 0 && (HasRefillInStore || SharedManagers.catalogManager.Sells(RefillBundle));
        // Soon after the start of the game the shop may open behind this dialog.
        if (isForSale) ShowPrice();
        coinBuyButton.SetActive(isForSale && PaysWithCoins);
        moneyBuyButton.SetActive(isForSale && !PaysWithCoins);
        askButton.SetActive(showsTimer && ZibRevSDKManager.Instance.IsAgeCompliant() && ZibRevSDKManager.Instance.IsATTAccepted());
        signInText.SetActive(askButton.ActiveSelf && !FacebookManager.IsFBLoggedIn());
        videoPlace.SetActive(isMissingLives && _adsButton.Alive() is not null);
        ArrangeRows();
    }

    private void ShowHearts(int count)
    {
        // A login may add a life to the maximum.
        int most = LifeManager.CalculateMaxLives();
        while (hearts.Children.Count < most) heart.Instantiate(hearts).Children[0].SetActive(false);
        hearts.LocalScale = new Vector3(Math.Min(1f, (float)heartsAtFullSize / most));
        refillText.Text = $"{most}";
        if (count == _shownLives) return;
        for (int i = 0; i < hearts.Children.Count; i++)
        {
            Node full = hearts.Children[i].Children[0];
            full.SetActive(i < count);
            if (_shownLives >= 0 && i >= _shownLives && i < count) full.TweenScaleFrom(new Vector3(0f, 0f, 1f), 0.35f).Eased(Ease.OutBack).IgnoringTimeScale();
        }
        _shownLives = count;
    }

    /// <summary>The rows that are shown close up, and the dialog stays in the middle of the screen.</summary>
    private void ArrangeRows()
    {
        float bottom = rows[0].LocalPosition.Y + HeightOf(rows[0]) * 0.5f + rowGap;
        foreach (Node row in rows)
        {
            if (!row.ActiveSelf) continue;
            float height = HeightOf(row);
            row.LocalPosition = row.LocalPosition with { Y = bottom - rowGap - height * 0.5f };
            bottom -= rowGap + height;
        }
        signInText.LocalPosition = signInText.LocalPosition with { Y = bottom - footHeight * 0.5f };
        float top = panel.Node.LocalPosition.Y + panel.Size.Y * 0.5f;
        panel.Size = panel.Size with { Y = top - bottom + footHeight };
        panel.Node.LocalPosition = panel.Node.LocalPosition with { Y = top - panel.Size.Y * 0.5f };
        Node window = Node.Require<DialogFrame>().window;
        window.LocalPosition = window.LocalPosition with { Y = -panel.Node.LocalPosition.Y };
    }

    private static float HeightOf(Node row) => row.GetBelow<SpriteWidget>(includeInactive: true)!.Size.Y;

    // Called by the dialog's controls

    public void OnAskFriendsButtonRelease()
    {
        if (FacebookManager.IsFBLoggedIn()) MessageManager.instance!.AskForHelp(MessageData.RequestType.RequestLife, telemetryLocation);
        else DialogManager.SpawnDialog(facebookDialogPrefab).Require<GUIFacebookLoginDialog>().telemetryLocation = Place.LifeBank;
    }

    /// <summary>Closes the dialog, but not while a purchase runs: its answer would reach nobody.</summary>
    public void OnCloseButtonRelease()
    {
        if (_sale == SaleStep.Running || this.Alive() is null) return;
        if (_sale == SaleStep.Offered) SharedManagers.transactionDecider.TellEnd(Refill, PurchaseOutcome.Canceled);
        DialogManager.Answer(this, OnClose);
    }
}
