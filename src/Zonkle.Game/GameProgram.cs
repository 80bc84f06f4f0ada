using Zonkle.Game.Board.Levels;

namespace Zonkle.Game;

/// <summary>Where the game begins, with a window or without one.</summary>
public static class GameProgram
{
    /// <summary>Makes the game known to a new host and opens the map, or the scene that is named.</summary>
    public static void Configure(EngineHost host, string? scene = null)
    {
        TeachContent(host);
        host.OpenSound(Path.Combine(host.Content.Folder, "sound"));
        host.Scenes.LoadNow(scene ?? LevelManager.MetamapSceneName);
    }

    /// <summary>Makes the game's components and its level files known.</summary>
    public static void TeachContent(EngineHost host)
    {
        host.Content.RegisterComponents(typeof(GameProgram).Assembly);
        LevelLayout.AddTo(host.Content);
    }
}
