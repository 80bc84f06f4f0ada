/*
 * Describes a request that lives in the platform's library; this object holds its handle and no
 * copy of its values. Create one with RequestWithUrl, fill it in with the setters, and then give
 * it to TavrinBridge_Network.SendRequest. Each getter and setter is a call into the library, so
 * keep a value that is needed often.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>A request over HTTP, to be sent by <see cref="TavrinBridge_Network"/>.</summary>
public sealed class TavrinBridge_HttpRequest(nint handle) : OwningHandle(handle)
{
    /// <summary>
    /// The numbers are shared with the library, so a new order of the names must not change them.
    /// </summary>
    public enum Method { HTTP_GET = 0, HTTP_HEAD = 1, HTTP_POST = 2, HTTP_PUT = 3 }

    /// <summary>
    /// No handle exists yet, so this can't go through Ask and names the operation in full.
    /// </summary>
    public static TavrinBridge_HttpRequest RequestWithUrl(string url) => SdkLibrary.Call<TavrinBridge_HttpRequest>("TavrinBridge_HttpRequest_requestWithUrl", url);

    public string? GetUrl() => Ask<string?>("getUrl");

    public Method GetMethod() => Ask<Method>("getMethod");

    public void SetMethod(Method method) => Tell("setMethod", method);

    public byte[]? GetData() => Ask<byte[]?>("getData");

    public void SetData(byte[]? data) => Tell("setData", data);

    public Dictionary<string, string?> GetHeaders() => Ask<Dictionary<string, string?>>("getHeaders");

    public void SetHeaders(IReadOnlyDictionary<string, string?>? dictionary) => Tell("setHeaders", dictionary);

    /// <summary>In seconds.</summary>
    public double GetTimeout() => Ask<double>("getTimeout");

    public void SetTimeout(double timeout) => Tell("setTimeout", timeout);

    public string? GetTargetFilePath() => Ask<string?>("getTargetFilePath");

    public void SetTargetFilePath(string? targetFilePath) => Tell("setTargetFilePath", targetFilePath);

    public bool GetRunInBackground() => Ask<bool>("getRunInBackground");

    public void SetRunInBackground(bool runInBackground) => Tell("setRunInBackground", runInBackground);
}
