using Zonkle.Engine.Animation;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Balls;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>
/// A divider between two boats: a round head on a short wall. Its shapes are put into the world of the finale only,
/// so it is no registered part of the board.
/// </summary>
public sealed class BonusBucketBumper : Component, IPhysOwner
{
    public const float BumperColumnHeight = 3f;
    public const float DefaultFlashTime = 0.25f;
    public const float QuickFlashTime = 0.1f;

    private SpriteAnimator _animator = null!;
    private Vector3 _physCirclePos;
    private BonusBucketBack? _leftBack;
    private BonusBucketBack? _rightBack;
    private float _flashTimeRemaining;

    public bool IsBall => false;

    public bool CanHandleCollisions => false;

    public void Init(BonusBucketBack? leftBack, BonusBucketBack? rightBack)
    {
        _leftBack = leftBack;
        _rightBack = rightBack;
        _animator = Node.Require<SpriteAnimator>();
        SphereCollider head = Node.Require<SphereCollider>();
        _physCirclePos = new Vector3(head.WorldCenter, Node.Position.Z);
        if (Managers.physLibManager.world is not { } world) return;

        PhysShapeCircle circle = world.CreateShape_Circle(false);
        circle.SetRadius(head.WorldRadius);
        circle.SetUserData(this);
        PhysShapeLine column = world.CreateShape_Line(false);
        column.Init(_physCirclePos.X, _physCirclePos.Y, _physCirclePos.X, _physCirclePos.Y - BumperColumnHeight);
        foreach (PhysShape shape in (ReadOnlySpan<PhysShape>)[circle, column])
        {
            shape.SetPos(_physCirclePos.X, _physCirclePos.Y);
            shape.SetRestitution(Managers.feverManager.feverBumperRestitution);
            shape.SetRolly(Managers.feverManager.feverBumperRolly);
        }
    }

    /// <summary>A ball that touches the divider lights the sail on its side.</summary>
    public void OnCollision(PhysShape? ballShape)
    {
        // The world reports a drop of slime as well.
        if (ballShape?.GetUserData() is not Ball) return;
        Managers.soundManager.PlayFeverHaloCollide(Node);
        (ballShape.GetXPos() < _physCirclePos.X ? _leftBack : _rightBack)?.Activate();
        SetFlashState(true, false);
    }

    public void SetFlashState(bool on, bool quick)
    {
        _flashTimeRemaining = !on ? 0f : quick ? QuickFlashTime : DefaultFlashTime;
        _animator.SetFrame(on ? 1 : 0);
    }

    public override void OnUpdate()
    {
        if (_flashTimeRemaining <= 0f) return;
        _flashTimeRemaining -= Clock.Delta;
        if (_flashTimeRemaining <= 0f) SetFlashState(false, false);
    }
}
