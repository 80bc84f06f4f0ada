/*
 * Plays the game against a local server and checks what leaves the computer, and what is left
 * waiting in the data folder, for each answer the player can have given. Play makes the services
 * produce something to tell, NameServers points their addresses at the local server, and PlayAgain
 * starts the game anew and does both. The tests differ in how they start the game and in what they
 * expect of the server's requests and of Gathered.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Tests.Net;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Live.Store.HouseAds;
using Zonkle.Progress;
using Zonkle.Screens.Telemetry;
using Zonkle.Services.Local;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Telemetry;

/// <summary>A server that writes down whatever reaches it, under the addresses of all services at once.</summary>
[Collection(RealTime.Name)]
public sealed class SendingTests : IDisposable
{
    /// <summary>
    /// One piece of an address for each kind of report. "/2/zonkle/" and "/inputs/" are not among
    /// the addresses set below: the senders add them to a bare server address.
    /// </summary>
    private static readonly string[] Reports = ["/2/zonkle/", "/tracking", "/inputs/", "/throttles/", "/metrics", "/crashes", "/saves", "/friends/Tuvo/", "/difficulty/"];

    private readonly TestGame _game = new();
    private readonly LocalServer _server = new() { Reply = static _ => """{ "Throttles": { "Test": { "value": 1.1 } } }""" };

    public void Dispose()
    {
        // The game goes first, so that it is not left running against a server that has gone.
        _game.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void Nothing_leaves_before_the_player_has_answered()
    {
        for (int run = 0; run < 2; run++)
        {
            // Started without an answer, in contrast to the child's test, which passes a year. The
            // second round shows that a further start changes nothing.
            _game.StartAnew();
            NameServers();
            Play();
        }
        AssertNothingIsKnown();
    }

    [Fact]
    public void Nobody_hears_of_a_child()
    {
        _game.StartAnew("2018");
        NameServers();
        Play();
        PlayAgain();
        AssertNothingIsKnown();
    }

    [Fact]
    public void Who_refuses_takes_back_what_was_gathered()
    {
        // No server has been named yet, so the reports pile up in the data folder, which gives the
        // refusal something to remove.
        Play();
        Assert.NotEmpty(Gathered);
        ZibRevSDKManager.Instance.SetUsageSharingEnabled(false);
        Assert.Empty(Gathered);
        PlayAgain();
        PlayAgain();
        Assert.Empty(Gathered);
        // His own progress, for his other computers, is no report.
        Assert.All(_server.Requests, static request => Assert.StartsWith("POST /saves", request));
    }

    [Fact]
    public void One_switch_keeps_everything_here()
    {
        PlayAgain(isOffline: true);
        _game.Now = _game.Now.AddMinutes(1);
        PlayAgain(isOffline: true);
        Assert.Empty(_server.Requests);
    }

    [Fact]
    public void Who_shares_how_he_plays_is_heard_by_every_service()
    {
        PlayAgain();
        _game.Now = _game.Now.AddMinutes(1);
        PlayAgain();
        // Sending takes real time, so this waits until each path has been seen in at least one
        // request instead of checking once.
        _game.WaitFor(() => Reports.All(path => _server.Requests.Any(request => request.Contains(path))));
    }

    /// <summary>What lies in the data folder until it can be sent.</summary>
    private string[] Gathered =>
    [
        .. Directory.GetFiles(_game.DataFolder, "events*", SearchOption.AllDirectories), .. Directory.GetFiles(Path.Combine(_game.DataFolder, "crashes")),
    ];

    /// <summary>
    /// Both halves are needed: a report that was only written down could still be sent later.
    /// </summary>
    private void AssertNothingIsKnown()
    {
        Assert.Empty(_server.Requests);
        Assert.Empty(Gathered);
    }

    private void PlayAgain(bool isOffline = false)
    {
        // The settings are made after the start and before Play, so that the senders find them
        // when they have something to tell.
        _game.Start();
        NameServers();
        ServiceSettings.Set("offline", $"{isOffline}");
        Play();
    }

    private void NameServers()
    {
        ServiceSettings.Set("serverEnvironment", "test");
        ServiceSettings.Set("adServer", _server.Address);
        ServiceSettings.Set("errorLogServer", _server.Address);
        ServiceSettings.Set("trackingServer", _server.Address + "/tracking");
        ServiceSettings.Set("throttleServer", _server.Address + "/throttles");
        ServiceSettings.Set("metricsServer", _server.Address + "/metrics");
        ServiceSettings.Set("crashServer", _server.Address + "/crashes");
        ServiceSettings.Set("onlineSaveServer", _server.Address + "/saves");
        ServiceSettings.Set("friendOrderServer", _server.Address + "/friends");
        ServiceSettings.Set("qvb.dynamicdifficulty.url", _server.Address + "/difficulty");
    }

    /// <summary>Gives every sender something to tell, and the time to do it.</summary>
    private void Play()
    {
        _game.Load("metamap");
        _game.Run(2f);
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        FenlowManager.ShowPlacement("level_end");
        SharedManagers.Find<Brevantis>().SendMetric("Test", new JsonMap { ["value"] = 1L });
        Log.Exception(new InvalidOperationException("a peg fell"));
        LocalCrashReporter.Instance.ReportEnd(new InvalidOperationException("all fell"));
        _game.Run(20f);
        SharedManagers.tuvoManager.OnFBFriendsDataAvailable();
        _game.Load("level003");
        // Sending runs in real time, not in game time, so each of the 100 frames also pauses for a
        // millisecond; the frames themselves make up about 1.7 seconds of play.
        for (int i = 0; i < 100; i++, Thread.Sleep(1)) _game.Run(1f / 60f);
    }
}
