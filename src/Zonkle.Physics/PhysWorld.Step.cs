namespace Zonkle.Physics;

public sealed partial class PhysWorld
{
    // In order of discovery; the set only keeps a pair that both of its balls find from entering twice.
    private readonly List<CollisionPair> mCollisions = [];
    private readonly HashSet<CollisionPair> _knownCollisions = [];

    // What the circle being moved may touch.
    private readonly List<PhysShape> mLineCollisions = [];
    private bool mInOneBallUpdate;

    /// <summary>One full step.</summary>
    public void UpdateWorld(float dt)
    {
        physicsFrame++;
        foreach (PhysShape shape in mShapes)
        {
            shape.mLastVelocity = shape.GetVelocity();
            ApplyForces(shape, dt);
            shape.Update(dt);
        }
        CheckCollisions(dt);
        foreach (PhysShape shape in mShapes)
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
        mInOneBallUpdate = true;
        ApplyForces(ball, dt);
        ball.Update(dt);

        mLineCollisions.Clear();
        _boxes.FindAround(ball, mShapes, mLineCollisions);
        mLineCollisions.RemoveAll(static shape => !shape.mCollidable);
        bool touched = mLineCollisions.Count > 0
            && ball.DoCollideUpdate(dt, mLineCollisions, out firstContact, contactOwners);
        if (!ball.mDidCollideUpdate)
            ball.DoNonCollideUpdate(dt);
        mInOneBallUpdate = false;
        return touched;
    }

    private void ApplyForces(PhysShape shape, float dt)
    {
        if (!shape.mActive || !shape.mUseInfluences)
            return;
        for (int i = 0; i < mForces.Count; i++)
        {
            DromVector2 force = mForces.GetAt(i).Value;
            shape.ModVelocity(dt, force.x, force.y);
        }
    }

    private void CheckCollisions(float dt)
    {
        mCollisionInfoList.Clear();
        GeneratePotentialCollisionList();

        mLineCollisions.Clear();
        PhysShapeCircle? current = null;
        foreach (CollisionPair pair in mCollisions)
        {
            var ball = (PhysShapeCircle)pair.b1;
            if (ball != current)
            {
                current?.DoCollideUpdate(dt, mLineCollisions, out _, null);
                mLineCollisions.Clear();
                current = ball;
            }
            if (!ball.IsCollidableWith(pair.b2))
                continue;
            if (pair.b2 is PhysShapeCircle { mUseInfluences: true } otherBall)
                ball.CheckBallCollision(otherBall);
            else
                mLineCollisions.Add(pair.b2);
        }
        current?.DoCollideUpdate(dt, mLineCollisions, out _, null);
        mLineCollisions.Clear();
    }

    private void GeneratePotentialCollisionList()
    {
        mCollisions.Clear();
        _knownCollisions.Clear();
        foreach (PhysShape a in mShapes)
        {
            if (a is not PhysShapeCircle { mUseInfluences: true })
                continue;
            mLineCollisions.Clear();
            _boxes.FindAround(a, mShapes, mLineCollisions);
            foreach (PhysShape b in mLineCollisions)
            {
                var pair = new CollisionPair(a, b);
                if (_knownCollisions.Add(pair))
                    mCollisions.Add(pair);
            }
        }
    }
}
