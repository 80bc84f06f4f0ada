using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

// What a contact does to the circles. A handler may take this circle out of its world in the middle of a step: the
// circle then finishes the step without reporting.
public sealed partial class PhysShapeCircle
{
    public void DoBallCollision(PhysShapeCircle other)
    {
        if (mUseInfluences && other.mUseInfluences)
            DoBallBallCollision(other);
        else if (mUseInfluences)
            DoBallPegCollision(other);
        else if (other.mUseInfluences)
            other.DoBallPegCollision(this);
    }

    /// <summary>This circle moves, the peg is hit.</summary>
    public void DoBallPegCollision(PhysShapeCircle peg)
    {
        DromVector2 toPeg = new DromVector2(peg.mx - mx, peg.my - my);
        float distance = toPeg.Magnitude();
        DromVector2 n = toPeg.Normalize();
        _collideNormal = -n;

        float approach = n.Dot(GetVelocity() - peg.GetVelocity());
        float impact = MathF.Abs(approach) * (mRestitution * peg.mRestitution);
        if (impact > mRolly * peg.mRolly)
            impact *= 2f;
        else
            _isSliding = true;

        if (!(_collisionResponseDisabled && peg.mIsDestructible))
        {
            float overlap = (mRadius + peg.mRadius) - distance;
            Translate(-n.x * overlap, -n.y * overlap);
            if (approach < 0f)
                return;
            peg.mCollisionForceStrategy.ApplyForce(this, peg, impact, n);
        }
        GetShapeContainer()?.HandleCollision(this, peg, impact);
    }

    /// <summary>This circle hits a line or polygon.</summary>
    /// <param name="obstacle">The line, or the polygon whose edge was hit.</param>
    /// <param name="n">Points towards the circle.</param>
    /// <param name="point">The circle's centre at the contact.</param>
    /// <param name="w">The obstacle's velocity at the contact.</param>
    /// <param name="t">Time of the contact within the current iteration.</param>
    public void DoLineCollision(PhysShape obstacle, DromVector2 n, DromVector2 point, DromVector2 w, float t)
    {
        _collideNormal = n;
        float impact = 0f;
        if (!(_collisionResponseDisabled && obstacle.mIsDestructible))
        {
            SnapTo(point);
            DromVector2 v = GetVelocity();
            float approach = n.Dot(v - w);
            if (approach > 0f)
                return;
            // A near-vertical wall bounces even a ball that merely leans on it.
            bool isSideWall = !_wasSliding && MathF.Abs(n.x) > 0.99f;
            impact = isSideWall ? -5f * approach : -approach;
            if (impact > mRolly * obstacle.mRolly)
                BounceOff(obstacle, n, v, w, t);
            else
                SlideAlong(n, v, w);
        }
        GetShapeContainer()?.HandleCollision(this, obstacle, impact);
    }

    /// <summary>Both circles move.</summary>
    public void DoBallBallCollision(PhysShapeCircle other)
    {
        DromVector2 between = new DromVector2(other.mx - mx, other.my - my);
        float distance = between.Magnitude();
        DromVector2 n = between.Normalize();
        float approach = n.Dot(GetVelocity() - other.GetVelocity());
        float impact = MathF.Max(0f, approach * 0.95f * 2f);

        float otherGain = (mMass * impact) / (mMass + other.mMass);
        other.mvx += n.x * otherGain;
        other.mvy += n.y * otherGain;
        float ownGain = (other.mMass * -otherGain) / mMass;
        mvx += n.x * ownGain;
        mvy += n.y * ownGain;

        if (impact > 0f)
        {
            float overlap = ((mRadius + other.mRadius) - distance) * 0.5f;
            if (overlap > 0f)
            {
                other.Translate(n.x * overlap * 0.5f, n.y * overlap * 0.5f);
                Translate(-n.x * overlap * 0.5f, -n.y * overlap * 0.5f);
            }
        }
        GetShapeContainer()?.HandleCollision(this, other, impact);
    }

    private void SnapTo(DromVector2 point)
    {
        DromVector2 d = new DromVector2(point.x - mx, point.y - my);
        if (d.MagnitudeSquared() == 0f)
            return;
        float distance = d.Magnitude();
        float step = MathF.Min(distance, PHYS_MAX_VELOCITY);
        SetPos(mx + d.x / distance * step, my + d.y / distance * step);
    }

    private void BounceOff(PhysShape obstacle, DromVector2 n, DromVector2 v, DromVector2 w, float t)
    {
        float e = mRestitution * obstacle.mRestitution;
        float k = (((2f * n.Dot(v)) * e) * -mMass) / (mMass + obstacle.mMass);
        k = (obstacle.mMass * k) / mMass;
        DromVector2 bounced = v + n * k;
        DromVector2 push = new DromVector2((1f + e) * w.x * t, (1f + e) * w.y * t);
        if (n.Dot(push) > 0f)
            Translate(push.x, push.y);
        SetVelocity(bounced + push);
    }

    private void SlideAlong(DromVector2 n, DromVector2 v, DromVector2 w)
    {
        SetVelocity(w + (v - n * n.Dot(v)));
        _isSliding = true;
    }
}
