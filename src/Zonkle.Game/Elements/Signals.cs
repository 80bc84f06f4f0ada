using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Elements;

public static class Signals
{
    private const float UnitsPerSecond = 6f;

    /// <summary>
    /// Sends a glint from an element to each thing or group that it acts on, so that the player sees what belongs together.
    /// What lies in a closed scallop is far away: its glint would cross the board long afterwards.
    /// </summary>
    public static void SignalTo(this Template signal, IEnumerable<Node> things, Node from)
    {
        BoardManager board = Managers.boardManager;
        if (!board.IsBetweenWalls(from.Position.X)) return;
        foreach (Node thing in things)
        {
            if (thing.Alive() is null || MiddleOf(thing) is not { } target || !board.IsBetweenWalls(target.X)) continue;
            Managers.effectManager.DoParticleWipe(signal, [from.Position, target], Vector3.Distance(from.Position, target) / UnitsPerSecond);
        }
    }

    /// <summary>The middle of all that is left of a group.</summary>
    private static Vector3? MiddleOf(Node group)
    {
        List<ZonklePhysicsComponent> parts = group.GetAllBelow<ZonklePhysicsComponent>();
        parts.RemoveAll(static part => part is FirePit { isOut: true });
        return parts.Count == 0 ? null : parts.Aggregate(Vector3.Zero, static (sum, part) => sum + part.middle) / parts.Count;
    }
}
