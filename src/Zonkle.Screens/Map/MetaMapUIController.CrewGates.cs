/*
 * Opens the dialogs around a crew gate and the one at the end of the map. The methods pick a
 * template, spawn it through DialogManager and hand texts, bundle or callback to the dialog
 * component on it. The choice depends on the timer, on what the bundle holds and on whether
 * unlimited lives are active. The template for that last case is declared with the map's other
 * dialogs and may be null.
 */
using Zonkle.Game.Masters;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Hearts;

namespace Zonkle.Screens.Map;

/// <summary>The dialogs of the gates, and of the map's end.</summary>
public sealed partial class MetaMapUIController
{
    /// <summary>Without a clock, with one, and with a Master heart on top.</summary>
    public Template crewGateDialogTemplate = null!;
    public Template crewGateTimerDialogTemplate = null!;
    public Template crewGateMasterHeartDialogTemplate = null!;
    public Template crewGateConfirmationDialogTemplate = null!;

    /// <summary>Tells the player that he has won all levels there are.</summary>
    public Template endOfGameDialogTemplate = null!;

    public void ShowCrewGateDialog(string title, string text, bool useCrewGateTimer, bool isCrewGateTimerVisible, MTXBundle? bundle, CrewGateDefinition gate)
    {
        Template template = crewGateDialogTemplate;
        // Both flags are needed for a clock. With a timer in use but not visible the plain
        // template stays, though the dialog is still told of the timer.
        if (useCrewGateTimer && isCrewGateTimerVisible)
        {
            template = crewGateTimerDialogTemplate;
            if (bundle is not null && DoesBundleIncludeUnlimitedLives(bundle))
            {
                template = crewGateMasterHeartDialogTemplate;
                // If the alternate bundle isn't found, the one passed in is kept, so the dialog
                // still has something to offer.
                if (SharedManagers.mtxBundleManager.useAlternateSKUs) bundle = SharedManagers.mtxBundleManager.GetMTXBundle("UnlimitedLivesWithCrewGateAlternate") ?? bundle;
            }
        }
        DialogManager.SpawnDialog(template).Require<GUICrewGateDialog>().Show(title, text, useCrewGateTimer, bundle, gate);
    }

    /// <summary>A Master heart tells of itself, and of the Master behind the gate.</summary>
    public void ShowCrewGateConfirmationDialog(bool friendsHelped, bool timerCompleted, Action onCloseCallback, string masterNameID)
    {
        // Without the Master heart template the plain confirmation opens, so onCloseCallback is
        // handed on either way.
        if (!PersistedDataManager.instance.GetUnlimitedLivesActive() || masterHeartConfirmationDialogTemplate is null)
        {
            DialogManager.SpawnDialog(crewGateConfirmationDialogTemplate).Require<CrewGateConfirmationDialog>().Show(friendsHelped, timerCompleted, onCloseCallback);
            return;
        }
        var dialog = DialogManager.SpawnDialog(masterHeartConfirmationDialogTemplate).Require<MasterHeartInfoDialog>();
        dialog.useRelativeLevel = true;
        dialog.bodyTextStringID = "MasterHeartCrewGateBody";
        dialog.AdjustLevelString(masterNameID);
        dialog.onCloseCallback += onCloseCallback;
    }

    public void ShowEndOfGameDialog() => DialogManager.SpawnDialog(endOfGameDialogTemplate).Require<GenericAlertDialog>()
        .SetText("EndOfGameDialogTitleID", "EndOfGameDialogTextID", "OK");

    /// <summary>
    /// The unlimited lives may be the main item or just one of the extras.
    /// </summary>
    private static bool DoesBundleIncludeUnlimitedLives(MTXBundle bundle) =>
        bundle.primaryOffer.itemID == StoreItemID.UnlimitedLives || bundle.bonusOffers.Any(static item => item.itemID == StoreItemID.UnlimitedLives);
}
