using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Screens.Lessons;

/// <summary>Shows something with the real cannon. Meanwhile the cannon, its guide and the orange pegs stand above the darkened board.</summary>
public abstract class CannonDemonstration : Component
{
    private const float ZOffset = -6f;

    private readonly List<Node> _lifted = [];
    private GuideRenderer _guide = null!;

    protected Shooter Cannon { get; private set; } = null!;

    public override void OnStart()
    {
        Cannon = Managers.objectRegistry.primaryShooter;
        _guide = Cannon.Node.Require<GuideRenderer>();
        _lifted.Add(Cannon.Node);
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks) _lifted.Add(peg.Node);
        Lift(ZOffset);
    }

    /// <summary>However the lesson's step ends, all that was lifted above the dark returns to the board.</summary>
    public override void OnDestroy()
    {
        if (_lifted.Count > 0) Lift(-ZOffset);
    }

    private void Lift(float distance)
    {
        _guide.guideRectZCoordinate += distance;
        foreach (Node node in _lifted)
            if (node.Alive() is not null) node.Position = node.Position with { Z = node.Position.Z + distance };
    }
}
