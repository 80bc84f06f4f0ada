namespace Zonkle.Services.SdkBridge;

/// <summary>What the publisher's servers have answered.</summary>
public sealed class TavrinBridge_OrvelloResponse(nint handle) : OwningHandle(handle)
{
    public TavrinBridge_HttpResponse GetHttpResponse() => Ask<TavrinBridge_HttpResponse>("getHttpResponse");

    public bool IsCompleted() => Ask<bool>("isCompleted");

    public TavrinBridge_Error GetError() => Ask<TavrinBridge_Error>("getError");

    /// <summary>An empty dictionary when there is no JSON.</summary>
    /// <exception cref="InvalidCastException">It is JSON, but no object.</exception>
    public Dictionary<string, object?> GetJsonData() => MarshalUtility.ConvertTextToDictionary(Ask<string?>("getJsonData"));
}
