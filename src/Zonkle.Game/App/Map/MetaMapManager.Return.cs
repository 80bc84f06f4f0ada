namespace Zonkle.Game.App.Map;

/// <summary>The way back from a level.</summary>
public sealed partial class MetaMapManager
{
    /// <summary>
    /// Loads the map, focused on a level (null: the one played now), with the marker coming from another, and perhaps
    /// opening the level that it reaches.
    /// </summary>
    public static void LoadMetaMap(string? focusOnLevel, string? tweenFromLevel, bool autoloadNextLevel)
    {
        MapHandover handover = MapHandover.Current;
        handover.focusOnLevel = focusOnLevel ?? EngineHost.Current.Scenes.CurrentName;
        handover.tweenFromLevel = tweenFromLevel;
        // One that another dialog kept back comes now.
        handover.showEventTutorial = SharedManagers.eventManager.GetCurrentEvent() is { } current
            && (Saved.DidSeeEvent(current.name) != 1 || handover.showEventTutorial) && !Saved.HasParticipatedEventsBefore();
        handover.showChallengeTutorial = SharedManagers.challengeManager.AreChallengesAvailable() && !Saved.HasSeenChallengeTutorial();
        handover.highlightChallenges &= !handover.showChallengeTutorial;
        // What is new on the map comes before the next level.
        handover.allowAutoload = autoloadNextLevel && handover is { showEventTutorial: false, showChallengeTutorial: false, highlightChallenges: false };
        Levels.LoadLevel(LevelManager.MetamapSceneName);
    }
}
