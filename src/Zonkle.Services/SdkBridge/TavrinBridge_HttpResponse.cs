/*
 * Reads the library's answer to a request through a handle. Nothing is kept here: each method asks
 * the library again, so progress can be followed by repeated calls.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>What has come for a request.</summary>
public sealed class TavrinBridge_HttpResponse(nint handle) : OwningHandle(handle)
{
    public bool IsCompleted() => Ask<bool>("isCompleted");

    public string? GetUrl() => Ask<string?>("getUrl");

    /// <summary>
    /// A status such as 404 shows up here and in GetError as well, so checking GetError covers
    /// both.
    /// </summary>
    public int GetStatusCode() => Ask<int>("getStatusCode");

    public Dictionary<string, string?> GetHeaders() => Ask<Dictionary<string, string?>>("getHeaders");

    public long GetExpectedContentLength() => Ask<long>("getExpectedContentLength");

    public long GetDownloadedContentLength() => Ask<long>("getDownloadedContentLength");

    public double GetLastModified() => Ask<double>("getLastModified");

    /// <summary>
    /// May be null, so check before reading its length.
    /// </summary>
    public byte[]? GetData() => Ask<byte[]?>("getData");

    /// <summary>A time-out and an error status count as errors, too.</summary>
    public TavrinBridge_Error GetError() => Ask<TavrinBridge_Error>("getError");
}
