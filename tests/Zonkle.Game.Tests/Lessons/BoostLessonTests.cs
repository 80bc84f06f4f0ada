using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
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

    public void Dispose() => game.Dispose();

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
