/*
 * Picks the text for an opened gate in Show, and keeps the callback and the way it opened until a
 * button is clicked. The click reports that way under the saved gate name, then closes the dialog
 * with the callback, so Show has to come first.
 */
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Friends;

/// <summary>Tells that a gate of the map is open, and thanks to whom.</summary>
public sealed class CrewGateConfirmationDialog : Component
{
    public string orvikDescriptionLocalizationID = "";
    public string friendsDescriptionLocalizationID = "";
    public Label descriptionLabel = null!;

    private Action? _unlockCallback;
    private CrewGateManager.GateStep _howItOpened;

    public void Show(bool friendsHelped, bool timerCompleted, Action unlockCallback)
    {
        _unlockCallback = unlockCallback;
        // The timer is asked first: with both flags true the step is SeesItOpenedByTime, though
        // the text is still the friends' one.
        _howItOpened = timerCompleted ? CrewGateManager.GateStep.SeesItOpenedByTime
            : friendsHelped ? CrewGateManager.GateStep.SeesItOpenedByFriends : CrewGateManager.GateStep.SeesItBought;
        descriptionLabel.Text = DialogManager.Localized(friendsHelped ? friendsDescriptionLocalizationID : orvikDescriptionLocalizationID);
    }

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnClickButton()
    {
        if (this.Alive() is null) return;
        CrewGateManager.instance!.Tell(PersistedDataManager.instance.GetCrewGateName(), _howItOpened);
        DialogManager.Answer(this, _unlockCallback);
    }
}
