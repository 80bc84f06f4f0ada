namespace Zonkle.Game.Board;

/// <summary>
/// A lock without threads: it is closed while any of its holders lives. Whatever still moves or plays at the end of a
/// shot holds the shot open; a holder that was destroyed no longer counts.
/// </summary>
public sealed class ObjectLock
{
    private readonly HashSet<object> _lockingObjects = new(ReferenceEqualityComparer.Instance);

    /// <summary>The last holder let go.</summary>
    public event Action? OnLockReleased;

    public void Acquire(object holder) => _lockingObjects.Add(holder);

    public void Release(object holder)
    {
        if (_lockingObjects.Remove(holder) && _lockingObjects.Count == 0) OnLockReleased.Raise();
    }

    /// <summary>For a "using": holds the lock until the block ends, even by an exception. Blocks that overlap don't open it for each other.</summary>
    public IDisposable Hold()
    {
        var hold = new Holding(this);
        Acquire(hold);
        return hold;
    }

    public bool IsLocked()
    {
        if (_lockingObjects.Count == 0) return false;
        foreach (object holder in _lockingObjects)
            if (Lifetime.IsAlive(holder)) return true;
        Clear();
        return false;
    }

    public void Clear()
    {
        if (_lockingObjects.Count == 0) return;
        _lockingObjects.Clear();
        OnLockReleased.Raise();
    }

    /// <summary>Who holds it.</summary>
    public override string ToString() => string.Join(", ", _lockingObjects);

    private sealed class Holding(ObjectLock held) : IDisposable
    {
        public void Dispose() => held.Release(this);
    }
}
