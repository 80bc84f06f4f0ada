using Zonkle.Screens.Map;

namespace Zonkle.Screens.Challenges;

/// <summary>Tells of the day's challenges, once, and points at their button on the map.</summary>
public sealed class ChallengeTutorialDialog : Component
{
    private static DailyChallengeButton? MapButton => MetaMapManager.instance?.uiController.challengeIcon;

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnCloseButtonClicked()
    {
        MapButton?.OnTutorial(false);
        DialogManager.Answer(this, null);
    }
}
