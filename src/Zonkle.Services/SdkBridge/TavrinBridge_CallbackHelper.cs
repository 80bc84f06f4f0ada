namespace Zonkle.Services.SdkBridge;

/// <summary>
/// Where the answers of the platform's library, which come on any thread, meet the game. Each callback that the
/// library gets is known to it by a key; its answers wait here for the next frame.
/// </summary>
public sealed class TavrinBridge_CallbackHelper : Component
{
    private readonly HandleTable _keys = new();

    // Each list has a lock of its own, which is held only to copy and clear it.
    private readonly Lock _pendingGate = new();
    private readonly Lock _deletedGate = new();
    private List<(nint Key, Action Answer)> _pendingCallbacks = [];
    private List<nint> _deletedCallbackList = [];

    /// <summary>Keys whose answers may still run. An answer may make new ones while it runs.</summary>
    private readonly HashSet<nint> _validCallbackSet = [];

    public static TavrinBridge_CallbackHelper Get() => AppWide<TavrinBridge_CallbackHelper>.GetOrCreate("TavrinCallbackHelper");

    public override void OnCreate()
    {
        SdkLibrary.Call<object?>("TavrinBridge_setInvalidateCallback", new Action<nint>(InvalidateCallback));
        SdkLibrary.Call<object?>("TavrinBridge_setDisposeCallbackOnMainThread", new Action<nint>(DisposeCallbackOnMainThread));
    }

    public override void OnQuit() => SdkLibrary.Call<object?>("TavrinBridge_notifyApplicationQuit");

    /// <summary>The key under which the library will call a callback, or a listener, until it disposes of the key.</summary>
    public nint MakeCallbackData(object data)
    {
        nint key = _keys.Add(data);
        lock (_validCallbackSet) _validCallbackSet.Add(key);
        return key;
    }

    /// <summary>The key for a callback that goes to the library.</summary>
    internal static nint Key(Delegate callback) => Get().MakeCallbackData(callback);

    /// <summary>Calls the callback of a key in the next frame. From any thread.</summary>
    internal static void Queue<T>(nint key, Action<T> call) where T : Delegate
    {
        TavrinBridge_CallbackHelper helper = Get();
        var callback = helper.GetData<T>(key);
        helper.RunOnMainThread(key, () => call(callback));
    }

    public T GetData<T>(nint key) where T : class => _keys.Get<T>(key);

    public void RunOnMainThread(nint key, Action answer)
    {
        lock (_pendingGate) _pendingCallbacks.Add((key, answer));
    }

    /// <summary>The library's word that waiting answers of a key must not run.</summary>
    public void InvalidateCallback(nint key)
    {
        lock (_validCallbackSet) _validCallbackSet.Remove(key);
    }

    /// <summary>The library's word that it is done with a key.</summary>
    public void DisposeCallbackOnMainThread(nint key)
    {
        lock (_deletedGate) _deletedCallbackList.Add(key);
    }

    /// <summary>Runs what has come since the last frame. What comes meanwhile waits for the next.</summary>
    public override void OnUpdate()
    {
        if (_pendingCallbacks.Count == 0 && _deletedCallbackList.Count == 0) return;
        List<(nint Key, Action Answer)> answers;
        List<nint> deleted;
        lock (_pendingGate)
            lock (_deletedGate)
            {
                (answers, _pendingCallbacks) = (_pendingCallbacks, []);
                (deleted, _deletedCallbackList) = (_deletedCallbackList, []);
            }
        lock (_validCallbackSet)
            foreach ((nint key, Action answer) in answers)
                if (_validCallbackSet.Contains(key)) Try(answer);
        foreach (nint key in deleted)
        {
            InvalidateCallback(key);
            try
            {
                _keys.Free(key);
            }
            catch (ArgumentException exception)
            {
                TavrinBridge_Log.LOGWS(nameof(TavrinBridge_CallbackHelper), "Update > " + exception.Message);
            }
        }
    }

    /// <summary>An answer that fails must not take the others with it: a paid purchase may be among them.</summary>
    private void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            ZDebug.LogException(exception, this);
        }
    }
}
