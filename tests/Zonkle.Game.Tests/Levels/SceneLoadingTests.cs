/*
 * Follows a level change from LevelManager.LoadLevel through the white LoadingSpinner screen to
 * the new scene. Each test starts on the map, asks for a level and then runs the game's clock,
 * since the change takes many frames. The tests watch the screen's alpha, the current scene and
 * the written log to see that the switch is hidden, that one load runs at a time and that a failed
 * load ends on the map.
 */
using System.Numerics;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Tests.Levels;

public sealed class SceneLoadingTests : IDisposable
{
    /// <summary>
    /// level003 has a scene whose component is unknown, and level004 has no scene at all; the two
    /// ways of failing are used below.
    /// </summary>
    private readonly TestGame _game = new(
        ("metamap", TestGame.EmptyScene), ("level001", TestGame.EmptyScene), ("level002", TestGame.EmptyScene), ("level003", """[{ "name": "Broken", "components": { "Nonsense": {} } }]"""));

    public SceneLoadingTests() => _game.Host.Scenes.LoadNow("metamap");

    private static LevelManager Levels => SharedManagers.levelManager;

    /// <summary>
    /// The spinner is sought among the survivors because it has to outlive the scene it covers, and
    /// with inactive nodes included because it is switched off between loads.
    /// </summary>
    private LoadingSpinner Screen => _game.Host.Scenes.Survivors.GetBelow<LoadingSpinner>(includeInactive: true)!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_scene_changes_only_behind_the_white_screen()
    {
        Levels.LoadLevel("level001");
        Assert.True(Screen.Node.ActiveInTree);

        // Goes on frame by frame, so the loop ends in the very frame of the switch and the alpha
        // read after it is the one the player would see then.
        while (_game.Host.Scenes.CurrentName == "metamap")
        {
            // Makes a load that never finishes fail after three seconds instead of looping for
            // ever.
            Assert.InRange(_game.Host.Clock.RealTime, 0, 3);
            _game.Run(1f / 60f);
        }
        Assert.Equal(1f, Screen.whiteFillSprite.Alpha);
        Assert.Equal((0, 0), (Levels.currentLevelIndex, Levels.currentLevelNumber));

        _game.Run(1f);
        Assert.False(Screen.Node.ActiveInTree);
        Assert.Contains(_game.Written, entry => entry.Kind == LogKind.Warning && entry.Text.StartsWith("---------- LEVEL TRANSITION TOOK "));

        Levels.LoadNextLevel();
        _game.Run(2f);
        Assert.Equal("level002", _game.Host.Scenes.CurrentName);
        // Scenes have changed several times by now; a second SharedManagers would mean that the
        // survivors are built again with each scene.
        Assert.Single(_game.Host.Scenes.Survivors.GetAllBelow<SharedManagers>());
    }

    [Fact]
    public void The_dialog_that_leads_away_is_seen_until_the_screen_covers_it()
    {
        Node dialog = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("kit/dialog"));
        _game.Run(1f);
        DialogManager.Answer(dialog.Require<UiRoot>(), static () => Levels.LoadLevel("level001"));
        // Checks each frame before the white is full: a dialog that faded or shrank on its answer
        // would uncover the old scene too early.
        for (; Screen.whiteFillSprite.Alpha < 1f; _game.Run(1f / 60f))
            Assert.Equal((1f, Vector3.One), (dialog.Require<Panel>().Alpha, dialog.Require<DialogFrame>().window.LocalScale));
    }

    [Fact]
    public void A_second_load_meanwhile_is_refused_and_a_paused_game_can_be_left()
    {
        // With the time scale at 0 the load can get on only if it does not wait for scaled time.
        // The scale must be back at 1 in the new level.
        _game.Host.Clock.TimeScale = 0f;
        Levels.LoadLevel("level001");
        Levels.LoadLevel("level002");
        Assert.Contains(_game.Written, entry => entry.Text == "Tried to load a scene during another load.");

        _game.Run(2f);
        Assert.Equal("level001", _game.Host.Scenes.CurrentName);
        Assert.Equal(1f, _game.Host.Clock.TimeScale);
        Assert.False(Screen.Node.ActiveInTree);
    }

    [Fact]
    public void A_level_that_cannot_be_loaded_leads_back_to_the_map()
    {
        foreach (string broken in (string[])["level003", "level004"])
        {
            Levels.LoadLevel(broken);
            _game.Run(3f);
            Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
            Assert.False(Screen.Node.ActiveInTree);
        }
        // A good load after two failed ones shows that the failure also ended the loading state;
        // otherwise this call would be refused as a second load.
        Levels.LoadLevel("level001");
        _game.Run(2f);
        Assert.Equal("level001", _game.Host.Scenes.CurrentName);
    }

    [Theory]
    [InlineData("fr-FR", "Chargement...")]
    [InlineData("pt-BR", "Carregando...")]
    [InlineData("pt-PT", "Loading...")]
    public void The_loading_word_follows_the_system(string locale, string text)
    {
        // The platform is set before the load, as the word is chosen when the load begins and is
        // read here without a frame in between. Portuguese depends on the region: pt-BR has its
        // own word, pt-PT gets the English one.
        Platform.Use(new DesktopPlatform(_game.Host) { Locale = locale });
        Levels.LoadLevel("level001");
        Assert.Equal(text, Screen.text.Text);
    }
}
