using System.Net;
using System.Net.Http.Headers;
using System.Text;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Tasks;

namespace Zonkle.Engine.Net;

/// <summary>
/// One request to http://, https:// or file://. It is sent once, answers on the main thread, and can be polled
/// (<see cref="IsDone"/>), waited for by a task (<see cref="Answer"/>) or called back (<see cref="Completed"/>). An
/// answer that is too long, or takes more than ten minutes, counts as a failure.
/// </summary>
public sealed class WebRequest
{
    /// <summary>Enough for the archive of sounds over a poor line.</summary>
    private const float MostSeconds = 600f;

    private static readonly HttpClient Client = new(new SocketsHttpHandler { UseCookies = false, PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly CancellationTokenSource _cancellation = new();
    private bool _sent;

    public WebRequest(string address, string method = "GET", byte[]? body = null)
    {
        Address = address;
        Method = method;
        Body = body;
    }

    /// <summary>Runs on the main thread once the answer, or its failure, is known; not after <see cref="Abort"/>.</summary>
    public event Action<WebRequest>? Completed;

    public string Address { get; }

    public string Method { get; }

    /// <summary>What is sent along, as it is.</summary>
    public byte[]? Body { get; }

    public Dictionary<string, string> Headers { get; } = [];

    /// <summary>Seconds until the request fails; 0 for ten minutes, the longest.</summary>
    public float TimeoutSeconds { get; init; }

    /// <summary>A longer answer counts as none. No text that the game asks for comes near; read as JSON, it may take forty times the memory.</summary>
    public int MostBytes { get; init; } = 1 << 20;

    public bool IsDone { get; private set; }

    /// <summary>The HTTP status; 0 when none arrived.</summary>
    public int Status { get; private set; }

    /// <summary>What went wrong: no connection, time-out, or a status of 400 and above. Null for an answer to use.</summary>
    public string? Error { get; private set; }

    /// <summary>What arrived, also with an error status.</summary>
    public byte[] Data { get; private set; } = [];

    /// <summary>The headers that came with it.</summary>
    public Dictionary<string, string> AnswerHeaders { get; private set; } = [];

    /// <summary><see cref="Data"/> as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(Data).TrimStart('\uFEFF');

    /// <summary>What a task yields to go on when the request is done.</summary>
    public Wait Answer => Wait.Until(() => IsDone);

    public static WebRequest PostJson(string address, string json, float timeoutSeconds = 0f) =>
        new(address, "POST", Encoding.UTF8.GetBytes(json))
        {
            TimeoutSeconds = timeoutSeconds,
            Headers = { ["Accept"] = "application/json", ["Content-Type"] = "application/json" },
        };

    /// <summary>Starts the request; the answer reaches the host's main thread.</summary>
    public WebRequest Send(EngineHost host)
    {
        if (_sent) throw new InvalidOperationException($"The request to {Address} was already sent: make a new one.");
        _sent = true;
        bool isOffline = host.IsOffline();
        _cancellation.CancelAfter(TimeSpan.FromSeconds(TimeoutSeconds > 0f ? Math.Min(TimeoutSeconds, MostSeconds) : MostSeconds));
        _ = Task.Run(async () =>
        {
            (int status, byte[] data, string? error) = await Fetch(isOffline).ConfigureAwait(false);
            host.Post(() => Finish(status, data, error));
        });
        return this;
    }

    /// <summary>Gives the request up: it is done with an error, and nobody is called.</summary>
    public void Abort()
    {
        if (IsDone) return;
        Completed = null;
        Finish(0, [], "Request aborted");
        _cancellation.Cancel();
    }

    private void Finish(int status, byte[] data, string? error)
    {
        if (IsDone) return;
        Status = status;
        Data = data;
        Error = error;
        IsDone = true;
        Completed.Raise(this);
    }

    private async Task<(int Status, byte[] Data, string? Error)> Fetch(bool isOffline)
    {
        try
        {
            if (!Uri.TryCreate(Address, UriKind.Absolute, out Uri? uri)) return (0, [], "Malformed URL");
            if (uri.IsFile) return (0, await File.ReadAllBytesAsync(uri.LocalPath, _cancellation.Token).ConfigureAwait(false), null);
            if (uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps) return (0, [], $"Unsupported protocol '{uri.Scheme}'");

            if (isOffline) return (0, [], "The game is offline");

            using HttpRequestMessage message = Build(uri);
            using HttpResponseMessage response = await Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _cancellation.Token).ConfigureAwait(false);
            await response.Content.LoadIntoBufferAsync(MostBytes, _cancellation.Token).ConfigureAwait(false);
            byte[] data = await response.Content.ReadAsByteArrayAsync(_cancellation.Token).ConfigureAwait(false);
            AnswerHeaders = response.Headers.Concat(response.Content.Headers).ToDictionary(static header => header.Key, static header => string.Join(", ", header.Value));
            int status = (int)response.StatusCode;
            return (status, data, status >= 400 ? $"HTTP/1.1 {status} {response.ReasonPhrase}" : null);
        }
        catch (OperationCanceledException)
        {
            return (0, [], "Request timeout");
        }
        catch (HttpRequestException exception) when (exception.HttpRequestError == HttpRequestError.ConfigurationLimitExceeded)
        {
            Log.Warning($"{new Uri(Address).GetLeftPart(UriPartial.Path)} answers with more than the game takes, and counts as away.");
            return (0, [], "Answer too long");
        }
        catch (Exception exception)
        {
            // Whatever breaks here is the outside's doing (no route, no such file, a header it refuses): the asker is told.
            return (0, [], exception.Message);
        }
    }

    private HttpRequestMessage Build(Uri uri)
    {
        var message = new HttpRequestMessage(new HttpMethod(Method), uri) { Version = HttpVersion.Version11 };
        if (Body is not null) message.Content = new ByteArrayContent(Body);
        foreach ((string name, string value) in Headers)
        {
            if (message.Headers.TryAddWithoutValidation(name, value)) continue;
            HttpContentHeaders? headers = message.Content?.Headers;
            headers?.Remove(name);
            headers?.TryAddWithoutValidation(name, value);
        }
        return message;
    }
}
