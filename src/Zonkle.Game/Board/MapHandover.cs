using Zonkle.Progress.Save;

namespace Zonkle.Game.Board;

/// <summary>What a level tells the map when the player returns, and what the map does only once in a run of the program.</summary>
public sealed class MapHandover
{
    private static readonly PerHost<MapHandover> Instances = new(_ => new MapHandover());

    public static MapHandover Current => Instances.Value;

    /// <summary>The level that the map opens on; null for the last one that is open.</summary>
    public string? focusOnLevel { get; set; }

    /// <summary>The level that the marker comes from; null when it doesn't travel.</summary>
    public string? tweenFromLevel { get; set; }

    /// <summary>Whether the level that is reached opens by itself.</summary>
    public bool allowAutoload { get; set; }

    /// <summary>The day's challenges are to be explained.</summary>
    public bool showChallengeTutorial { get; set; }

    /// <summary>There are new challenges that the player hasn't looked at.</summary>
    public bool highlightChallenges { get; set; }

    /// <summary>There is a live event, and the player never took part in any.</summary>
    public bool showEventTutorial { get; set; }

    public bool firstMapLoad { get; set; } = true;

    /// <summary>The very first level was opened for a new player.</summary>
    public bool firstLevelLoaded { get; set; }

    /// <summary>
    /// Loads the map, focused on a level (null: the one played now), with the marker coming from another, and perhaps
    /// opening the level that it reaches.
    /// </summary>
    public void LoadMetaMap(string? focusOnLevel, string? tweenFromLevel, bool autoloadNextLevel)
    {
        this.focusOnLevel = focusOnLevel ?? EngineHost.Current.Scenes.CurrentName;
        this.tweenFromLevel = tweenFromLevel;
        showEventTutorial = SharedManagers.Find<ILiveEvents>().IsNews();
        showChallengeTutorial = SharedManagers.Find<IChallengeCounter>().AreChallengesAvailable() && !PersistedDataManager.instance.HasSeenChallengeTutorial();
        highlightChallenges &= !showChallengeTutorial;
        // What is new on the map comes before the next level.
        allowAutoload = autoloadNextLevel && !showEventTutorial && !showChallengeTutorial && !highlightChallenges;
        SharedManagers.levelManager.LoadLevel(LevelManager.MetamapSceneName);
    }

    public void Clear()
    {
        focusOnLevel = tweenFromLevel = null;
        allowAutoload = false;
    }
}
