using Zonkle.Engine;
using Zonkle.Game.Board.Levels;

namespace Zonkle.Game;

/// <summary>Where the game begins, with a window or without one.</summary>
public static class GameProgram
{
    private const string FirstScene = "demo";

    /// <summary>Makes the game known to a new host and loads the first scene, or the one that is named.</summary>
    public static void Configure(EngineHost host, string? scene = null)
    {
        TeachContent(host);
        host.Scenes.LoadNow(scene ?? FirstScene);
    }

    /// <summary>Makes the game's components and its level files known.</summary>
    public static void TeachContent(EngineHost host)
    {
        host.Content.RegisterComponents(typeof(GameProgram).Assembly);
        LevelLayout.AddTo(host.Content);
    }
}
