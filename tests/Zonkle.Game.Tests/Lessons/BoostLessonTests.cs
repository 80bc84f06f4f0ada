/*
 * Plays the lessons that introduce boosts, both in the dialog before a level and beside the board,
 * and checks what may be touched while one is open. A test first writes the save, since a level
 * decides from it when loading whether to teach or give a boost, then loads the level and runs
 * game time in measured steps. IsTaught asks the TutorialHandler on a component's node, and Button
 * finds a boost's button through the static Managers, so both also serve the tests that play a
 * duel in a second TestGame. Tap works with the shared _game, which is why the duel is touched
 * directly.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Boosts;
using Zonkle.Progress.Save;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.LevelStart;
using BoostType = Zonkle.Game.Boosts.Boost.BoostType;

namespace Zonkle.Game.Tests.Lessons;

/// <summary>A boost is taught where the player finds it: on the board, or in the dialog before the level.</summary>
public sealed class BoostLessonTests : IDisposable
{
    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void What_is_taken_along_is_taught_before_the_level()
    {
        _game.Load("level004", withIntro: true);
        _game.Run(1f);
        IntroDialogBoost tile = _game.Host.Scenes.FindComponents<IntroDialogBoost>().First(tile => tile.boostType == BoostType.ExtraGreenPegs);
        GUIIntroDialog intro = _game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        Assert.True(IsTaught(tile));
        // The first of these buttons starts the level, as the second tap on it shows. While the
        // lesson is open the tap must do nothing, so the dialog is still alive.
        Tap(intro.masterDescription.hiddenMeanwhile[0]);
        Assert.NotNull(intro.Alive());
        // Tapping the tile does two things at once: it ends the lesson and chooses the boost for
        // the level.
        Tap(tile.unlockedButton);
        Assert.False(IsTaught(tile));
        Assert.True(tile.IsBoostEnabled());

        Tap(intro.masterDescription.hiddenMeanwhile[0]);
        _game.RunUntilReady();
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Assert.False(IsTaught(Button(BoostType.ExtraGreenPegs)));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void The_first_master_to_hire_introduces_himself_once()
    {
        // The cast gives the list a type, which foreach can't infer from the brackets alone.
        foreach (string level in (string[])["level001", "level002", "level003", "level004", "level006"]) Saved.UnlockLevel(level);
        _game.Load("level006", withIntro: true);
        _game.Run(1.5f);
        GUIIntroDialog intro = _game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        Assert.True(IsTaught(intro));
        Tap(_game.Host.Scenes.FindComponent<ConsumableMasterBanner>()!.masterSprite.Node.Parent!);
        Assert.False(IsTaught(intro));
        Assert.True(intro.masterDescription.Node.ActiveSelf);

        // The same level is loaded again on the same save, so only the memory of the first lesson
        // can keep the master quiet.
        _game.Load("level006", withIntro: true);
        _game.Run(1.5f);
        Assert.False(IsTaught(_game.Host.Scenes.FindComponent<GUIIntroDialog>()!));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Nobody_fires_past_a_lesson_that_opens_under_his_finger()
    {
        TestGame.WinLevels(5);
        _game.Load("level005");
        _game.Run(0.1f);
        TouchTargetController board = Managers.objectRegistry.touchTarget;
        // The finger stays down while the lesson is awaited. With a limit of 60 seconds the
        // release can still count as a tap, so it must be the lesson that holds back the shot, not
        // a hold that took too long.
        board.Node.Require<TapGesture>().LongestSeconds = 60f;
        var place = new Vector3(1f, -2f, 0f);
        // The finger comes down as soon as the board takes it.
        for (int i = 0; i < 600 && !IsTaught(Button(BoostType.RingOfFire)); i++) _game.Touch(place, isDown: board.IsTouched() || i % 2 == 0);
        // Until the board reports a touch the finger goes down on even steps and up on odd ones;
        // from then on it stays down. The loop also ends after 600 steps, so this tells a lesson
        // that opened from one that never came.
        Assert.True(IsTaught(Button(BoostType.RingOfFire)));
        _game.Touch(place, isDown: false);
        _game.Run(0.5f);
        // A shot would have moved the board on from ReadyToShoot.
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
    }

    /// <summary>A gift would decide the duel: whoever wins his revenge has won it himself.</summary>
    [Fact]
    public void A_duel_begins_without_a_gift()
    {
        using TestGame duel = WithDuel("level024", chanceToBegin: 1);
        duel.Load("empty");
        // Written between the two loads, so that level024 already finds the level before it won.
        Saved.RecordLevelData("level023", 50000, 1);
        duel.Load("level024");
        duel.RunUntilReady();
        duel.Run(0.5f);
        Assert.Equal(0, BoostManager.GetBoostInventoryCount(BoostType.RainbowBall));
        Assert.False(IsTaught(Button(BoostType.RainbowBall)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void Who_keeps_losing_a_duel_is_given_what_helps_there_on_his_turn(int chanceToBegin)
    {
        using TestGame duel = WithDuel("level024", chanceToBegin);
        duel.Load("empty");
        Saved.RecordLevelData("level023", 50000, 1);
        // Five lost lives on this level are what sets this test apart from the one above, where no
        // gift is made.
        for (int i = 0; i < 5; i++) Saved.RecordLostLife("level024");
        duel.Load("level024");
        duel.Run(0.5f);
        BoostButton button = Button(BoostType.RainbowBall);
        Assert.Equal((1, 0), (BoostManager.GetBoostInventoryCount(BoostType.RainbowBall), BoostManager.GetBoostInventoryCount(BoostType.RingOfFire)));
        // The boost buttons move as one row, so its place tells whether they have come into view.
        Node row = button.Node.GetAbove<BoostButtonLayout>()!.Node;
        for (int i = 0; i < 3600 && !IsTaught(button); i++)
        {
            // Single frames, up to 3600 or one minute, so that no moment is missed in which the
            // row stands left of 1 while the boss has the cannon.
            duel.Run(1f / 60f);
            Assert.False(Managers.bossBattleManager.isBossControllingShooter && row.LocalPosition.X < 1f);
        }
        duel.Run(0.7f);
        Assert.True(IsTaught(button));
        // With a chance of 1 the player begins and is taught before the boss has had a turn. With
        // 0 the boss fires first, and the lesson waits until the cannon is the player's again.
        Assert.False(Managers.bossBattleManager.isBossControllingShooter);
        // The boss may win a ball back, and fire again.
        Assert.Equal(chanceToBegin == 0, Managers.bossBattleManager.aiTurnsTaken > 0);
        duel.Touch(button.Node.Position, true);
        duel.Touch(button.Node.Position, false);
        Assert.False(IsTaught(button));
        // The touch spends the gift as well as ending the lesson: the count goes from 1 to 0.
        Assert.Equal(0, BoostManager.GetBoostInventoryCount(BoostType.RainbowBall));
        Assert.Empty(duel.Problems);
    }

    [Fact]
    public void Who_is_reminded_of_a_boost_can_go_on_without_it()
    {
        Saved.RecordLevelData("level005", 50000, 1);
        for (int i = 0; i < 5; i++) Saved.RecordLostLife("level011");
        _game.Load("level011");
        _game.RunUntilReady();
        _game.Run(1f);
        BoostButton button = Button(BoostType.RingOfFire);
        Assert.True(IsTaught(button));
        // Touching the lesson's text instead of the button closes the lesson and leaves the boost
        // unspent, so the count stays 1.
        Tap(_game.Host.Scenes.FindComponent<TutorialText>()!.Node);
        Assert.False(IsTaught(button));
        Assert.Equal(1, BoostManager.GetBoostInventoryCount(BoostType.RingOfFire));
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
    }

    /// <summary>
    /// Writes the duel scene under the given level's name, with the chance that the player begins
    /// set right behind the boss battle switch. The switch is found by its exact text, spaces
    /// included; if that differs, Replace changes nothing and the chance is not set. The caller
    /// disposes the game.
    /// </summary>
    private static TestGame WithDuel(string level, int chanceToBegin)
    {
        var game = new TestGame(("empty", TestGame.EmptyScene));
        string scene = File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes/duel.json"));
        game.Write($"scenes/{level}.json", scene.Replace("\"isBossBattleActive\": true", $"\"isBossBattleActive\": true, \"probabilityPlayerGoesFirst\": {chanceToBegin}"));
        return game;
    }

    private static bool IsTaught(Component owner) => owner.Node.Require<TutorialHandler>().IsTutorialActive();

    /// <summary>
    /// First throws when the level has no button for this boost, so a missing button fails the test
    /// at once.
    /// </summary>
    private static BoostButton Button(BoostType type) =>
        Managers.objectRegistry.levelObjects.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == type);

    /// <summary>
    /// The place is read before the finger goes down, so both touches hit the same spot even if the
    /// node moves. The 0.6 seconds afterwards let the answer to the tap play out before the caller
    /// checks it.
    /// </summary>
    private void Tap(Node node)
    {
        Vector3 place = node.Position;
        _game.Touch(place, true);
        _game.Touch(place, false);
        _game.Run(0.6f);
    }
}
