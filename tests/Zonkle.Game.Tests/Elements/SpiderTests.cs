/*
 * Tests the spiders, which throw nets over pegs between shots, by counting the webbed pegs after
 * each turn. The level has two of them: the eager one also throws before the first shot, the
 * patient one keeps the defaults. Next plays one shot and then runs a second more, so that the
 * nets have landed before they are counted.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;
using Zonkle.Live;
using Zonkle.Progress;

namespace Zonkle.Game.Tests.Elements;

public sealed class SpiderTests : IDisposable
{
    /// <summary>
    /// The eager crab gives blue, green and purple pegs a weight of 0, which leaves the orange
    /// ones, fixed at places 3 and 7, as its targets.
    /// </summary>
    private readonly TestLevel _level = new("""
        {
          "balls": 9, "orange": 2,
          "layout": [
            { "id": "row", "position": [0, -2], "line": { "length": 9, "count": 10 } },
            { "template": "elements/crab", "name": "eager", "position": [-2, 2],
              "components": { "Spider": { "shootWebBeforeFirstShot": true, "useWeights": true, "bluePegWeight": 0, "greenPegWeight": 0, "purplePegWeight": 0 } } },
            { "template": "elements/crab", "name": "patient", "position": [2, 2] }
          ],
          "pegs": { "row/3": { "orange": "always" }, "row/7": { "orange": "always" } }
        }
        """);

    public void Dispose() => _level.Dispose();

    private int Netted => _level.Pegs.Count(peg => peg.GetArmorType() == Peg.ArmorType.Webbed);

    [Fact]
    public void Nets_fly_before_each_shot_and_by_default_not_before_the_first()
    {
        _level.Game.Run(1f);
        Assert.Equal(1, Netted);
        Assert.True(_level.Peg("row/3").IsArmored || _level.Peg("row/7").IsArmored);
        Next();
        Assert.Equal(3, Netted);
        Assert.True(_level.Peg("row/3").IsArmored && _level.Peg("row/7").IsArmored);
    }

    [Fact]
    public void A_hit_costs_it_one_net_and_only_the_main_cannon_wakes_it()
    {
        Spider patient = Crab("patient"), eager = Crab("eager");
        _level.Game.Run(1f);
        eager.RegisterHit();
        patient.RegisterHit();
        for (int i = 0; i < 5; i++) patient.RegisterHit();
        // The patient crab was hit six times but counts just up to its maximum; the 1 is the
        // single hit on the eager one.
        Assert.Equal(1 + patient.maxDizzyTurns, SharedManagers.challengeManager.spidersHitThisTurn);

        // Readiness of the secondary cannon uses up no dizzy turn. The main cannon's does: the
        // eager crab sits this one out, so the count stays at 1, and throws from the next turn on.
        // The patient one joins in two turns later, which is why the count goes 2, 3 and then 5.
        Managers.boardManager.SetState(BoardManager.State.ReadyToShootFromSecondaryCannon);
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
        _level.Game.Run(1f);
        Assert.Equal(1, Netted);
        Next();
        Assert.Equal(2, Netted);
        Next();
        Assert.Equal(3, Netted);
        Next();
        Assert.Equal(5, Netted);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void A_net_falls_short_when_its_peg_goes()
    {
        // The target is already chosen before the first frame runs, so the peg vanishes ahead of
        // its net.
        Managers.pegManager.RemovePeg(Managers.baddieManager.targetPegs[0]);
        _level.Game.Run(1f);
        Assert.Equal(0, Netted);
        Assert.Empty(_level.Game.Problems);
    }

    private void Next()
    {
        _level.NextShot();
        _level.Game.Run(1f);
    }

    private static Spider Crab(string name) => Managers.objectRegistry.levelObjects.Find(name)!.Require<Spider>();
}
