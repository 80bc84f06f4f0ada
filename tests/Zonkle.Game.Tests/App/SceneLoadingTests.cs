/*
 * Checks how LevelManager changes scenes behind the loading screen, refuses overlapping loads and
 * recovers from levels that fail. Every test starts on the metamap of a small game with four
 * scenes. LoadLevel only begins a transition; running the game carries it through.
 */
using Zonkle.Engine.Logging;
using Zonkle.Game.App;
using Zonkle.Game.Platform;

namespace Zonkle.Game.Tests.App;

public sealed class SceneLoadingTests : IDisposable
{
    /// <summary>
    /// The component in level003 is of no known type, so that scene exists but fails while it is
    /// built.
    /// </summary>
    private readonly TestGame game = new(
        ("metamap", TestGame.EmptyScene), ("level001", TestGame.EmptyScene), ("level002", TestGame.EmptyScene), ("level003", """[{ "name": "Broken", "components": { "Nonsense": {} } }]"""));

    public SceneLoadingTests() => game.Host.Scenes.LoadNow("metamap");

    private static LevelManager Levels => SharedManagers.levelManager;

    /// <summary>
    /// The screen is inactive between transitions and outlives the scenes, hence the search among
    /// the survivors with inactive nodes included.
    /// </summary>
    private LoadingSpinner Screen => game.Host.Scenes.Survivors.GetBelow<LoadingSpinner>(includeInactive: true)!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_scene_changes_only_behind_the_white_screen()
    {
        Levels.LoadLevel("level001");
        Assert.True(Screen.Node.ActiveInTree);

        // Single frames make the loop stop on the very first frame of the new scene, when the
        // white must still be opaque. The range check ends a load that hangs.
        while (game.Host.Scenes.CurrentName == "metamap")
        {
            Assert.InRange(game.Host.Clock.RealTime, 0, 3);
            game.Run(1f / 60f);
        }
        Assert.Equal(1f, Screen.whiteFillSprite.Alpha);
        Assert.Equal((0, 0), (Levels.currentLevelIndex, Levels.currentLevelNumber));

        game.Run(1f);
        Assert.False(Screen.Node.ActiveInTree);
        Assert.Contains(game.Written, entry => entry.Kind == LogKind.Warning && entry.Text.StartsWith("---------- LEVEL TRANSITION TOOK "));

        Levels.LoadNextLevel();
        game.Run(2f);
        Assert.Equal("level002", game.Host.Scenes.CurrentName);
        // The managers survive a scene change, and the new scene must not bring a second set.
        Assert.Single(game.Host.Scenes.Survivors.GetAllBelow<SharedManagers>());
    }

    [Fact]
    public void A_second_load_meanwhile_is_refused_and_a_paused_game_can_be_left()
    {
        // With game time standing still, the transition can only advance on real time; it also has
        // to set the scale back to 1.
        game.Host.Clock.TimeScale = 0f;
        Levels.LoadLevel("level001");
        Levels.LoadLevel("level002");
        Assert.Contains(game.Written, entry => entry.Text == "Tried to load a scene during another load.");

        game.Run(2f);
        Assert.Equal("level001", game.Host.Scenes.CurrentName);
        Assert.Equal(1f, game.Host.Clock.TimeScale);
        Assert.False(Screen.Node.ActiveInTree);
    }

    [Fact]
    public void A_level_that_cannot_be_loaded_leads_back_to_the_map()
    {
        // Two kinds of failure: level003 has broken content, level004 does not exist at all.
        foreach (string broken in (string[])["level003", "level004"])
        {
            Levels.LoadLevel(broken);
            game.Run(3f);
            Assert.Equal("metamap", game.Host.Scenes.CurrentName);
            Assert.False(Screen.Node.ActiveInTree);
        }
        // A failed load must not leave the manager believing that one is still running, or this
        // call would be refused.
        Levels.LoadLevel("level001");
        game.Run(2f);
        Assert.Equal("level001", game.Host.Scenes.CurrentName);
    }

    [Theory]
    [InlineData("fr-FR", "Chargement...")]
    [InlineData("pt-BR", "Carregando...")]
    [InlineData("pt-PT", "Loading...")]
    public void The_loading_word_follows_the_system(string locale, string text)
    {
        Device.Use(new DesktopPlatform(game.Host) { Locale = locale });
        Levels.LoadLevel("level001");
        // No frame has run yet, so the word is set within LoadLevel. European Portuguese gets the
        // English one, so the language alone does not decide.
        Assert.Equal(text, Screen.text.Text);
    }
}
