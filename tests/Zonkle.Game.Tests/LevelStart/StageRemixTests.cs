/*
 * Checks the machine that draws a Master: how weights turn into draws, and how the drawn Master
 * takes over the level. Both tests load a small level whose settings open the machine's dialog,
 * then replace its list of Masters before setting the weights, since the weights are checked
 * against that list.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;
using Zonkle.Screens.LevelStart;
using MasterPowerID = Zonkle.Game.Masters.MasterPowersManager.MasterPowerID;

namespace Zonkle.Game.Tests.LevelStart;

/// <summary>The slot machine that picks the Master of a level.</summary>
public sealed class StageRemixTests
{
    private const string MachineLevel = """
        {
          "name": "Test", "balls": 5, "orange": 1, "stars": [1, 2, 3], "layout": [ { "id": "row", "line": { "length": 6, "count": 4 } } ],
          "settings": { "BoardManager": { "stageRemixParams": { "isStageRemixLevel": true, "stageRemixSpinDialogPrefab": "dialogs/remix" } } }
        }
        """;

    /// <summary>
    /// A draw number runs through the weights in order: with ORVIK:1 and KASSO:3, draw 0 gives O
    /// and draws 1 to 3 give K. With only zeros the last Master is drawn. Empty text, a missing
    /// Master or an unknown name lead to equal weights, one draw each, and the last two also report
    /// a problem. An entry with two colons counts for nothing, so KASSO takes all draws.
    /// </summary>
    [Theory]
    [InlineData("ORVIK:1,KASSO:3", "OKKK", null)]
    [InlineData("ORVIK:0,KASSO:0", "K", null)]
    [InlineData("", "OK", null)]
    [InlineData("ORVIK:1", "OK", "Remix weights don't match number of masters available! Falling back to defaults")]
    [InlineData("ORVIK:1,SOMEBODY:3", "OK", "Couldn't parse level weight string ORVIK:1,SOMEBODY:3")]
    [InlineData("ORVIK:1:2,KASSO:3", "KKK", null)]
    public void Weights_decide_who_is_drawn(string weights, string drawn, string? problem)
    {
        using var level = new TestLevel(MachineLevel);
        StageRemixSpinDialog machine = level.Game.Host.Scenes.FindComponent<StageRemixSpinDialog>()!;
        machine.stageRemixMasters = [MasterPowerID.ORVIK, MasterPowerID.KASSO];
        machine.SetMasterWeights(weights);
        Assert.Equal(drawn, string.Concat(Enumerable.Range(0, drawn.Length).Select(draw => machine.GetMasterForDraw(draw).ToString()[0])));
        // SingleOrDefault gives null when nothing was reported and throws on more than one
        // problem, so each case allows exactly what its row names.
        Assert.Equal(problem, level.Game.Problems.Select(entry => entry.Text).SingleOrDefault());
    }

    [Fact]
    public void The_master_who_is_drawn_plays_the_level()
    {
        using var level = new TestLevel(MachineLevel);
        StageRemixSpinDialog machine = level.Game.Host.Scenes.FindComponent<StageRemixSpinDialog>()!;
        // With a single Master in the list the draw is certain, whatever the chance.
        machine.stageRemixMasters = [MasterPowerID.KASSO];
        machine.SetMasterWeights(null);
        // So the dialog before the level leaves it to the machine.
        Managers.masterPowersManager.SetCurrentMaster(MasterPowerID.NONE, false);
        Assert.True(Managers.objectRegistry.bucket!.paused);
        machine.OnSpinButtonRelease();
        // The second press comes while the machine already spins and must not disturb the draw.
        machine.OnSpinButtonRelease();
        level.Game.Run(9f);
        level.Game.RunUntilReady();
        Assert.Equal(MasterPowerID.KASSO, Managers.masterPowersManager.currentMasterPowerID);
        Assert.False(Managers.objectRegistry.bucket.paused);
        Assert.Null(level.Game.Host.Scenes.FindComponent<StageRemixSpinDialog>());
        // The drawn Master's figure has to be in place at the cannon and answer to the game, not
        // only be named as current.
        Managers.objectRegistry.primaryShooter.PlayReactionAnimation(CharacterAnimation.State.ShooterExcited);
        Assert.Equal(CharacterAnimation.State.ShooterExcited, Managers.objectRegistry.primaryShooter.character!.GetCharacterAnimation()!.GetState());

        var cover = Managers.objectRegistry.primaryShooter.masterCover!;
        Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
        level.Game.Run(0.3f);
        // After 0.3 seconds the cover is caught halfway: begun, but not yet full. A second later
        // it must still be there.
        Assert.InRange(cover.Fill, 0.1f, 0.95f);
        level.Game.Run(1f);
        Assert.True(cover.Node.ActiveSelf);
        Assert.Empty(level.Game.Problems);
    }
}
