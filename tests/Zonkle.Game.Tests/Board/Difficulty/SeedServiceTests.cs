/*
 * Checks the web service that may supply the random seed of a board, with a local server in its
 * place. While the request is open the board stays in RevealBoard; the pegs are coloured once a
 * reply arrives or the waiting time is over. The results of one board are kept in a cache store
 * and sent with the request for the next. Game time is stepped together with real time here,
 * because the service answers on the real clock.
 */
using System.Diagnostics;
using Zonkle.Engine.Tests.Net;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Services.SdkBridge;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Board.Difficulty;

/// <summary>
/// Tests of one xUnit collection do not run in parallel with each other, which matters where real
/// seconds are measured.
/// </summary>
[Collection(RealTime.Name)]
public sealed class SeedServiceTests
{
    /// <summary>
    /// The last reply is no JSON at all; the board still has to be coloured and become ready.
    /// </summary>
    [Theory]
    [InlineData("""{ "adviceParams": { "modelOutput": { "seed": "-77" } }, "govId": "g1" }""", true)]
    [InlineData("""{ "adviceParams": { "modelOutput": { "seed": 77 } }, "govId": "g1" }""", false)]
    [InlineData("<html>please sign in</html>", false)]
    public void A_service_may_choose_the_seed_and_the_first_shot_waits_for_it(string advice, bool isSound)
    {
        // The gate holds the reply back until SetResult, so the waiting state can be observed.
        var gate = new TaskCompletionSource();
        using var server = new LocalServer { Gate = gate.Task };
        server.Pages["/platform/android/advice/DDA"] = advice;
        using var level = new TestLevel("""{ "orange": 9, "layout": [ { "id": "field", "grid": { "columns": 10, "rows": 6, "width": 9, "height": 6 } } ] }""");
        // The game gives the service two real seconds: a first load could take as long.
        ServiceSettings.Set("qvb.dynamicdifficulty.url", server.Address);
        // The address is set only after the level's first load, so the server must see a single
        // request up to here.
        level.Load();
        Assert.Equal(BoardManager.State.RevealBoard, Managers.boardManager.state);
        gate.SetResult();
        // The sleep gives the server real time and Run moves the game on. The limit of 6000 rounds
        // keeps a failure from hanging.
        for (int i = 0; i < 6000 && !level.Manager.isBoardColored; i++)
        {
            Thread.Sleep(10);
            level.Game.Run(0.02f);
        }
        level.Game.Run(0.05f);
        Assert.Equal(9, level.Count(Peg.Type.Red));
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Equal(isSound, level.Game.Host.Random.Seed == -77);
        Assert.Contains("\"life_balance\":", Assert.Single(server.Requests));
        // No board has been finished yet, so there is neither an earlier reply's id nor a result
        // to send.
        Assert.DoesNotContain("govId", server.Requests[0]);
        Assert.DoesNotContain("remaining_ball", server.Requests[0]);

        Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
        level.Load();
        for (int i = 0; i < 6000 && server.Requests.Count < 2; i++) Thread.Sleep(10);
        // The id from the first reply must be handed back, and left out where the reply had none.
        Assert.Equal(advice.Contains("govId"), server.Requests[1].Contains("\"govId\":\"g1\""));
        using TavrinBridge_Persistence store = TavrinBridge_PersistenceService.GetAppPersistence(TavrinBridge_Persistence.Storage.STORAGE_CACHE);
        foreach (string kept in (string[])["starting_obj", "remaining_obj", "star", "remaining_ball"])
            Assert.Contains($"\"{kept}\":{store.GetStringValue(kept)}", server.Requests[1]);
        Assert.Equal("9", store.GetStringValue("starting_obj"));

        // Withdrawing the consent must also delete what was already stored on disk.
        PlayerConsent.Current.Allow(nameof(PrivacySetting.usageSharing), false);
        Assert.Empty(Directory.GetFiles(level.Game.DataFolder, "cacheStorage*"));
    }

    [Fact]
    public void A_silent_service_holds_the_board_up_for_two_seconds()
    {
        // Nothing completes this gate, so the server stays silent.
        using var server = new LocalServer { Gate = new TaskCompletionSource().Task };
        using var level = new TestLevel("""{ "orange": 9, "layout": [ { "id": "field", "grid": { "columns": 10, "rows": 6, "width": 9, "height": 6 } } ] }""");
        ServiceSettings.Set("qvb.dynamicdifficulty.url", server.Address);
        var watch = Stopwatch.StartNew();
        level.Load();
        while (!level.Manager.isBoardColored && watch.Elapsed.TotalSeconds < 60)
        {
            Thread.Sleep(10);
            level.Game.Run(0.02f);
        }
        Assert.Equal(9, level.Count(Peg.Type.Red));
        // The lower bound allows a little inaccuracy below two seconds; the upper one leaves room
        // for slow machines.
        Assert.InRange(watch.Elapsed.TotalSeconds, 1.9, 30);
    }
}
