namespace Zonkle.Physics;

public sealed partial class PhysWorld
{
    // In order of discovery. The set only keeps out a second entry of a pair that both of its balls find.
    private readonly List<CollisionPair> _collisions = [];
    private readonly HashSet<CollisionPair> _knownCollisions = [];

    // What the circle being moved may touch.
    private readonly List<PhysShape> _lineCollisions = [];
    private bool _inOneBallUpdate;

    /// <summary>One full step.</summary>
    public void UpdateWorld(float dt)
    {
        physicsFrame++;
        foreach (PhysShape shape in _shapes)
        {
            shape.mLastVelocity = shape.GetVelocity();
            ApplyForces(shape, dt);
            shape.Update(dt);
        }
        CheckCollisions(dt);
        foreach (PhysShape shape in _shapes)
        {
            if (shape is PhysShapeCircle { mUseInfluences: true, mDidCollideUpdate: false })
                shape.DoNonCollideUpdate(dt);
            if (DebugLine != null && shape is PhysShapeCircle or PhysShapePoly)
                shape.DebugDraw(DebugLine);
        }
    }

    /// <summary>Moves one ball by a step in an otherwise frozen world, reporting nothing: for previews.</summary>
    /// <param name="dt">Seconds.</param>
    /// <param name="ball">Need not be in the world.</param>
    /// <param name="firstContact">The ball's centre at its first contact.</param>
    /// <param name="contactOwners">Receives the owner of everything the ball touches, in order.</param>
    /// <returns>True when the ball touched something.</returns>
    public bool UpdateOneBall(float dt, PhysShapeCircle ball, out DromVector2 firstContact, ISet<IPhysOwner?>? contactOwners)
    {
        firstContact = default;
        _inOneBallUpdate = true;
        ApplyForces(ball, dt);
        ball.Update(dt);

        _lineCollisions.Clear();
        _boxes.FindAround(ball, _shapes, _lineCollisions);
        _lineCollisions.RemoveAll(static shape => !shape.mCollidable);
        bool touched = _lineCollisions.Count > 0
            && ball.DoCollideUpdate(dt, _lineCollisions, out firstContact, contactOwners);
        if (!ball.mDidCollideUpdate)
            ball.DoNonCollideUpdate(dt);
        _inOneBallUpdate = false;
        return touched;
    }

    private void ApplyForces(PhysShape shape, float dt)
    {
        if (!shape.mActive || !shape.mUseInfluences)
            return;
        for (int i = 0; i < _forces.Count; i++)
        {
            DromVector2 force = _forces.GetAt(i).Value;
            shape.ModVelocity(dt, force.x, force.y);
        }
    }

    private void CheckCollisions(float dt)
    {
        _collisionInfoList.Clear();
        GeneratePotentialCollisionList();

        _lineCollisions.Clear();
        PhysShapeCircle? current = null;
        foreach (CollisionPair pair in _collisions)
        {
            var ball = (PhysShapeCircle)pair.b1;
            if (ball != current)
            {
                current?.DoCollideUpdate(dt, _lineCollisions, out _, null);
                _lineCollisions.Clear();
                current = ball;
            }
            if (!ball.IsCollidableWith(pair.b2))
                continue;
            if (pair.b2 is PhysShapeCircle { mUseInfluences: true } otherBall)
                ball.CheckBallCollision(otherBall);
            else
                _lineCollisions.Add(pair.b2);
        }
        current?.DoCollideUpdate(dt, _lineCollisions, out _, null);
        _lineCollisions.Clear();
    }

    private void GeneratePotentialCollisionList()
    {
        _collisions.Clear();
        _knownCollisions.Clear();
        foreach (PhysShape a in _shapes)
        {
            if (a is not PhysShapeCircle { mUseInfluences: true })
                continue;
            _lineCollisions.Clear();
            _boxes.FindAround(a, _shapes, _lineCollisions);
            foreach (PhysShape b in _lineCollisions)
            {
                var pair = new CollisionPair(a, b);
                if (_knownCollisions.Add(pair))
                    _collisions.Add(pair);
            }
        }
    }
}
