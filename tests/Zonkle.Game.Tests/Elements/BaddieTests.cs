/*
 * Steps a small level in simulated time and checks what its voles do to the pegs. Every test gets
 * a fresh level, because xUnit builds the class anew for each one and Dispose ends the level
 * afterwards. The tests advance the game with Run, then read the result from the pegs of _level
 * and from the static Managers. A vole's cover shows as armour on a peg, which is why most checks
 * go through IsArmored.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class BaddieTests : IDisposable
{
    /// <summary>
    /// Two voles are expected here: the one placed in the layout and one more from baddieCount.
    /// </summary>
    private readonly TestLevel _level = new("""
        {
          "balls": 9, "orange": 3,
          "layout": [
            { "id": "row", "position": [0, -2], "line": { "length": 8, "count": 8 } },
            { "id": "hidden", "position": [-100, -100], "line": { "length": 2, "count": 2 } },
            { "template": "elements/vole", "name": "placed", "position": [0, 2] }
          ],
          "pegs": { "row/0-2": { "orange": "always" }, "hidden": { "orange": "never" } },
          "settings": { "BaddieManager": { "baddieCount": 1 } }
        }
        """);

    public void Dispose() => _level.Dispose();

    private List<Baddie> Voles => _level.Game.Host.Scenes.FindComponents<Baddie>();

    [Fact]
    public void Each_covers_an_orange_peg_of_its_own_and_sits_on_it()
    {
        _level.Game.Run(1f);
        List<Peg> covered = [.. _level.Pegs.Where(peg => peg.IsArmored)];
        Assert.Equal(2, covered.Count);
        Assert.All(covered, peg => Assert.Equal(Peg.Type.Red, peg.type));
        // Being covered is not enough, so each vole must also rest on one of the covered pegs.
        foreach (Baddie vole in Voles)
            Assert.Contains(covered, peg => GapBetween(vole.Node, peg.Node, vole.radius) < 0.001f);
    }

    [Fact]
    public void Pegs_in_closed_scallops_are_never_picked()
    {
        for (int i = 0; i < 12; i++)
        {
            _level.NextShot();
            _level.Game.Run(1f);
        }
        Assert.False(_level.Peg("hidden/0").IsArmored || _level.Peg("hidden/1").IsArmored);
        // Cover from earlier turns stays. With the hidden pair ruled out, at least seven of the
        // eight pegs in the row must end up covered.
        Assert.True(_level.Pegs.Count(peg => peg.IsArmored) >= 7);
    }

    [Fact]
    public void A_peg_that_goes_while_it_hops_is_left_alone()
    {
        // The copy keeps the loop valid even if removing a peg changes targetPegs.
        foreach (Peg peg in Managers.baddieManager.targetPegs.ToArray()) Managers.pegManager.RemovePeg(peg);
        _level.Game.Run(1f);
        Assert.DoesNotContain(_level.Pegs, peg => peg.IsArmored);
        Assert.Empty(_level.Game.Problems);
    }

    [Fact]
    public void A_touch_sends_it_away_and_counts_once()
    {
        _level.Game.Run(1f);
        Baddie vole = Voles[0];
        // Two touches in the same frame must count as one, leaving one of the two voles.
        vole.OnAreaEffect();
        vole.OnCollision(null);
        _level.Game.Run(0.1f);
        Assert.Equal((1, 1), (Managers.baddieManager.baddiesDestroyed, Voles.Count));
    }

    [Fact]
    public void After_an_undone_shot_it_takes_its_old_peg_and_stays_for_a_turn()
    {
        _level.Game.Run(1f);
        Peg[] covered = [.. _level.Pegs.Where(peg => peg.IsArmored)];
        Managers.serializationManager.RestoreStateSnapshot(Managers.serializationManager.GetLastSnapshotID());
        for (int i = 0; i < 600 && Managers.boardManager.state != BoardManager.State.ReadyToShoot; i++) _level.Game.Run(1f / 60f);
        _level.Game.Run(1f);
        Assert.Equal(covered, _level.Pegs.Where(peg => peg.IsArmored));
    }

    [Theory]
    [InlineData("2", 2)]
    [InlineData("0.5", 1)]
    [InlineData("0", 0)]
    [InlineData("many", 1)]
    public void Test_values_multiply_the_count_of_the_level(string factor, int count)
    {
        // Applied twice to show that the factor works on the level's own count of 1: "2" gives 2,
        // not 4.
        for (int i = 0; i < 2; i++) Managers.baddieManager.ApplyABTestVariables(new Dictionary<string, string> { ["baddie_count_multiplier"] = factor });
        Assert.Equal(count, Managers.baddieManager.baddieCount);
    }

    private static float GapBetween(Node vole, Node peg, float radius) =>
        MathF.Abs(vole.Position.X - peg.Position.X) + MathF.Abs(vole.Position.Y - radius - peg.Position.Y);
}
