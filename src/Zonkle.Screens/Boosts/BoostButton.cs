using Zonkle.Engine.Input;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Game.Presentation;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Boosts;

/// <summary>Adds a boost to the coming shot, takes it back before the ball is fired, and sells one to whoever has none.</summary>
public sealed partial class BoostButton : Component
{
    public Boost.BoostType boostType;

    /// <summary>For duels only; the others are for all other boards.</summary>
    public bool isBossBattleBoost;

    /// <summary>What the player touches.</summary>
    public TouchItem button = null!;

    public SpriteRenderer frame = null!;
    public SpriteRenderer icon = null!;
    public TextRenderer counterText = null!;
    public Node counterContainer = null!;
    public Node buyContainer = null!;
    public Node? infoContainer;
    public Node? lockImage;

    /// <summary>Lit while the boost works for the coming shot.</summary>
    public Node activateImage = null!;

    /// <summary>
    /// Live events bring this boost: it is for sale only while one has left an offer. Otherwise the button tells where
    /// it comes from.
    /// </summary>
    public bool useInfoIcon;
    public Template? purchaseUpsellTemplate;
    public Template? informationDialogTemplate;

    public Color lockedIconColor = Color.White.WithAlpha(0.3f);
    public string emptyFrameSprite = "hud-boost-empty";
    public string lockedFrameSprite = "hud-boost-locked";

    private string _heldFrameSprite = "";

    private static BoostManager Boosts => SharedManagers.boostManager;

    /// <summary>Whether the game has the boost, for this kind of board. A duel that the player is meant to lose has no use for any.</summary>
    public bool isOffered => Boosts.GetBoost(boostType) is not null && Managers.bossBattleManager is var duel && duel.isBossBattleActive == isBossBattleBoost && !duel.isScriptedLoss;

    public bool unlocked => Boosts.IsBoostUnlocked(boostType);

    private bool IsLit => activateImage.ActiveSelf;

    private bool IsForSale => !useInfoIcon || PersistedDataManager.instance.IsEventBoostAvailable();

    // Life cycle

    public override void OnStart()
    {
        if (!isOffered)
        {
            Node.SetActive(false);
            return;
        }
        icon.Sprite = Boosts.GetBoost(boostType)!.iconSpriteName;
        _heldFrameSprite = frame.Sprite;
        UpdateCounterText();
        button.Clicked += OnClick;
        Boosts.OnBoostActivated += OnBoostChanged;
        Boosts.OnBoostInventoryChanged += OnBoostChanged;
        Boosts.OnBoostDeactivated += OnBoostDeactivated;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.objectivesManager.OnObjectivesInitialized += CheckForBoostTutorial;
    }

    public override void OnDestroy()
    {
        Boosts.OnBoostActivated -= OnBoostChanged;
        Boosts.OnBoostInventoryChanged -= OnBoostChanged;
        Boosts.OnBoostDeactivated -= OnBoostDeactivated;
    }

    // Actions

    public void UpdateCounterText()
    {
        bool isUnlocked = unlocked;
        int count = BoostManager.GetBoostInventoryCount(boostType);
        bool hasAny = count > 0, isCounted = hasAny || IsLit;
        lockImage?.SetActive(!isUnlocked);
        counterContainer.SetActive(isUnlocked && isCounted);
        buyContainer.SetActive(isUnlocked && !isCounted && IsForSale);
        infoContainer?.SetActive(isUnlocked && !isCounted && !IsForSale);
        counterText.Text = count.ToString();
        icon.Color = isUnlocked ? Color.White : lockedIconColor;
        frame.Sprite = !isUnlocked ? lockedFrameSprite : hasAny ? _heldFrameSprite : emptyFrameSprite;
    }

    private void OnClick()
    {
        if (!unlocked || Managers.objectRegistry.primaryShooter.justShotBall || Managers.objectRegistry.touchTarget.IsTouched()
            || Managers.boardManager.state != BoardManager.State.ReadyToShoot) return;
        if (IsLit || !Boosts.CanActivateBoost(boostType))
        {
            if (!_inTutorial) Boosts.DeactivateBoost(boostType);
        }
        else if (BoostManager.GetBoostInventoryCount(boostType) > 0) Activate();
        else if (!useInfoIcon) Boosts.GetMoreBoosts(boostType, Place.InSession, UseBought);
        else if ((IsForSale ? purchaseUpsellTemplate : informationDialogTemplate) is { } sheet) ShowSheet(sheet);
    }

    private void ShowSheet(Template sheet)
    {
        if (DialogManager.SpawnDialog(sheet).Get<BoostUpsellDialog>() is not { } offer) return;
        offer.OnDialogClosed = () =>
        {
            if (this.Alive() is not null) UpdateCounterText();
        };
    }

    /// <summary>A purchase may be confirmed when the player has long fired, or left.</summary>
    private void UseBought(PurchaseOutcome outcome)
    {
        if (outcome == PurchaseOutcome.Succeeded && this.Alive() is not null && Boosts.CanActivateBoost(boostType)) Activate();
    }

    private void Activate()
    {
        Light(true);
        Boosts.ActivateBoost(boostType);
    }

    private void Light(bool isLit)
    {
        activateImage.SetActive(isLit);
        UpdateCounterText();
        icon.Node.Pop(0.2f);
    }

    // Handlers

    private void OnBoostChanged(Boost.BoostType type)
    {
        if (type == boostType) UpdateCounterText();
    }

    /// <summary>The boost was taken back: here, by another one that needs the shot, or because the player leaves the board.</summary>
    private void OnBoostDeactivated(Boost.BoostType type)
    {
        if (type == boostType) Light(false);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ShotComplete) return;
        _inTutorial = false;
        if (IsLit) Light(false);
    }
}
