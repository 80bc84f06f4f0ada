namespace Zonkle.Game.App;

/// <summary>The map of levels.</summary>
public sealed class MetaMapManager : Component
{
    /// <summary>Loads the map, focused on a level, with the marker coming from another, and perhaps opening the level by itself.</summary>
    public static void LoadMetaMap(string? focusOnLevel, string? tweenFromLevel, bool autoloadNextLevel) =>
        SharedManagers.levelManager.DoSceneLoad(LevelManager.MetamapSceneName, true);
}
