using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Lessons;
using Zonkle.Game.Masters;
using Zonkle.Game.Save;
using Zonkle.Game.Ui;
using BoostType = Zonkle.Game.Masters.Boost.BoostType;

namespace Zonkle.Game.Tests.Lessons;

/// <summary>A boost is taught where the player finds it: on the board, or in the dialog before the level.</summary>
public sealed class BoostLessonTests : IDisposable
{
    private readonly TestGame game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static int FireRings => BoostManager.GetBoostInventoryCount(BoostType.RingOfFire);

    public void Dispose() => game.Dispose();

    [Fact]
    public void One_to_learn_with_and_the_others_for_the_victory()
    {
        game.Load("level005");
        game.RunUntilReady();
        BoostButton button = Button(BoostType.RingOfFire);
        Assert.Equal(1, FireRings);
        Assert.True(IsTaught(button));
        // Out of the dark nothing else answers.
        Tap(Button(BoostType.ExtraGreenPegs).Node);
        Assert.True(IsTaught(button));
        Tap(button.Node);
        Assert.False(IsTaught(button));
        Assert.Equal(0, FireRings);
        // It stays in use while it is being learnt.
        Tap(button.Node);
        Assert.Equal(0, FireRings);

        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.ToArray()) Managers.pegManager.PegTouched(peg, null);
        Managers.boardManager.OnLevelComplete(true, "");
        game.Run(0.5f);
        Assert.Equal(2, FireRings);
        Assert.True(IsTaught(button));
        Assert.Equal(BoardManager.State.PostLevelTutorial, Managers.boardManager.state);
        Tap(button.Node);
        game.Run(0.1f);
        Assert.Equal(BoardManager.State.LevelFinished, Managers.boardManager.state);
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(4, 0, false)]
    [InlineData(5, 1, true)]
    [InlineData(6, 0, false)]
    [InlineData(10, 1, true)]
    public void Who_keeps_losing_is_reminded_and_given_one(int losses, int given, bool isTaught)
    {
        foreach (string level in (string[])["level005", "level007"]) Saved.UnlockLevel(level);
        Saved.RecordLevelData("level005", 50000, 1);
        for (int i = 0; i < losses; i++) Saved.RecordLostLife("level007");
        game.Load("level007");
        game.RunUntilReady();
        Assert.Equal((given, isTaught), (FireRings, IsTaught(Button(BoostType.RingOfFire))));
    }

    [Fact]
    public void What_is_taken_along_is_taught_before_the_level()
    {
        game.Load("level004", withIntro: true);
        game.Run(1f);
        IntroDialogBoost tile = game.Host.Scenes.FindComponents<IntroDialogBoost>().First(tile => tile.boostType == BoostType.ExtraGreenPegs);
        GUIIntroDialog intro = game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        Assert.True(IsTaught(tile));
        Tap(intro.masterDescription.hiddenMeanwhile[0]);
        Assert.NotNull(intro.Alive());
        Tap(tile.unlockedButton);
        Assert.False(IsTaught(tile));
        Assert.True(tile.IsBoostEnabled());

        Tap(intro.masterDescription.hiddenMeanwhile[0]);
        game.RunUntilReady();
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.ExtraGreenPegs));
        Assert.False(IsTaught(Button(BoostType.ExtraGreenPegs)));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_first_master_to_hire_introduces_himself_once()
    {
        foreach (string level in (string[])["level001", "level002", "level003", "level004", "level006"]) Saved.UnlockLevel(level);
        game.Load("level006", withIntro: true);
        game.Run(1.5f);
        GUIIntroDialog intro = game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        Assert.True(IsTaught(intro));
        Tap(game.Host.Scenes.FindComponent<ConsumableMasterBanner>()!.masterSprite.Node.Parent!);
        Assert.False(IsTaught(intro));
        Assert.True(intro.masterDescription.Node.ActiveSelf);

        game.Load("level006", withIntro: true);
        game.Run(1.5f);
        Assert.False(IsTaught(game.Host.Scenes.FindComponent<GUIIntroDialog>()!));
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void In_a_duel_the_lesson_waits_for_the_players_turn(int chanceToBegin)
    {
        using var duel = new TestGame(("empty", "[]"));
        string scene = File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes/duel.json"));
        duel.Write("scenes/level015.json", scene.Replace("\"isBossBattleActive\": true", $"\"isBossBattleActive\": true, \"probabilityPlayerGoesFirst\": {chanceToBegin}"));
        duel.Load("level015");
        BoostButton button = Button(BoostType.RainbowBall);
        for (int i = 0; i < 3600 && !IsTaught(button); i++) duel.Run(1f / 60f);
        duel.Run(0.5f);
        Assert.True(IsTaught(button));
        Assert.False(Managers.bossBattleManager.isBossControllingShooter);
        Assert.Equal(1 - chanceToBegin, Managers.bossBattleManager.aiTurnsTaken);
        duel.Touch(button.Node.Position, true);
        duel.Touch(button.Node.Position, false);
        Assert.False(IsTaught(button));
        Assert.Equal(2, BoostManager.GetBoostInventoryCount(BoostType.RainbowBall));
        Assert.Empty(duel.Problems);
    }

    private static bool IsTaught(Component owner) => owner.Node.Require<TutorialHandler>().IsTutorialActive();

    private static BoostButton Button(BoostType type) =>
        Managers.objectRegistry.levelObjects.Host.Scenes.FindComponents<BoostButton>().First(button => button.boostType == type);

    private void Tap(Node node)
    {
        Vector3 place = node.Position;
        game.Touch(place, true);
        game.Touch(place, false);
        game.Run(0.6f);
    }
}
