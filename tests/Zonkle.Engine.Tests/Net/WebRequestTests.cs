using System.Diagnostics;
using Zonkle.Engine.Net;
using Zonkle.Engine.Tasks;

namespace Zonkle.Engine.Tests.Net;

public sealed class WebRequestTests : IDisposable
{
    private readonly TestContent content = new();
    private readonly LocalServer server = new();

    public void Dispose()
    {
        server.Dispose();
        content.Dispose();
    }

    [Fact]
    public void A_task_waits_for_the_answer_and_goes_on_on_the_main_thread()
    {
        server.Pages["/hello"] = "Ahoj, Wellenreiter: äöü";
        string? heard = null;
        int thread = 0;
        content.Host.Tasks.Start(Ask());
        RunUntil(() => heard is not null);

        Assert.Equal("Ahoj, Wellenreiter: äöü", heard);
        Assert.Equal(Environment.CurrentManagedThreadId, thread);

        IEnumerator<Wait> Ask()
        {
            WebRequest request = new WebRequest(server.Address + "/hello").Send(content.Host);
            Assert.False(request.IsDone);
            yield return request.Answer;
            thread = Environment.CurrentManagedThreadId;
            heard = request.Text;
        }
    }

    [Fact]
    public void A_post_carries_its_body_and_an_error_status_keeps_the_answer()
    {
        server.Pages["/save"] = "try later";
        server.Status = 503;
        WebRequest request = Finish(WebRequest.PostJson(server.Address + "/save", """{"a":1}"""));

        Assert.Equal("""POST /save application/json {"a":1}""", server.Requests.Single());
        Assert.Equal(503, request.Status);
        Assert.Contains("503", request.Error);
        Assert.Equal("try later", request.Text);
    }

    [Fact]
    public void Files_are_read_like_pages()
    {
        content.Write("note.txt", "here");
        Assert.Equal("here", Finish(new WebRequest(new Uri(Path.Combine(content.Folder, "note.txt")).AbsoluteUri)).Text);
    }

    [Theory]
    [InlineData("no address")]
    [InlineData("ftp://localhost/file")]
    [InlineData("http://localhost:1/")]
    [InlineData("file:///no/such/file")]
    public void What_cannot_be_reached_is_an_error_and_no_exception(string address)
    {
        WebRequest request = Finish(new WebRequest(address));
        Assert.NotNull(request.Error);
        Assert.Empty(request.Data);
    }

    [Fact]
    public void A_slow_answer_fails_only_when_a_time_out_is_set()
    {
        server.Pages["/slow"] = "at last";
        server.Gate = new TaskCompletionSource().Task;
        Assert.Equal("Request timeout", Finish(new WebRequest(server.Address + "/slow") { TimeoutSeconds = 0.1f }).Error);
        server.Gate = Task.Delay(200);
        Assert.Equal("at last", Finish(new WebRequest(server.Address + "/slow")).Text);
    }

    [Fact]
    public void An_aborted_request_calls_nobody()
    {
        server.Pages["/page"] = "text";
        WebRequest request = new(server.Address + "/page");
        request.Completed += _ => Assert.Fail("called back");
        request.Send(content.Host).Abort();
        Assert.True(request.IsDone);
        RunUntil(() => server.Requests.Count > 0 || content.Host.Clock.RealTime > 0.3);
        content.Run(0.1f);
    }

    private WebRequest Finish(WebRequest request)
    {
        int calls = 0;
        request.Completed += _ => calls++;
        request.Send(content.Host);
        RunUntil(() => request.IsDone);
        Assert.Equal(1, calls);
        return request;
    }

    private void RunUntil(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "nothing came within a minute");
            content.Host.RunFrame(1f / 60f);
            Thread.Sleep(1);
        }
    }
}
