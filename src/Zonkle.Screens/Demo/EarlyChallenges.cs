using Zonkle.Screens.Map;

namespace Zonkle.Screens.Demo;

/// <summary>Opens the map with the day's challenges for players who are far from the level that brings them.</summary>
public sealed class EarlyChallenges : Component
{
    public string enabledAtLevel = "";

    public override void OnStart()
    {
        SharedManagers.challengeManager.enabledAtLevel = enabledAtLevel;
        // By then the day's challenges are known, as they are when a player returns from a level.
        this.InvokeAsync(0.2f, static () => MetaMapManager.LoadMetaMap(null, null, false));
    }
}
