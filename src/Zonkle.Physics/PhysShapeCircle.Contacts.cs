using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

// Finding the next contact, and moving through a step from contact to contact. Every time-of-impact test
// reports only what comes strictly before the earliest contact so far (or an overlap, at time 0) and then
// lowers that time: among equal times the obstacle tested first wins.
public sealed partial class PhysShapeCircle
{
    /// <summary>When a moving circle first touches this one.</summary>
    /// <param name="orig">The moving circle's centre.</param>
    /// <param name="dir">Its velocity.</param>
    /// <param name="r">Its radius.</param>
    /// <param name="t">The earliest time of impact so far.</param>
    /// <param name="point">The moving circle's centre at the contact.</param>
    public bool CheckCollision(DromVector2 orig, DromVector2 dir, float r, ref float t, out DromVector2 point)
    {
        point = default;
        float reach = (mRadius + r) + -0.001f;
        float dx = orig.x - mx;
        float dy = orig.y - my;
        if (dx * dx + dy * dy < reach * reach)
        {
            t = 0f;
            point = orig;
            return true;
        }

        float a = dir.x * dir.x + dir.y * dir.y;
        if (a < 1e-5f)
            return false;
        float b = 2f * (dir.x * dx + dir.y * dy);
        float squares = (orig.x * orig.x + orig.y * orig.y) + (mx * mx + my * my);
        float c = squares - 2f * (orig.x * mx + orig.y * my) - reach * reach;
        float disc = b * b + (-4f * a) * c;
        if (disc < 0f)
            return false;

        float root = MathF.Sqrt(disc);
        float s = (-b - root) / (2f * a);
        if (s < 0f)
            s = (root - b) / (2f * a);
        if (s < 0f || s >= t)
            return false;
        t = s;
        point = orig + dir * s;
        return true;
    }

    /// <summary>Moves a dynamic circle through a step, from contact to contact.</summary>
    /// <param name="dt">Seconds.</param>
    /// <param name="candidates">What it may touch, in the order of testing.</param>
    /// <param name="firstContact">Its centre at the first contact.</param>
    /// <param name="contactOwners">Receives the owner of everything it touches.</param>
    /// <returns>True when it touched something.</returns>
    public bool DoCollideUpdate(float dt, List<PhysShape> candidates, out DromVector2 firstContact, ISet<IPhysOwner?>? contactOwners)
    {
        firstContact = default;
        if (!mUseInfluences || !mCollidable || _holePause > 0)
            return false;

        mDidCollideUpdate = true;
        PhysShapeLine.SetAllowKissCollision(true);
        bool touched = MoveThrough(dt, candidates, ref firstContact, contactOwners);
        if (_isSliding)
        {
            float keep = 1f - mSlideDrag * dt;
            mvx *= keep;
            mvy *= keep;
        }
        return touched;
    }

    /// <summary>Resolves an overlap with another circle, of which at least one moves.</summary>
    public bool CheckBallCollision(PhysShapeCircle other)
    {
        float distanceSquared = distsqr(mx, my, other.mx, other.my);
        float reach = (mRadius + other.mRadius) - PHYS_Epsilon;
        if (!(distanceSquared <= reach * reach))
            return false;
        DoBallCollision(other);
        return true;
    }

    private bool MoveThrough(float dt, List<PhysShape> candidates, ref DromVector2 firstContact, ISet<IPhysOwner?>? contactOwners)
    {
        int iterations = Math.Max((int)(dt * PHYS_NUM_CHECKS_PER_TIME_UNIT / PHYS_DEFAULT_TIME_UNIT), 1);
        float remaining = dt;
        PhysShape? lastAdded = null;
        for (int i = 0; i < iterations; i++)
        {
            float t = remaining;
            PhysShape? best = FindFirstContact(candidates, ref t, out DromVector2 point, out DromVector2 normal, out DromVector2 obstacleVelocity);
            if (best == null)
            {
                Translate(mvx * remaining, mvy * remaining);
                return i > 0;
            }

            if (i == 0)
                firstContact = point;
            if (contactOwners != null && best != lastAdded)
            {
                contactOwners.Add(best.mUserdata);
                lastAdded = best;
            }

            if (best is not PhysShapeCircle circle)
            {
                DoLineCollision(best, normal, point, obstacleVelocity, t);
            }
            else if (!circle.mUseInfluences)
            {
                SetPos(point);
                DoBallPegCollision(circle);
            }
            remaining -= t;
            // In strong slow motion there is a single iteration: a wall that the ball merely leans on would use it up and
            // hold the ball for good.
            if (iterations == 1 && !PhysShapeLine.GetAllowKissCollision())
                iterations++;
        }
        return true;
    }

    private PhysShape? FindFirstContact(
        List<PhysShape> candidates, ref float t, out DromVector2 point, out DromVector2 normal, out DromVector2 obstacleVelocity)
    {
        point = default;
        normal = default;
        obstacleVelocity = default;
        PhysShape? best = null;
        var origin = new DromVector2(mx, my);
        DromVector2 velocity = GetVelocity();
        for (int i = 0; i < candidates.Count; i++)
        {
            PhysShape candidate = candidates[i];
            if (!TestContact(candidate, origin, velocity, ref t, out DromVector2 hitPoint, out DromVector2 hitNormal, out DromVector2 hitVelocity))
                continue;
            if (candidate is PhysShapeLine sensor && sensor.CollisionResponseDisabled())
            {
                GetShapeContainer()?.HandleCollision(this, sensor, 0f);
                continue;
            }
            best = candidate;
            point = hitPoint;
            normal = hitNormal;
            obstacleVelocity = hitVelocity;
        }
        return best;
    }

    private bool TestContact(
        PhysShape candidate, DromVector2 origin, DromVector2 velocity, ref float t,
        out DromVector2 point, out DromVector2 normal, out DromVector2 obstacleVelocity)
    {
        if (candidate is PhysShapeCircle circle)
        {
            point = normal = obstacleVelocity = default;
            return circle.mGroupID != mDoNotCollideWithGroupID
                && circle.CheckCollision(origin, velocity, mRadius, ref t, out point);
        }
        if (candidate is PhysShapeLine line)
        {
            point = normal = obstacleVelocity = default;
            return line.mGroupID != mDoNotCollideWithGroupID
                && line.CheckCollision(origin, velocity, mRadius, ref t, out point, out normal, out obstacleVelocity, bothVerts: true);
        }
        return ((PhysShapePoly)candidate).CheckCollision(origin, velocity, mRadius, ref t, out point, out normal, out obstacleVelocity);
    }
}
