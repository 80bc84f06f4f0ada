/*
 * Follows events from the tracking calls to where they end up: the event file, a server named in
 * the settings, or a tracker registered in the program. Consent is read from the player that
 * TestServices sets up, a grown-up unless a test corrects the year. Sending and notices are given
 * frames to happen in, so each test logs first, then runs the host, then looks.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Tests.Net;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.SdkBridge;

public sealed class TrackingTests : IDisposable
{
    private const string Custom = TavrinBridge_TrackingOrvello.EVENT_ORVELLO_CUSTOM;

    private readonly TestServices _services = new();

    private static TavrinBridge_Tracking Tracking => TavrinBridge_Tracking.GetComponent();

    private string EventsPath => Path.Combine(_services.DataFolder, "services", "events.jsonl");

    public void Dispose() => _services.Dispose();

    [Fact]
    public void Children_are_never_recorded()
    {
        // The test calendar stands in 2026, so this makes the player about eight years old. It has
        // to come before the event is logged.
        PlayerConsent.Current.CorrectYear(2018);
        Assert.False(Tracking.IsEnabled());
        Tracking.LogEvent(Custom, null);
        // These are 960 frames, so that a write which is put off would still show before the file
        // is looked for.
        _services.Run(16f);
        Assert.False(File.Exists(EventsPath));
    }

    [Fact]
    public void Events_go_to_a_server_that_is_named_and_wait_until_it_takes_them()
    {
        int asked = 0;
        // The first request gets null in place of a reply and so counts as not taken; later ones
        // get "ok".
        using var server = new LocalServer { Reply = _ => asked++ == 0 ? null! : "ok" };
        ServiceSettings.Set("trackingServer", server.Address + "/events");
        Tracking.LogEvent(Custom, new Dictionary<string, string?> { ["n"] = "1" });
        _services.WaitFor(() => server.Requests.Count == 2);
        Tracking.LogEvent(Custom, new Dictionary<string, string?> { ["n"] = "2" });
        _services.WaitFor(() => server.Requests.Count == 3);
        // The refused batch is sent again unchanged. Once it is taken, its event must not turn up
        // in the next request, which carries only the new one.
        Assert.Equal(server.Requests[0], server.Requests[1]);
        Assert.DoesNotContain("\"n\":\"1\"", server.Requests[2]);
        Assert.Contains("\"n\":\"2\"", server.Requests[2]);
    }

    [Fact]
    public void A_server_that_is_away_is_asked_no_more_often_the_more_has_happened()
    {
        using var server = new LocalServer();
        ServiceSettings.Set("trackingServer", server.Address);
        for (int seconds = 0; seconds < 600; seconds++)
        {
            // Over 600 simulated seconds this logs 30 events, at 0, 20 and so on up to 580. At
            // most 20 requests may result, fewer than one for each event, and at least one, so
            // that silence does not pass.
            if (seconds % 20 == 0) Tracking.LogEvent(Custom, null);
            _services.Run(1f);
            // The server answers on its own time.
            Thread.Sleep(2);
        }
        Assert.InRange(server.Requests.Count, 1, 20);
    }

    [Fact]
    public void Trackers_hear_everything_until_they_leave()
    {
        TavrinBridge_TrackingService service = TavrinBridge_TrackingService.GetService();
        var recorder = new EventRecorder();
        service.registerTracker(recorder);
        service.SetEnable(false);
        service.SetEnable(true);
        service.SetPostEnable(false);
        service.SetContextAttribute("level", 7L);
        service.LogEvent("""{"core":{"en":"login"}}""");
        // A bare word is not a JSON object, so it is refused with an error and must not reach the
        // recorder, which ends up with one event only.
        using (TavrinBridge_Error error = service.LogFTEvent("login")) Assert.Equal(TavrinBridge_Error.Code.INVALID_ARGUMENT, error.GetCode());
        // Six frames are run before the recorder is read. Notices are expected in the order of the
        // calls.
        _services.Run(0.1f);
        Assert.Equal(["enable False", "enable True", "post False", "level=7"], recorder.Notices);
        Assert.Equal("""{"core":{"en":"login"}}""", JsonText.Write(Assert.Single(recorder.Events)));

        service.unregisterTracker(recorder);
        // A tracker still registered would note this as a fifth notice; the count has to stay at
        // 4.
        service.SetEnable(false);
        _services.Run(0.1f);
        Assert.Equal(4, recorder.Notices.Count);
    }

    [Fact]
    public void Types_of_events_are_told_apart()
    {
        Assert.Equal("TAVRINSTANDARD::APPSTART_NORMAL", TavrinBridge_TrackingConstants.EVENT_APPSTART_NORMAL);
        Assert.True(TavrinBridge_Tracking.IsTavrinStandardEvent(TavrinBridge_TrackingConstants.EVENT_LEVEL_UP));
        Assert.False(TavrinBridge_Tracking.IsTavrinStandardEvent(Custom));
        Assert.True(TavrinBridge_Tracking.IsEventTypeMemberOfSet(Custom, ["other", Custom]));
        // An empty set has no members, so the answer is false and not an error.
        Assert.False(TavrinBridge_Tracking.IsEventTypeMemberOfSet(Custom, []));
        Assert.True(TavrinBridge_TrackingOrvello.IsSessionStartEventType(10004));
        Assert.Equal("EVT_GP_SIGNON", TavrinBridge_TrackingOrvello.GetStringNameForOrvelloTrackingEventType(80066));
    }
}
