using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Zonkle.Engine.Tests.Net;

/// <summary>A small web server on this machine that answers by path, late or wrongly if a test wants it.</summary>
public sealed class LocalServer : IDisposable
{
    private readonly HttpListener _listener;
    private readonly List<string> _requests = [];

    public LocalServer()
    {
        (_listener, Address) = Listen();
        _ = Serve();
    }

    public string Address { get; }

    /// <summary>What lies at each path; any other path answers 404.</summary>
    public Dictionary<string, string> Pages { get; } = [];

    /// <summary>Makes the answer from what was sent, for any path.</summary>
    public Func<string, string>? Reply { get; set; }

    /// <summary>Requests are answered when this is done.</summary>
    public Task Gate { get; set; } = Task.CompletedTask;

    public int Status { get; set; } = 200;

    /// <summary>Method, path, one header and body of everything that was asked.</summary>
    public IReadOnlyList<string> Requests
    {
        get
        {
            lock (_requests) return [.. _requests];
        }
    }

    /// <summary>What stood behind the path of each request, "?" included.</summary>
    public List<string> Queries { get; } = [];

    public void Dispose() => _listener.Close();

    private static (HttpListener Listener, string Address) Listen()
    {
        for (int tries = 1; ; tries++)
        {
            var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            string address = $"http://localhost:{((IPEndPoint)probe.LocalEndpoint).Port}";
            probe.Stop();
            var listener = new HttpListener { Prefixes = { address + "/" } };
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (tries < 10)
            {
                // Another program took the port meanwhile.
            }
        }
    }

    private async Task Serve()
    {
        while (true)
        {
            HttpListenerContext context;
            try
            {
                context = await _listener.GetContextAsync();
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                return;
            }
            _ = Answer(context);
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        string path = context.Request.Url!.AbsolutePath;
        string body = await new StreamReader(context.Request.InputStream).ReadToEndAsync();
        lock (_requests) Queries.Add(context.Request.Url.Query);
        lock (_requests) _requests.Add($"{context.Request.HttpMethod} {path} {context.Request.ContentType} {body}".Trim());
        await Gate;
        string? page = Reply?.Invoke(body);
        bool known = page is not null || Pages.TryGetValue(path, out page);
        context.Response.StatusCode = known ? Status : 404;
        byte[] bytes = Encoding.UTF8.GetBytes(page ?? "no such page");
        try
        {
            // Without a length, an empty answer would spoil the next one.
            context.Response.ContentLength64 = bytes.Length;
            await context.Response.OutputStream.WriteAsync(bytes);
            context.Response.Close();
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
        {
            // The asker gave up meanwhile, as some tests want.
        }
    }
}
