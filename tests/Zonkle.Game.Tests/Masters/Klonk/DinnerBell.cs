/*
 * Supplies the tests with a master power of their own, which hits the pegs within a radius of the
 * one that set it off.
 */
using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Masters.Klonk;

/// <summary>A green peg rings, and the pegs around it light up.</summary>
public sealed class DinnerBell : MasterPower
{
    [Within(0, 20)] public float radius = 2f;

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        // Without a peg there is no centre to measure from.
        if (activatingPeg is null) return;
        foreach (Peg peg in Managers.pegManager.FindPegsInRadius(activatingPeg.Node.Position, radius)) peg.HitAndClear(1, 0f);
    }
}
