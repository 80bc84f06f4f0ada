using Zonkle.Live.Events;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Settings;

namespace Zonkle.Screens.Map;

/// <summary>Everything that lies over the map: its displays, its dialogs, and the switch that makes it deaf to touches.</summary>
[ExecutionOrder(MapOrder.Interface)]
public sealed partial class MetaMapUIController : Component
{
    /// <summary>Seconds between refreshes of the displays.</summary>
    private const float UpdateDelay = 0.5f;

    public Template hudTemplateWithCoins = null!;

    /// <summary>Swallows every touch while it is switched on.</summary>
    public Node inputBlocker = null!;

    /// <summary>Over the map; empty until there is something to tell.</summary>
    public TextRenderer notificationTextMesh = null!;

    // Dialogs; one that is missing opens nothing

    public Template? lifeBankDialogTemplate;
    public Template? pauseDialogTemplate;
    public Template? germanPauseDialogTemplate;
    public Template? masterHeartExpireDialogTemplate;
    public Template? masterHeartConfirmationDialogTemplate;
    public Template? returningPlayerDialog;
    public Template? facebookLoginDialogTemplate;

    /// <summary>The button for the day's challenges.</summary>
    public Template? challengeIconTemplate;

    private MetaMapHUD _hud = null!;
    private Node? _lifeBank;

    /// <summary>Comes with the first event.</summary>
    public MetaMapEventIcon? eventIcon { get; private set; }

    /// <summary>Raised twice a second while the map is up.</summary>
    public event Action? OnUpdateUI;

    public DailyChallengeButton? challengeIcon { get; private set; }

    public override void OnStart()
    {
        MetaMapManager.instance!.OnMetaMapStart += () => StartTask(Repeat(Refresh));
        SharedManagers.challengeManager.OnChallengesReset += HighlightChallenges;
        SharedManagers.eventManager.OnEventAvailable += OnEventAvailable;
        _hud = hudTemplateWithCoins.Instantiate<MetaMapHUD>();
        SetOverscrollIndicatorAlpha(0f, 0f);
    }

    public override void OnDestroy()
    {
        SharedManagers.challengeManager.OnChallengesReset -= HighlightChallenges;
        SharedManagers.eventManager.OnEventAvailable -= OnEventAvailable;
    }

    public void BlockInput(bool block) => inputBlocker.SetActive(block);

    public void SetNotification(string text) => notificationTextMesh.Text = text;

    public void ShowLifeBankDialog(string telemetryLocation)
    {
        GUILifeBankDialog.telemetryLocation = telemetryLocation;
        // The map opens the dialog by itself when it begins, and again for a level that can't be played. One is enough.
        if (_lifeBank.Alive() is null && lifeBankDialogTemplate is not null) _lifeBank = DialogManager.SpawnDialog(lifeBankDialogTemplate);
    }

    public void ShowMasterHeartWarningDialog()
    {
        if (masterHeartExpireDialogTemplate is not null) DialogManager.SpawnDialog(masterHeartExpireDialogTemplate);
    }

    public void ShowMasterHeartInfoDialog()
    {
        if (masterHeartConfirmationDialogTemplate is null) return;
        var dialog = DialogManager.SpawnDialog(masterHeartConfirmationDialogTemplate).Require<MasterHeartInfoDialog>();
        dialog.useRelativeLevel = false;
        dialog.SetBodyTextID("MasterHeartWarningBody");
    }

    /// <summary>Welcomes a player who had won all there was, now that there is more.</summary>
    public void ShowReturningPlayerDialog(Action? onCloseCallback)
    {
        if (returningPlayerDialog is not null) DialogManager.SpawnDialog(returningPlayerDialog).Require<ReturningPlayerDialog>().SetOnCloseCallback(onCloseCallback);
    }

    public void ShowPauseMenuDialog()
    {
        // The back key reaches the map's displays even while the map is deaf to touches.
        Template? template = SharedManagers.GetCountryShortCode() == "DE" ? germanPauseDialogTemplate : pauseDialogTemplate;
        if (inputBlocker.ActiveSelf || template is null) return;
        DialogManager.SpawnDialog(template).Require<GUIMetaMapPauseMenuDialog>().Activate();
        SharedManagers.uiHelper.Tell(ScreenChoice.Settings);
    }

    /// <summary>The way to the player's friends.</summary>
    public void FacebookLogin()
    {
        if (facebookLoginDialogTemplate is not null) DialogManager.SpawnDialog(facebookLoginDialogTemplate);
        SharedManagers.uiHelper.Tell(ScreenChoice.Friends);
    }

    /// <summary>Shows the lives while they count, even to a player who has won every level.</summary>
    public void ForceShowLives(bool show) => _hud.heartUIHelper.ForceShowLives(show);

    /// <summary>There is a button once there are challenges.</summary>
    public void SetupChallengeIconIfNeeded()
    {
        if (challengeIcon is null && SharedManagers.challengeManager.AreChallengesAvailable()) challengeIcon = challengeIconTemplate?.Instantiate<DailyChallengeButton>();
    }

    public void HighlightChallenges()
    {
        SetupChallengeIconIfNeeded();
        challengeIcon?.Highlight();
    }

    public void SetupEventIconIfNeeded()
    {
        if (eventIcon is null && SharedManagers.eventManager.GetCurrentEventIconTemplate() is { } template) eventIcon = template.Instantiate<MetaMapEventIcon>();
    }

    /// <summary>At the start of the game the event becomes known behind the loading screen: its sign is there when the map is seen.</summary>
    private void OnEventAvailable(EventData available) => SetupEventIconIfNeeded();

    /// <summary>Shows how far the player drags beyond an end of the map.</summary>
    public void SetOverscrollIndicatorAlpha(float topAlpha, float bottomAlpha)
    {
        _hud.overscrollIndicatorTop.Alpha = topAlpha;
        _hud.overscrollIndicatorBottom.Alpha = bottomAlpha;
    }

    /// <summary>Keeps a display up to date from now on: on the map together with all others, on a board by itself.</summary>
    public static void KeepUpdated(Component display, Action update)
    {
        update();
        if (MetaMapManager.instance is { } map) map.uiController.OnUpdateUI += update;
        else display.StartTask(Repeat(update));
    }

    private void Refresh()
    {
        OnUpdateUI.Raise();
        SetupChallengeIconIfNeeded();
        SetupEventIconIfNeeded();
    }

    private static IEnumerator<Wait> Repeat(Action update)
    {
        while (true)
        {
            update();
            yield return Wait.Seconds(UpdateDelay);
        }
    }
}
