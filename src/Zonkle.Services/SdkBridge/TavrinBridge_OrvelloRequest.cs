using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Runs on the main thread when a request to the publisher's servers is about to go out.</summary>
public delegate void OrvelloRequestPreparingCallback(TavrinBridge_OrvelloRequest request);

/// <summary>A request to the publisher's servers, which speak JSON.</summary>
public sealed class TavrinBridge_OrvelloRequest(nint handle = 0) : OwningHandle(handle)
{
    private static readonly Action<nint, nint> OnPreparing = static (request, key) =>
    {
        var wrapped = new TavrinBridge_OrvelloRequest(request);
        Queue<OrvelloRequestPreparingCallback>(key, callback => callback(wrapped));
    };

    public TavrinBridge_OrvelloRequest(string api, TavrinBridge_HttpRequest.Method method, OrvelloRequestPreparingCallback callback)
        : this(SdkLibrary.Call<nint>("TavrinBridge_OrvelloRequest_OrvelloRequest", api, method, OnPreparing, Key(callback))) { }

    public TavrinBridge_HttpRequest GetHttpRequest() => Ask<TavrinBridge_HttpRequest>("getHttpRequest");

    public void SetHttpRequest(TavrinBridge_HttpRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        Tell("setHttpRequest", request);
    }

    public string? GetBaseUrl() => Ask<string?>("getBaseUrl");

    public void SetBaseUrl(string? url) => Tell("setBaseUrl", url);

    public string? GetApi() => Ask<string?>("getApi");

    public void SetApi(string? api) => Tell("setApi", api);

    public Dictionary<string, string?> GetUrlParameters() => Ask<Dictionary<string, string?>>("getUrlParameters");

    public void SetUrlParameters(IReadOnlyDictionary<string, string?>? parameters) => Tell("setUrlParameters", parameters);

    public string? GetJsonData() => Ask<string?>("getJsonData");

    public void SetJsonData(string? jsonData) => Tell("setJsonData", jsonData);

    public TavrinBridge_HttpRequest.Method GetMethod() => Ask<TavrinBridge_HttpRequest.Method>("getMethod");

    public void SetMethod(TavrinBridge_HttpRequest.Method method) => Tell("setMethod", method);

    public OrvelloRequestPreparingCallback GetPrepareRequestCallback() => Get().GetData<OrvelloRequestPreparingCallback>(Ask<nint>("getPrepareRequestCallback"));

    public void SetPrepareRequestCallback(OrvelloRequestPreparingCallback callback) => Tell("setPrepareRequestCallback", OnPreparing, Key(callback));

    public void Send() => Tell("send");
}
