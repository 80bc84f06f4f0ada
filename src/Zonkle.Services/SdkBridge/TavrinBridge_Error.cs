namespace Zonkle.Services.SdkBridge;

/// <summary>What went wrong in the platform's library. A success is an error, too: one whose <see cref="IsNull"/> is true.</summary>
public sealed class TavrinBridge_Error(nint handle = 0) : OwningHandle(handle)
{
    /// <summary>The general codes. Parts of the library send their own as well, which have no name here.</summary>
    public enum Code
    {
        NOT_A_ERROR = int.MinValue,
        UNKNOWN = 0,
        SYSTEM_UNEXPECTED = 100,
        NOT_READY = 101,
        UNSUPPORTED = 102,
        NOT_AVAILABLE = 103,
        NOT_IMPLEMENTED = 104,
        INVALID_ARGUMENT = 300,
        MISSING_CALLBACK = 301,
        NETWORK_UNSUPPORTED_CONNECTION_TYPE = 1001,
        NETWORK_NO_CONNECTION = 1002,
        NETWORK_UNREACHABLE = 1003,
        NETWORK_OVERSIZE_DATA = 1004,
        NETWORK_OPERATION_CANCELLED = 1005,
        NETWORK_INVALID_SERVER_RESPONSE = 1006,
        NETWORK_TIMEOUT = 1007,
        NETWORK_CONNECTION_ERROR = 1010,
        ORVELLO_SERVER_FULL = 2001,
        ORVELLO_GET_DIRECTION_TIMED_OUT = 2002,
        ORVELLO_GET_QZ_DEVICE_ID_FAILURE = 2003,
        ORVELLO_VALIDATE_QZ_DEVICE_ID_FAILURE = 2004,
        ORVELLO_GET_ANONYMOUS_ID_FAILURE = 2005,
        ORVELLO_ENVIRONMENT_UPDATE_FAILURE = 2006,
        ORVELLO_PURCHASE_VERIFICATION_FAILURE = 2007,
        ORVELLO_GET_NONCE_FAILURE = 2008,
    }

    /// <summary>Makes a real error.</summary>
    public TavrinBridge_Error(Code code, string? reason) : this(SdkLibrary.Call<nint>("TavrinBridge_Error_Error", code, reason)) { }

    public TavrinBridge_Error(Code code, string? reason, TavrinBridge_Error cause)
        : this(SdkLibrary.Call<nint>("TavrinBridge_Error_ErrorWithCause", code, reason, cause ?? throw new ArgumentNullException(nameof(cause)))) { }

    public TavrinBridge_Error(Code code, string? reason, TavrinBridge_Error cause, string? domain)
        : this(SdkLibrary.Call<nint>("TavrinBridge_Error_ErrorWithDomain", code, reason, cause ?? throw new ArgumentNullException(nameof(cause)), domain)) { }

    public bool IsNull() => Ask<bool>("isNull");

    /// <summary>A code without a name shows as its number.</summary>
    public Code GetCode() => (Code)Ask<int>("getCode");

    public string? GetReason() => Ask<string?>("getReason");

    public TavrinBridge_Error GetCause() => new(Ask<nint>("getCause"));

    public string? GetDomain() => Ask<string?>("getDomain");

    /// <summary>With all its causes.</summary>
    public override string ToString()
    {
        using TavrinBridge_Error cause = GetCause();
        return $"{GetDomain()}({GetCode()}): {GetReason()} Cause: {(cause.IsNull() ? "null" : cause)}";
    }
}
