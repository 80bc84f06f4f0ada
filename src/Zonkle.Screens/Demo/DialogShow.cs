/*
 * Stages one dialog with sample data so that it can be looked at without playing up to it. Open
 * loads a scene that suits the dialog and adds this component there; OnStart then runs Show as a
 * task, since the challenges, the catalogue and sometimes an event have to be ready first. Show
 * spawns the dialog, gives it a screen if it is only a part, and passes each component on its node
 * to Fill. Fill makes the calls that the dialog's owner would make in the game.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Speeches;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Events;
using Zonkle.Screens.Friends;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Map;
using Zonkle.Screens.Pause;
using Zonkle.Screens.Results;
using Zonkle.Screens.Settings;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Demo;

/// <summary>For looking at one dialog, or at a part of one: opens it in front of what it needs, and tells it what its owner would.</summary>
public sealed class DialogShow : Component
{
    /// <summary>
    /// Must be set before Show runs, which reads both its name and its content; Open does so as it
    /// adds the component.
    /// </summary>
    public Template template = null!;

    /// <summary>How many rows the lists have that can be of any length.</summary>
    public int rows;

    /// <summary>
    /// Null until Show has done its waiting and spawned the dialog, so a caller has to wait for it.
    /// For a part of a dialog this is the part, not the screen put around it.
    /// </summary>
    public Node? dialog { get; private set; }

    /// <summary>Opens a template alone.</summary>
    public static void Open(EngineHost host, string name, int rows = 3)
    {
        Template template = host.Content.GetTemplate(name);
        // Event dialogs open on the map and the two duel dialogs in a duel; any other name gets
        // the last-offer scene.
        host.Scenes.LoadNow(name switch
        {
            _ when NeedsEvent(name) => LevelManager.MetamapSceneName,
            "dialogs/duel-result" or "dialogs/rebattle" => "duel",
            _ => "last-offer",
        });
        // New players are led away from the map, to their first level.
        MapHandover.Current.firstLevelLoaded = true;
        // The board opens without dialogs of its own.
        if (Managers.InstanceInitialized()) (Managers.boardManager.introDialogPrefab, Managers.boardManager.replayIntroDialogPrefab) = (null, null);
        host.Scenes.Create("Show").Add<DialogShow>(show => (show.template, show.rows) = (template, rows));
    }

    public override void OnStart() => StartTask(Show());

    /// <summary>
    /// Asked twice, by Open for the scene and by Show for the event. An event dialog missing here
    /// would open in the wrong scene and reach Fill without a wait for the event that Fill takes
    /// for granted.
    /// </summary>
    private static bool NeedsEvent(string name) => name is "dialogs/event" or "dialogs/event-grand-prize" or "dialogs/event-reward" or "dialogs/event-summary";

    private IEnumerator<Wait> Show()
    {
        // However far the player is, the day has its challenges and its event.
        PersistedDataManager.instance.UnlockLevel(LevelManager.FirstLevelTutorial);
        // Both thresholds are set to the level that was just unlocked, so the player's real
        // progress doesn't matter.
        SharedManagers.challengeManager.enabledAtLevel = SharedManagers.eventManager.minRequiredUnlockedLevel = LevelManager.FirstLevelTutorial;
        // Fill takes the first of today's challenges and bundles from the shop without checking
        // for them, so nothing is spawned before both are there.
        yield return Wait.Until(static () => SharedManagers.challengeManager.AreChallengesAvailable() && SharedManagers.catalogManager.ReadyForSale());
        yield return Wait.Frame;
        if (NeedsEvent(template.Name))
        {
            // The event has to be known before it is activated, and Fill later uses it and its
            // first puzzle without a null check.
            yield return Wait.Until(static () => SharedManagers.eventManager.GetCurrentEvent() is not null);
            SharedManagers.eventManager.ActivateEvent();
        }
        dialog = DialogManager.SpawnDialog(template);
        // A part of a dialog has no screen of its own to stand on.
        if (dialog.Get<UiRoot>() is null)
        {
            Node screen = Host.Scenes.Create("Screen");
            screen.Add<UiRoot>();
            screen.Add<Panel>();
            // Keeps the part's local pose, so it stands relative to the new screen as its template
            // says and not where it was spawned.
            dialog.SetParent(screen, keepWorldPose: false);
        }
        // Goes over a copy, so the loop holds even if filling one component adds or removes others
        // on the node.
        foreach (Component component in dialog.Components.ToArray()) Fill(component);
    }

    /// <summary>
    /// Looked up only when one of the two cases for masters is reached, so other dialogs don't
    /// depend on it.
    /// </summary>
    private static MasterPower Master => Managers.masterPowersManager.GetMasterPower(MasterPowersManager.MasterPowerID.ORVIK)!;

    private void Fill(Component dialog)
    {
        MTXBundle balls = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(StoreItemID.MoreBallsPointOfLoss)!;
        // Picks by the component's type, and a component without a case stays as its template made
        // it. To show a new dialog with content, add a case here.
        switch (dialog)
        {
            // An alert without a title matches no case and keeps the template's text.
            case GenericAlertDialog alert when alert.title is not null: alert.SetText("EndOfGameDialogTitleID", "EndOfGameDialogTextID", "OK"); break;
            // With a BoostUpsellDialog beside it, the dialog is told by that one what it sells.
            case GUIBoostConfirmationDialog sale when sale.Get<BoostUpsellDialog>() is null: sale.SetBoost(SharedManagers.boostManager.GetBoost(Boost.BoostType.SuperGuide)!, balls); break;
            case ChallengeRow row: row.Configure(SharedManagers.challengeManager.todaysChallenges[0]); break;
            case CoinPurchaseSuccess purchase: purchase.Setup(1200, "coins-3", null); break;
            case CoinPurchaseFailed purchase: purchase.label.Text = DialogManager.Localized("PurchaseFailed"); break;
            case CoinStoreFront store: store.ShowDialog(null); break;
            case CrewGateConfirmationDialog gate: gate.Show(friendsHelped: true, timerCompleted: false, Nothing); break;
            // The text key and the gate's definition name the same level, so change them together.
            case GUICrewGateDialog gate: gate.Show("CrewGateTitleGeneric", "CrewGateText_level016", false, balls, SharedManagers.levelManager.GetCrewGateDefinitionForLevel("level016")!); break;
            case DeleteAccountDialog deletion: deletion.ChangeDialogText(DeleteAccountState.Failed); break;
            case EventSummaryDialog summary: summary.SetEvent(SharedManagers.eventManager.GetCurrentEvent()!); break;
            case EventRewardDialog prize: prize.SetReward(SharedManagers.eventManager.GetCurrentEvent()!.puzzles[0]); break;
            case EventMaxRewardDialog prize: prize.SetBoostType(Boost.BoostType.RingOfFire); break;
            case InstructionsDialog instructions: instructions.InitializeFrom(new InstructionsDialogData { instructionsText = DialogManager.Localized("BoostToolTipTextID") }); break;
            case MasterDialog speech:
                speech.InitializeFromData(new MasterDialogData
                {
                    masterSpritePrefab = speech.Host.Content.GetTemplate("characters/orvik"),
                    speechBubbleText = "master_dialog_end_0_text",
                    buttonText = "master_dialog_end_0_btn",
                });
                break;
            case ConsumableMasterBanner banner: banner.Setup(Master, null); break;
            case ConsumableMasterDescription hiring: hiring.Show(Master, Nothing, Nothing); break;
            case FriendSelectorDialog friends:
                // The ids are made up by counting, so 3 rows give "1", "2" and "3", and 0 gives an
                // empty list.
                friends.ShowFriends([.. Enumerable.Range(1, rows).Select(static row => $"{row}")], MessageData.RequestType.GrantLife, "HelpAFriendDialogTitle");
                // Has to follow ShowFriends, which makes the rows. It overwrites every title in
                // them, as the made-up ids belong to no real player.
                foreach (Label name in friends.grid.Node.GetAllBelow<FriendSelectorRow>().SelectMany(static row => row.titles)) name.Text = "Skipper";
                break;
            case GUIMetaMapLoadingDialog download: (download.loadingText.Text, download.retryButtonText.Text) = ("DOWNLOAD REQUIRED TO CONTINUE", "OK"); break;
            case GUIBossBattleResultDialog duel: duel.SetBossBattleResult(true, 184250, 120400); break;
            case GUIPointOfLossDialog offer:
                // A template with a bonus area gets a bundle of its own to fill it; one without is
                // content with the plain balls. The same bundle must go to all the calls below, or
                // the offer, its button and its contents would disagree.
                MTXBundle rescue = offer.bonusArea is null ? balls : SharedManagers.mtxBundleManager.GetMTXBundle("MoreBallsPOL_Tier2")!;
                offer.Activate(PointOfLossType.OutOfBalls, Nothing, Nothing, rescue.bundleID);
                // An offer that grants its boost for free gets no bundle on its buy button.
                if (!offer.freeBoostGrant) offer.buyButtonTextManager.SetBundleForSale(rescue);
                offer.ShowBundleBonusContents(rescue);
                break;
            case GUIQuitConfirmationDialog question: question.Activate(false, Nothing, Nothing); break;
            case GUIInLevelPauseMenuDialog menu: menu.Activate(Nothing, Nothing, Nothing); break;
            case GUIMetaMapPauseMenuDialog settings: settings.Activate(); break;
            case GUIPostLevelDialog result:
                result.SetOutcome(true);
                result.SetScores(0, 184250, 2);
                break;
        }

        // Stands in for the owner's callbacks, so the buttons can be pressed here without anything
        // following from them outside the dialog.
        static void Nothing() { }
    }
}
