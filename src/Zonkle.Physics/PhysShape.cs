using static Zonkle.Physics.PhysCommon;

namespace Zonkle.Physics;

/// <summary>
/// What every shape has: velocity, material, the flags that decide whether it moves and collides, a box,
/// and the steps in which it last touched each other shape.
/// </summary>
public abstract class PhysShape
{
    private static int _curSortId;

    private Dictionary<int, int>? _objectIDLastCollidedWithAtFrame;
    private int _contactsRun;

    /// <summary>Dynamic: forces and contacts move the shape. A static shape only gets hit.</summary>
    public bool mUseInfluences;

    /// <summary>Units per second.</summary>
    public float mvx, mvy;

    /// <summary>The velocity at the start of the latest world step, before forces and contacts.</summary>
    public DromVector2 mLastVelocity;

    public float mImpulsevx, mImpulsevy;

    public bool mCollidable = true;

    /// <summary>Set and cleared by board elements around their own motion; no step reads it.</summary>
    public bool mMoving;

    /// <summary>Forces act on the shape only while it is active.</summary>
    public bool mActive;

    /// <summary>Bounciness; a contact uses the product of both sides.</summary>
    public float mRestitution = 1f;

    /// <summary>A contact whose impact is not above the product of both sides slides instead of bouncing.</summary>
    public float mRolly = 1f;

    public float mMass = PHYS_INFINITE_MASS;

    public IPhysOwner? mUserdata;

    /// <summary>A circle whose collision response is disabled passes through this shape.</summary>
    public bool mIsDestructible;

    private PhysShapeContainer? _shapeContainer;

    // The world's copies of all boxes, which must hear when this box changes.
    private ShapeBoxes? _boxCopy;

    protected PhysShape(PhysShapeContainer? container, bool resolvable, PhysShapeType type)
    {
        _shapeContainer = container;
        mUseInfluences = resolvable;
        mObjType = type;
        // Boards may run side by side, each on its own thread.
        mSortId = Interlocked.Increment(ref _curSortId);
    }

    public PhysShapeType mObjType { get; }

    /// <summary>Order of creation among all shapes of the process.</summary>
    public int mSortId { get; }

    /// <summary>The box in world units; top is the smaller y.</summary>
    public float mLeft { get; private set; }

    public float mTop { get; private set; }

    public float mRight { get; private set; }

    public float mBottom { get; private set; }

    /// <summary>Moves the shape for a step in which it took part in no collision test.</summary>
    public abstract void DoNonCollideUpdate(float dt);

    public virtual float GetXPos() => (mLeft + mRight) * 0.5f;

    public virtual float GetYPos() => (mTop + mBottom) * 0.5f;

    public virtual DromVector2 GetPos() => new(GetXPos(), GetYPos());

    public virtual void SetRotation(float rad)
    {
    }

    public virtual float GetRotation() => 0f;

    public virtual void SetActiveWithGrowAnim(bool active) => mActive = active;

    public virtual bool IsCollidableWith(PhysShape other) => other.mCollidable;

    public virtual DromVector2 GetCenter() => new((mLeft + mRight) * 0.5f, (mTop + mBottom) * 0.5f);

    public virtual void SetPos(float x, float y) => Translate(x - GetXPos(), y - GetYPos());

    public virtual void SetPos(DromVector2 p) => SetPos(p.x, p.y);

    public virtual void Translate(float dx, float dy) => AdjustRect(dx, dy, dx, dy);

    /// <summary>Prepares the shape for a step, before contacts are looked for.</summary>
    public virtual void Update(float dt)
    {
    }

    public virtual void SetVelocity(float vx, float vy)
    {
        mvx = vx;
        mvy = vy;
    }

    public virtual void SetVelocity(DromVector2 v) => SetVelocity(v.x, v.y);

    /// <summary>Applies an acceleration for a time.</summary>
    public virtual void ModVelocity(float dt, float vx, float vy)
    {
        mvx += vx * dt;
        mvy += vy * dt;
    }

    public virtual void SetVelocityImpulse(float vx, float vy)
    {
        mImpulsevx = vx;
        mImpulsevy = vy;
    }

    public void ClearVelocity()
    {
        mvx = 0f;
        mvy = 0f;
        mImpulsevx = 0f;
        mImpulsevy = 0f;
    }

    public DromVector2 GetVelocity() => new(mvx, mvy);

    public DromVector2 GetLastVelocity() => mLastVelocity;

    public float GetRestitution() => mRestitution;

    public void SetRestitution(float restitution) => mRestitution = restitution;

    public float GetRolly() => mRolly;

    public void SetRolly(float rolly) => mRolly = rolly;

    public float GetMass() => mMass;

    public void SetMass(float mass) => mMass = mass;

    public bool GetActive() => mActive;

    public void SetActive(bool active) => mActive = active;

    public IPhysOwner? GetUserData() => mUserdata;

    public void SetUserData(IPhysOwner? owner) => mUserdata = owner;

    public bool GetIsDestructible() => mIsDestructible;

    public void SetIsDestructible(bool destructible) => mIsDestructible = destructible;

    public PhysShapeContainer? GetShapeContainer() => _shapeContainer;

    public void SetShapeContainer(PhysShapeContainer? container) => _shapeContainer = container;

    public int GetSortID() => mSortId;

    public PhysShapeType GetObjType() => mObjType;

    public bool CanMove() => mUseInfluences;

    public bool IsCollidable() => mCollidable;

    public void SetCollidable(bool collidable) => mCollidable = collidable;

    public bool IsMoving() => mMoving;

    public float GetLeft() => mLeft;

    public float GetTop() => mTop;

    public float GetRight() => mRight;

    public float GetBottom() => mBottom;

    public int GetVersion() => 256;

    public void AdjustRect(float l, float t, float r, float b) => SetRect(mLeft + l, mTop + t, mRight + r, mBottom + b);

    /// <summary>Touching boxes overlap.</summary>
    public bool CheckRectCollision(PhysShape o) =>
        mLeft <= o.mRight && mRight >= o.mLeft && mTop <= o.mBottom && mBottom >= o.mTop;

    public bool CheckRectCollision(float l, float t, float r, float b) =>
        r >= mLeft && l <= mRight && b >= mTop && t <= mBottom;

    public void RegisterCollisionWith(PhysShape other, int physicsFrame)
    {
        // A ball touches a good part of the board in a shot.
        _objectIDLastCollidedWithAtFrame ??= new Dictionary<int, int>(64);
        _objectIDLastCollidedWithAtFrame[other.mSortId] = physicsFrame;
    }

    /// <summary>The world's step of the latest contact with the other shape, or -1.</summary>
    public int GetPhysicsFrameLastCollidedWith(PhysShape other) =>
        _objectIDLastCollidedWithAtFrame != null && _objectIDLastCollidedWithAtFrame.TryGetValue(other.mSortId, out int frame)
            ? frame
            : -1;

    /// <summary>Draws the outline as segments.</summary>
    public abstract void DebugDraw(Action<DromVector2, DromVector2> drawLine);

    /// <summary>
    /// Forgets the contacts of an earlier run. Every run counts its steps from 0, so old contacts would pass for recent
    /// ones and silence the first impacts of the new run.
    /// </summary>
    internal void EnterRun(int run)
    {
        if (_contactsRun == run)
            return;
        _contactsRun = run;
        _objectIDLastCollidedWithAtFrame?.Clear();
        // An obstacle gets its dictionary now, so that its first touch allocates nothing in the middle of a shot.
        if (!mUseInfluences)
            _objectIDLastCollidedWithAtFrame ??= new Dictionary<int, int>(3);
    }

    /// <summary>Names the copy that hears of the next change of the box. A copy named before becomes stale.</summary>
    internal void TellOfMoves(ShapeBoxes? copy)
    {
        if (_boxCopy != copy)
            _boxCopy?.MarkStale();
        _boxCopy = copy;
    }

    /// <summary>Rules out most line and polygon contacts by the circle's place at the start of its path.</summary>
    private protected bool IsOutOfReach(DromVector2 orig, float r) =>
        orig.x + r < mLeft - PHYS_COLLISION_TOL || orig.x - r > mRight + PHYS_COLLISION_TOL
        || orig.y + r < mTop - PHYS_COLLISION_TOL || orig.y - r > mBottom + PHYS_COLLISION_TOL;

    private protected void SetRect(float l, float t, float r, float b)
    {
        mLeft = l;
        mTop = t;
        mRight = r;
        mBottom = b;
        if (_boxCopy != null)
            TellOfMoves(null);
    }
}
