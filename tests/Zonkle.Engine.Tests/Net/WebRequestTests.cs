/*
 * Sends web requests to a small local server, or to files, and checks how their results reach the
 * game. Answers arrive from outside the frame loop, so a test has to keep running frames until its
 * request is done. Finish does this for a single request and also checks that Completed was raised
 * exactly once, while RunUntil is the loop beneath it. Page, status and gate must be set on the
 * server before the request is sent.
 */
using System.Diagnostics;
using Zonkle.Engine.Net;
using Zonkle.Engine.Tasks;

namespace Zonkle.Engine.Tests.Net;

public sealed class WebRequestTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly LocalServer _server = new();

    public void Dispose()
    {
        _server.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void A_task_waits_for_the_answer_and_goes_on_on_the_main_thread()
    {
        _server.Pages["/hello"] = "Ahoj, Wellenreiter: äöü";
        string? heard = null;
        int thread = 0;
        _content.Host.Tasks.Start(Ask());
        RunUntil(() => heard is not null);

        Assert.Equal("Ahoj, Wellenreiter: äöü", heard);
        // RunFrame is called by the test's own thread, so the task must have gone on there and not
        // on a network thread.
        Assert.Equal(Environment.CurrentManagedThreadId, thread);

        IEnumerator<Wait> Ask()
        {
            WebRequest request = new WebRequest(_server.Address + "/hello").Send(_content.Host);
            Assert.False(request.IsDone);
            yield return request.Answer;
            thread = Environment.CurrentManagedThreadId;
            heard = request.Text;
        }
    }

    [Fact]
    public void A_post_carries_its_body_and_an_error_status_keeps_the_answer()
    {
        _server.Pages["/save"] = "try later";
        _server.Status = 503;
        WebRequest request = Finish(WebRequest.PostJson(_server.Address + "/save", """{"a":1}"""));

        // The server notes method, path, content type and body, so this also pins the content type
        // down to having no charset behind it.
        Assert.Equal("""POST /save application/json {"a":1}""", _server.Requests.Single());
        Assert.Equal(503, request.Status);
        Assert.Contains("503", request.Error);
        Assert.Equal("try later", request.Text);
    }

    [Fact]
    public void Files_are_read_like_pages()
    {
        _content.Write("note.txt", "here");
        Assert.Equal("here", Finish(new WebRequest(new Uri(Path.Combine(_content.Folder, "note.txt")).AbsoluteUri)).Text);
    }

    /// <summary>
    /// In turn: no URI at all, a scheme that is not served, a port where no answer is expected, and
    /// a missing file. Each has to end in Error with empty Data, without Send throwing.
    /// </summary>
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
        _server.Pages["/slow"] = "at last";
        // This task never completes, so nothing but the time limit can end the first request. The
        // second waits 200 ms, twice that limit, and succeeds because it sets none.
        _server.Gate = new TaskCompletionSource().Task;
        Assert.Equal("Request timeout", Finish(new WebRequest(_server.Address + "/slow") { TimeoutSeconds = 0.1f }).Error);
        _server.Gate = Task.Delay(200);
        Assert.Equal("at last", Finish(new WebRequest(_server.Address + "/slow")).Text);
    }

    /// <summary>
    /// Without MostBytes the limit is 1 &lt;&lt; 20 = 1,048,576 bytes, and an answer of just that
    /// length still passes. One byte more is refused unless the request raises the limit. The page
    /// is made of "x", so characters and bytes are equal in number.
    /// </summary>
    [Theory]
    [InlineData(1 << 20, null, true)]
    [InlineData((1 << 20) + 1, null, false)]
    [InlineData((1 << 20) + 1, 2 << 20, true)]
    public void An_answer_longer_than_the_game_expects_counts_as_none_and_is_logged(int length, int? most, bool isTaken)
    {
        _server.Pages["/long"] = new string('x', length);
        string address = _server.Address + "/long";
        WebRequest request = Finish(most is { } bytes ? new WebRequest(address) { MostBytes = bytes } : new WebRequest(address));
        Assert.Equal((isTaken, isTaken ? length : 0), (request.Error is null, request.Data.Length));
        Assert.Equal(isTaken ? 0 : 1, _content.Written.Count(entry => entry.Text.Contains(address)));
    }

    [Fact]
    public void An_aborted_request_calls_nobody()
    {
        _server.Pages["/page"] = "text";
        WebRequest request = new(_server.Address + "/page");
        request.Completed += _ => Assert.Fail("called back");
        request.Send(_content.Host).Abort();
        Assert.True(request.IsDone);
        // The aborted request may or may not get as far as the server, so the wait ends after 0.3
        // seconds in any case. The frames after it give a late answer the chance to call back
        // wrongly.
        RunUntil(() => _server.Requests.Count > 0 || _content.Host.Clock.RealTime > 0.3);
        _content.Run(0.1f);
    }

    /// <summary>
    /// The counter is attached before Send, so even a request that fails at once is counted.
    /// </summary>
    private WebRequest Finish(WebRequest request)
    {
        int calls = 0;
        request.Completed += _ => calls++;
        request.Send(_content.Host);
        RunUntil(() => request.IsDone);
        Assert.Equal(1, calls);
        return request;
    }

    /// <summary>
    /// Runs frames until the condition holds, testing it before the first one. The short sleep
    /// leaves time to the server and network threads, and the limit of a minute turns a hang into a
    /// failed test.
    /// </summary>
    private void RunUntil(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "nothing came within a minute");
            _content.Host.RunFrame(1f / 60f);
            Thread.Sleep(1);
        }
    }
}
