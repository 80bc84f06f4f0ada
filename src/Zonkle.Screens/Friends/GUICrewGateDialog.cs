using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation;
using Zonkle.Live.Social;
using Zonkle.Live.Store;
using Zonkle.Live.Store.HouseAds;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Friends;

/// <summary>A shut gate of the map: who waits behind it, who of the crew has come, and the ways to open it.</summary>
public sealed partial class GUICrewGateDialog : Component
{
    // Texts

    public Label titleLabel = null!;
    public Label descriptionLabel = null!;
    public Label resultText = null!;

    /// <summary>Counts down to the moment when the gate opens by itself; null in templates without a clock.</summary>
    public Label? timeRemainingLabel;

    /// <summary>Where the gate is sold with a Master heart: for how many levels that lasts.</summary>
    public Label? masterHeartTextDescriptionLabel;
    public string masterHeartTextDescriptionID = "";

    /// <summary>Those of the crew who have come.</summary>
    public SpriteWidget[] friendPicturePlaceholders = [];

    // Buttons

    /// <summary>The two forms of the button that opens the gate.</summary>
    public Node moneyBuyButton = null!;
    public BuyButtonTextWrangler buyButtonTextManager = null!;
    public Node coinBuyButton = null!;
    public Label coinAmount = null!;
    public Button closeButton = null!;

    /// <summary>Asks friends for help, or leads to them.</summary>
    public Node facebookButton = null!;
    public Label facebookButtonLabel = null!;

    // The Master behind the gate: a mere outline

    /// <summary>Stands in the Master's place where a slot machine will choose one.</summary>
    public Node? remixStageMaster;
    public Node? characterPlaceholder;

    /// <summary>The Master stands in front of this one and behind those of greater depth.</summary>
    public SpriteWidget? targetWidget;
    public Color silhouetteColor = new(0, 0, 0);

    /// <summary>Seconds after which the offer returns when the purchase was cancelled or awaits approval.</summary>
    [Within(0, 60)] public float resetAfterCancelWaitTime = 5f;

    private CrewGateDefinition _gate = null!;
    private MTXBundle? _mtxBundle;
    private DateTime? _timerEndTime;
    private bool _waitingForResult;

    /// <summary>A login was begun here and hasn't ended.</summary>
    private bool _waitingForFacebook;

    private static CrewGateManager Gates => CrewGateManager.instance!;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private bool PaysWithCoins => SharedManagers.transactionDecider.PaysWithCoins(_mtxBundle?.bundleID);

    private Node UnlockButton => PaysWithCoins && !_gate.IsCrewGateFree ? coinBuyButton : moneyBuyButton;

    public void Show(string titleLocalizationID, string descriptionLocalizationID, bool useCrewGateTimer, MTXBundle? crewGateBundle, CrewGateDefinition crewGateData)
    {
        (_gate, _mtxBundle) = (crewGateData, crewGateBundle);
        if (titleLocalizationID.Length > 0) titleLabel.Text = DialogManager.Localized(titleLocalizationID);
        if (descriptionLocalizationID.Length > 0) descriptionLabel.Text = DialogManager.Localized(descriptionLocalizationID);
        if (masterHeartTextDescriptionLabel is not null)
        {
            string levels = $"{LifeManager.instance.GetMasterHeartRemainingLevelCount(true)}";
            masterHeartTextDescriptionLabel.Text = DialogManager.Localized(masterHeartTextDescriptionID, new() { ["{COUNT}"] = levels });
        }
        ShowOffer();
        ShowPrice();
        OnFBLoginChanged(FacebookManager.IsFBLoggedIn());
        ShowMaster();
        if (useCrewGateTimer && SavedTime.TryReadUtc(Saved.GetCrewGateTimerEndTime(), out DateTime end))
        {
            _timerEndTime = end;
            MetaMapManager.instance!.uiController.OnUpdateUI += UpdateTimeRemaining;
            UpdateTimeRemaining();
        }
        FenlowManager.ShowPlacement("crew_gate_launch");
    }

    public override void OnStart()
    {
        SharedManagers.facebookManager.OnLoginChanged += OnFBLoginChanged;
        SharedManagers.facebookManager.OnFriendsDataAvailable += ShowCrew;
        if (HasPass)
            NativeAlertHelper.ShowNativeAlert(DialogManager.Localized("CrewGateTitleGeneric"), DialogManager.Localized("UnusedCrewGateCredit"));
    }

    public override void OnDestroy()
    {
        SharedManagers.facebookManager.OnLoginChanged -= OnFBLoginChanged;
        SharedManagers.facebookManager.OnFriendsDataAvailable -= ShowCrew;
        if (_timerEndTime is not null && MetaMapManager.instance is { } map) map.uiController.OnUpdateUI -= UpdateTimeRemaining;
    }

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnClickFacebookButton()
    {
        if (!FacebookManager.IsFBLoggedIn())
        {
            _waitingForFacebook = true;
            SharedManagers.facebookManager.Tell(FacebookManager.LoginStep.Chosen, Place.Map);
            SharedManagers.facebookManager.FBLogin(Place.Map);
            return;
        }
        Gates.Tell(_gate.UnlockedLevelName, CrewGateManager.GateStep.AsksFriends);
        MessageManager.instance!.AskForHelp(MessageData.RequestType.RequestCrew, Place.Map);
    }

    public void OnClickCloseButton()
    {
        if (_waitingForResult || this.Alive() is null) return;
        if (_waitingForFacebook) SharedManagers.facebookManager.Tell(FacebookManager.LoginStep.GivenUp, Place.Map);
        Gates.Tell(_gate.UnlockedLevelName, CrewGateManager.GateStep.Leaves);
        DialogManager.Answer(this, null);
        FenlowManager.ShowPlacement("crew_gate_close");
    }

    private void ShowPrice()
    {
        if (_gate.IsCrewGateFree || _mtxBundle is null) return;
        coinAmount.Text = $"{SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins(_mtxBundle.bundleID)}";
        buyButtonTextManager.SetBundleForSale(_mtxBundle);
    }

    private void OnFBLoginChanged(bool loggedIn)
    {
        _waitingForFacebook = false;
        facebookButtonLabel.Text = DialogManager.Localized(loggedIn ? "AskForHelpDialogTitle" : "FacebookConnectButton");
        ShowCrew();
    }

    private void ShowCrew()
    {
        int helpers = _gate.IsCrewGateFree ? friendPicturePlaceholders.Length : SharedManagers.facebookManager.fbUserFriendsReady ? Saved.GetCrewGateFacebookIDs().Count : 0;
        for (int i = 0; i < friendPicturePlaceholders.Length; i++) friendPicturePlaceholders[i].Node.SetActive(i < helpers);
        if (helpers > 0) MetaMapCrewGate.ShowHelpers(friendPicturePlaceholders);
    }

    private void ShowMaster()
    {
        if (characterPlaceholder is null) return;
        remixStageMaster?.SetActive(_gate.IsRemixStage);
        if (_gate.IsRemixStage || _gate.MasterTemplate is null) return;
        Node master = _gate.MasterTemplate.Instantiate(characterPlaceholder);
        master.Require<SkinnedMeshRenderer>().Color = silhouetteColor;
        master.Require<CharacterRig>().Stance = RigStance.Standing;
        CharacterAnimation character = master.Require<CharacterAnimation>();
        character.ground = targetWidget;
        character.Play(CharacterAnimation.State.ShooterIdle);
    }

    /// <summary>Time opens the gate too, but never while the player is paying for it.</summary>
    private void UpdateTimeRemaining()
    {
        TimeSpan left = _timerEndTime!.Value - Clock.UtcNow;
        if (timeRemainingLabel is not null) timeRemainingLabel.Text = SharedManagers.localizationManager.GetTimeString(left > TimeSpan.Zero ? left : TimeSpan.Zero);
        if (left < TimeSpan.Zero && !_waitingForResult) UnlockCrewGate(friendsHelped: false, timerCompleted: true);
    }
}
