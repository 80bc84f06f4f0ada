namespace Zonkle.Game.Demo;

/// <summary>Opens the map with the day's challenges for players who are far from the level that brings them.</summary>
public sealed class EarlyChallenges : Component
{
    public string enabledAtLevel = "";

    public override void OnStart()
    {
        SharedManagers.challengeManager.enabledAtLevel = enabledAtLevel;
        MetaMapManager.LoadMetaMap(null, null, false);
    }
}
