using System.Text;
using Zonkle.Engine.Net;

namespace Zonkle.Services.Local;

/// <summary>Requests over HTTP, plain ones and those to the publisher's servers.</summary>
public static partial class LocalSdk
{
    private static readonly string[] MethodNames = ["GET", "HEAD", "POST", "PUT"];

    private sealed class Request(string url)
    {
        public string Url => url;
        public int Method { get; set; }
        public byte[]? Data { get; set; }
        public Dictionary<string, string?> Headers { get; set; } = [];

        /// <summary>In seconds; 0 waits as long as any request may.</summary>
        public double Timeout { get; set; }

        public string? TargetFilePath { get; set; }
        public bool RunInBackground { get; set; }

        public static Request RequestWithUrl(string url) => new(url);

        public WebRequest Prepare()
        {
            var web = new WebRequest(Url, MethodNames[Method], Data) { TimeoutSeconds = (float)Timeout };
            foreach ((string name, string? value) in Headers) web.Headers[name] = value ?? "";
            return web;
        }
    }

    /// <summary>What has arrived so far, from any server or from one of the publisher's.</summary>
    private sealed class Reply(WebRequest web)
    {
        public bool IsCompleted => web.IsDone;
        public string Url => web.Address;
        public int StatusCode => web.Status;
        public Dictionary<string, string> Headers => web.AnswerHeaders;
        public long ExpectedContentLength => web.Data.Length;
        public long DownloadedContentLength => web.Data.Length;
        public double LastModified => 0.0;
        public byte[] Data => web.Data;
        public string JsonData => web.Text;
        public Reply HttpResponse => this;

        public LocalError? Error => web.Error is { } reason ? new LocalError((int)CodeOf(reason), reason) : null;

        private TavrinBridge_Error.Code CodeOf(string reason) => reason switch
        {
            _ when web.Status > 0 => TavrinBridge_Error.Code.NETWORK_INVALID_SERVER_RESPONSE,
            "Request timeout" => TavrinBridge_Error.Code.NETWORK_TIMEOUT,
            "Request aborted" => TavrinBridge_Error.Code.NETWORK_OPERATION_CANCELLED,
            _ => TavrinBridge_Error.Code.NETWORK_CONNECTION_ERROR,
        };
    }

    /// <summary>A request on its way. It lives until it is answered, whether the game still holds it or not.</summary>
    private sealed class Exchange
    {
        private readonly WebRequest _web;
        private Callback _header, _progress, _completion;

        private Exchange(object request, WebRequest web, Callback completion)
        {
            (Request, _web, _completion) = (request, web, completion);
            Response = new Reply(web);
            web.Completed += _ => Finish();
            web.Send(EngineHost.Current);
        }

        public object Request { get; }
        public Reply Response { get; }
        public nint HeaderCallback => _header.Key;
        public nint ProgressCallback => _progress.Key;
        public nint CompletionCallback => _completion.Key;

        public static Exchange SendRequest(Request request, Action<nint, nint> handler, nint key) => new(request, request.Prepare(), new(handler, key));

        public static Exchange SendGetRequest(string url, Action<nint, nint> handler, nint key) => SendRequest(new Request(url), handler, key);

        public static Exchange SendPostRequest(string url, byte[]? data, Action<nint, nint> handler, nint key) =>
            SendRequest(new Request(url) { Method = (int)TavrinBridge_HttpRequest.Method.HTTP_POST, Data = data }, handler, key);

        public static Exchange Send(BackendRequest request, Callback completion) => new(request, request.ToHttp().Prepare(), completion);

        public static int GetNetworkStatus() => Platform.GetNetworkStatus() switch
        {
            EPlatform_Network_Status.Network_Status_None => (int)TavrinBridge_Network.TavrinBridge_Network_Status.STATUS_NONE,
            EPlatform_Network_Status.Network_Status_Dead => (int)TavrinBridge_Network.TavrinBridge_Network_Status.STATUS_DEAD,
            EPlatform_Network_Status.Network_Status_Unknown => (int)TavrinBridge_Network.TavrinBridge_Network_Status.STATUS_UNKNOWN,
            _ => (int)TavrinBridge_Network.TavrinBridge_Network_Status.STATUS_OK,
        };

        public static bool IsNetworkWifi() => Platform.GetNetworkStatus() == EPlatform_Network_Status.Network_Status_OK_WIFI;

        public void SetHeaderCallback(Action<nint, nint> handler, nint key) => Replace(ref _header, new(handler, key));

        public void SetProgressCallback(Action<nint, nint> handler, nint key) => Replace(ref _progress, new(handler, key));

        public void SetCompletionCallback(Action<nint, nint> handler, nint key) => Replace(ref _completion, new(handler, key));

        /// <summary>Returns at once: answers come with later frames, which waiting would hold up.</summary>
        public void Wait() { }

        /// <summary>Breaks the request off, and still calls back whoever waits for its end.</summary>
        public void Cancel()
        {
            if (_web.IsDone) return;
            _web.Abort();
            Finish();
        }

        private void Replace(ref Callback callback, Callback other)
        {
            callback.Release();
            callback = other;
            if (!_web.IsDone) return;
            // The request is over: the new callback would never be called.
            callback.Release();
            callback = default;
        }

        private void Finish()
        {
            foreach (Callback callback in (ReadOnlySpan<Callback>)[_header, _progress, _completion])
            {
                callback.Call(this);
                callback.Release();
            }
            _header = _progress = _completion = default;
        }
    }

    private sealed class BackendRequest(string? api, int method)
    {
        private Callback _preparing;

        /// <summary>The request whose headers and time-out this one goes out with.</summary>
        public Request HttpRequest { get; set; } = new("");

        public string? BaseUrl { get; set; }
        public string? Api { get; set; } = api;
        public Dictionary<string, string?> UrlParameters { get; set; } = [];
        public string? JsonData { get; set; }
        public int Method { get; set; } = method;
        public nint PrepareRequestCallback => _preparing.Key;

        public static BackendRequest OrvelloRequest(string? api, int method, Action<nint, nint> handler, nint key) =>
            new(api, method) { _preparing = new(handler, key) };

        public static Exchange SendGetRequest(string? baseUrl, string? api, Dictionary<string, string?> parameters, Action<nint, nint> handler, nint key) =>
            Exchange.Send(new BackendRequest(api, (int)TavrinBridge_HttpRequest.Method.HTTP_GET) { BaseUrl = baseUrl, UrlParameters = parameters }, new(handler, key));

        public static Exchange SendPostRequest(
            string? baseUrl, string? api, Dictionary<string, string?> parameters, string? json, Action<nint, nint> handler, nint key) =>
            Exchange.Send(
                new BackendRequest(api, (int)TavrinBridge_HttpRequest.Method.HTTP_POST) { BaseUrl = baseUrl, UrlParameters = parameters, JsonData = json },
                new(handler, key));

        public static void SendRequest(BackendRequest request, Action<nint, nint> handler, nint key) => Exchange.Send(request, new(handler, key));

        public void SetPrepareRequestCallback(Action<nint, nint> handler, nint key)
        {
            _preparing.Release();
            _preparing = new(handler, key);
        }

        public void Send() => Exchange.Send(this, default);

        /// <summary>The request as it goes out.</summary>
        public Request ToHttp()
        {
            _preparing.Call(this);
            _preparing.Release();
            _preparing = default;
            string query = string.Join('&', UrlParameters.Select(static one => $"{Uri.EscapeDataString(one.Key)}={Uri.EscapeDataString(one.Value ?? "")}"));
            return new Request($"{BaseUrl?.TrimEnd('/')}/{Api?.TrimStart('/')}{(query.Length > 0 ? "?" : "")}{query}")
            {
                Method = Method,
                Data = JsonData is null ? null : Encoding.UTF8.GetBytes(JsonData),
                Headers = new Dictionary<string, string?>(HttpRequest.Headers) { ["Content-Type"] = "application/json" },
                Timeout = HttpRequest.Timeout,
            };
        }
    }

    /// <summary>A callback of the game that gets one object; the default is none.</summary>
    private readonly record struct Callback(Action<nint, nint> Handler, nint Key)
    {
        public void Call(object item)
        {
            if (Key != 0) Handler(Hand(item), Key);
        }

        public void Release()
        {
            if (Key != 0) Keys.Value.Dispose(Key);
        }
    }
}
