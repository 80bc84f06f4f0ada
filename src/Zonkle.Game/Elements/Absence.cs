using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>Something that moves and is away from the board for a while: it neither falls nor touches anything, and nobody sees it.</summary>
internal sealed class Absence
{
    private readonly ZonklePhysicsComponent _thing;
    private readonly PhysShape _shape;
    private readonly bool _wasActive;
    private readonly bool _wasCollidable;
    private readonly bool _wasMoving;
    private readonly double _start;

    public Absence(ZonklePhysicsComponent thing, PhysShape shape)
    {
        (_thing, _shape, _start) = (thing, shape, thing.Host.Clock.Time);
        (_wasActive, _wasCollidable, _wasMoving) = (shape.mActive, shape.mCollidable, shape.mMoving);
        shape.mActive = shape.mCollidable = shape.mMoving = false;
        shape.ClearVelocity();
        thing.Node.SetActive(false);
    }

    /// <summary>Brings it back at a place of the world; what was destroyed meanwhile stays away.</summary>
    public void End(Vector3 place, DromVector2 velocity)
    {
        if (_thing.Alive() is null) return;
        _shape.SetPos(place.X, place.Y);
        _thing.PushPhysicsStateToObject();
        _thing.ResetLastPosition();
        _thing.Node.SetActive(true);
        (_thing as Ball)?.WasAway((float)(_thing.Host.Clock.Time - _start));
        _shape.SetVelocity(velocity);
        (_shape.mActive, _shape.mCollidable, _shape.mMoving) = (_wasActive, _wasCollidable, _wasMoving);
    }
}
