/*
 * Drives one request of the platform's library through its handle. Each method passes an
 * operation's name to Tell or Ask, and a callback crosses as a numeric key beside the one Handler
 * that subclasses supply. The getters turn such a key back into the delegate.
 */
using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>A request on its way. Releasing the handle stops neither the request nor its callbacks.</summary>
public abstract class ConnectionHandle<TRequest, TResponse, TCallback>(nint handle) : OwningHandle(handle)
    where TRequest : OwningHandle
    where TResponse : OwningHandle
    where TCallback : Delegate
{
    /// <summary>
    /// Built from the runtime class's name, so renaming a subclass changes the entry asked for: a
    /// class Foo gives "FooWrapper_Dispose".
    /// </summary>
    protected override string ReleaseEntry => GetType().Name + "Wrapper_Dispose";

    /// <summary>What the library calls for each of these callbacks.</summary>
    private protected abstract Action<nint, nint> Handler { get; }

    public void Wait() => Tell("wait");

    public void Cancel() => Tell("cancel");

    public TRequest GetRequest() => Ask<TRequest>("getRequest");

    public TResponse GetResponse() => Ask<TResponse>("getResponse");

    public void SetHeaderCallback(TCallback cb) => Tell("setHeaderCallback", Handler, Key(cb));

    public TCallback GetHeaderCallback() => Callback("getHeaderCallback");

    public void SetProgressCallback(TCallback cb) => Tell("setProgressCallback", Handler, Key(cb));

    public TCallback GetProgressCallback() => Callback("getProgressCallback");

    public void SetCompletionCallback(TCallback cb) => Tell("setCompletionCallback", Handler, Key(cb));

    public TCallback GetCompletionCallback() => Callback("getCompletionCallback");

    /// <summary>
    /// Key 0 means that no callback is set; the getters then throw instead of returning null.
    /// </summary>
    private TCallback Callback(string operation) =>
        Ask<nint>(operation) is var key and not 0 ? Get().GetData<TCallback>(key) : throw new InvalidOperationException("No such callback is set.");
}
