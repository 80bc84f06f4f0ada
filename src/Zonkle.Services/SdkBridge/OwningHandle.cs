using System.Runtime.InteropServices;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// An object of the platform's library, which is released once when nobody holds it any more. The handle 0 stands for
/// no object, and may be passed to the library like any other.
/// </summary>
public abstract class OwningHandle : SafeHandle
{
    protected OwningHandle(nint handle) : base(0, ownsHandle: true) => SetHandle(handle);

    public override bool IsInvalid => handle == 0;

    /// <summary>What the names of its entries begin with.</summary>
    private string Prefix => GetType().Name + "_";

    /// <summary>The entry that takes the object back.</summary>
    protected virtual string ReleaseEntry => Prefix + "Dispose";

    /// <summary>Asks the library something about this object, which it lends for the call.</summary>
    internal T Ask<T>(string operation, params object?[] values) => SdkLibrary.Call<T>(Prefix + operation, [this, .. values]);

    internal void Tell(string operation, params object?[] values) => Ask<object?>(operation, values);

    protected override bool ReleaseHandle()
    {
        SdkLibrary.Call<object?>(ReleaseEntry, handle);
        return true;
    }
}
