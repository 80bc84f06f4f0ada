using System.Collections.Concurrent;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Pointer-sized handles that stand for objects where only numbers can pass, and keep them alive. They can be used from
/// any thread. A handle is never 0 and never given out twice.
/// </summary>
internal sealed class HandleTable
{
    private readonly ConcurrentDictionary<nint, object> _objects = new();
    private long _last;

    public nint Add(object item)
    {
        nint handle = (nint)Interlocked.Increment(ref _last);
        _objects[handle] = item;
        return handle;
    }

    public T Get<T>(nint handle) where T : class =>
        _objects.TryGetValue(handle, out object? item) ? (T)item : throw new ArgumentException($"The handle {handle} stands for nothing.");

    public void Free(nint handle)
    {
        if (!_objects.TryRemove(handle, out _)) throw new ArgumentException($"The handle {handle} was freed before.");
    }
}
