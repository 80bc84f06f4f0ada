using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

/// <summary>Every ball and every round board object. A dynamic circle finds and resolves its own contacts.</summary>
public sealed partial class PhysShapeCircle : PhysShape
{
    private static readonly StandardCollisionForceStrategy StandardStrategy = new();

    /// <summary>Radius of every new circle.</summary>
    public static float sDefRadius = 6f;

    /// <summary>Share of the velocity lost per second while sliding.</summary>
    public float mSlideDrag;

    public int mGroupID;

    /// <summary>While moving, this circle ignores circles of that group.</summary>
    public int mDoNotCollideWithGroupID = -1;

    /// <summary>How a moving circle's velocity changes when it hits this one.</summary>
    public IPhysCollisionForceStrategy mCollisionForceStrategy = StandardStrategy;

    private int _holePause;
    private PhysShape? _holeOut;
    private bool _wasSliding;
    private bool _isSliding;
    private bool _collisionResponseDisabled;
    private DromVector2 _collideNormal;

    public PhysShapeCircle(PhysShapeContainer? container, bool resolvable)
        : base(container, resolvable, PhysShapeType.ePhysShapeType_Circle)
    {
        mRadius = sDefRadius;
        SyncBounds();
    }

    public float mx { get; private set; }

    public float my { get; private set; }

    public float mRadius { get; private set; }

    /// <summary>The circle's movement of the current step has been done.</summary>
    public bool mDidCollideUpdate { get; private set; }

    public override float GetXPos() => mx;

    public override float GetYPos() => my;

    public override DromVector2 GetCenter() => new(mx, my);

    public override bool IsCollidableWith(PhysShape other) => mCollidable && other.mCollidable;

    public override void SetPos(float x, float y)
    {
        mx = x;
        my = y;
        SyncBounds();
    }

    public void SetAbsPos(float x, float y) => SetPos(x, y);

    public override void Translate(float dx, float dy)
    {
        mx += dx;
        my += dy;
        AdjustRect(dx, dy, dx, dy);
    }

    public float GetRadius() => mRadius;

    public void SetRadius(float r)
    {
        mRadius = r;
        SyncBounds();
    }

    public void SyncBounds() => SetRect(mx - mRadius, my - mRadius, mx + mRadius, my + mRadius);

    public void SetSlidingDrag(float drag) => mSlideDrag = drag;

    /// <summary>A contact of the current step made the circle slide or roll instead of bounce.</summary>
    public bool IsSliding() => _isSliding;

    /// <summary>Unit normal of the latest contact, pointing away from the obstacle.</summary>
    public DromVector2 GetCollideNormal() => _collideNormal;

    /// <summary>While disabled, destructible shapes are still reported but neither push nor deflect the circle.</summary>
    public void DisableCollisionResponse(bool disabled) => _collisionResponseDisabled = disabled;

    public bool IsCollisionResponseDisabled() => _collisionResponseDisabled;

    public void SetCollisionForceStrategy(IPhysCollisionForceStrategy strategy) => mCollisionForceStrategy = strategy;

    /// <summary>Moves the circle to another shape, at once or after resting for a number of steps.</summary>
    public void SetHoleOut(PhysShape outShape, int delay)
    {
        if (delay <= 0)
        {
            SetPos(outShape.GetXPos(), outShape.GetYPos());
            return;
        }
        _holeOut = outShape;
        mActive = false;
        _holePause = delay;
    }

    public override void Update(float dt)
    {
        _wasSliding = _isSliding;
        _isSliding = false;
        if (!mUseInfluences)
        {
            mDidCollideUpdate = true;
            return;
        }
        if (_holePause > 0 && !EndHolePause())
        {
            mDidCollideUpdate = true;
            return;
        }
        LimitSpeed();
        SweepBounds(dt);
        mDidCollideUpdate = false;
    }

    public override void DoNonCollideUpdate(float dt) => Translate(mvx * dt, mvy * dt);

    public override void DebugDraw(Action<DromVector2, DromVector2> drawLine) =>
        drawLine(new DromVector2(mx - mRadius, my), new DromVector2(mx + mRadius, my));

    private bool EndHolePause()
    {
        _holePause--;
        if (_holePause > 0)
            return false;
        mActive = true;
        if (_holeOut != null)
            SetPos(_holeOut.GetXPos(), _holeOut.GetYPos());
        _holeOut = null;
        return true;
    }

    private void LimitSpeed()
    {
        float speedSquared = mvx * mvx + mvy * mvy;
        if (speedSquared <= PHYS_MAX_VELOCITY * PHYS_MAX_VELOCITY)
            return;
        DromVector2 limited = GetVelocity().Normalize() * PHYS_MAX_VELOCITY;
        mvx = limited.x;
        mvy = limited.y;
    }

    /// <summary>Stretches the box over the path of the coming step.</summary>
    private void SweepBounds(float dt)
    {
        float left = (mx - mRadius) + MathF.Min(mvx, 0f) * dt;
        float right = (mx + mRadius) + MathF.Max(mvx, 0f) * dt;
        float top = MathF.Min(mvy, 0f) * dt + (my - mRadius);
        float bottom = MathF.Max(mvy, 0f) * dt + (mRadius + my);
        SetRect(left, top, right, bottom);
    }
}
