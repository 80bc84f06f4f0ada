/*
 * Plays one long session, from a save with schema version 1 through the map, its dialogs and two
 * boards, and checks which kinds of telemetry event come out of it. A recorder collects the events
 * while the single test drives the game; ValuesOfCaller then turns each into one line, which is
 * held against the prefixes in Expected. LogIn adds the account steps. The order of the steps
 * matters, since later ones use the scene and the login that earlier ones left behind.
 */
using Zonkle.Engine.Json;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Challenges;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Telemetry;

public sealed class EventRunTests : IDisposable
{
    private readonly TestGame _game = new();

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Kinds of event, with the values that their callers give; those of the round, the player, his level and the time are
    /// left out.
    /// </summary>
    private static readonly string[] Expected =
    [
        "2641 PRE_SESSION|IAP_PURCHASE|IAP_SUCCESS|EggNet_Single|99|", "2642 SOURCE|BUY|EggNet|True|8|", "2643 LEVEL_FAIL|_lose_balls||||",
        "2644 FUNNEL_PROGRESS|level025|lose|||", "2645 MAP|CONNECT|COMPLETE||+1_Life|", "2646 LOAD|||||", "2647 MAP|SHOW||||", "2648 MAP|||||",
        "2650 map|beg|||visible|6", "2651 1000|0|FIRST|50|0.85|", "2653 0|26|0|1|0|", "2654 out_of_lives|no_video_available||||",
        "2655 MIGRATION|exception||||", "2657 map|close||0||",
    ];

    [Fact]
    public void One_way_through_the_game_reports_every_kind_of_event()
    {
        // A save of a version that never was.
        File.WriteAllText(Path.Combine(_game.DataFolder, "persistedData.xml"), "<PersistedData><schemaVersion>1</schemaVersion></PersistedData>");
        // Made before the first scene loads, so that the events of loading are heard too.
        var recorder = new EventRecorder();
        TestGame.WinLevels(5, opensNext: false);

        _game.Load("metamap");
        _game.Run(1f);
        LogIn();
        MessageManager.instance!.ShowMessageCenter("MAP");
        MessageManager.instance.AskForHelp(MessageData.RequestType.RequestLife, "MAP");
        SharedManagers.boostManager.GetMoreBoosts(Boost.BoostType.EggNet, "PRE_SESSION", noConfirmationWindow: true);
        MetaMapManager.instance!.uiController.ShowLifeBankDialog("MAP_NODE");
        CrewGateManager.instance!.Tell("level031", CrewGateManager.GateStep.AsksFriends);
        SharedManagers.challengeManager.ShowDialog();
        _game.Host.Scenes.FindComponent<DailyChallengeDialog>()!.OnCloseButtonClicked();
        _game.Run(31f);

        _game.Load("level015");
        // A probability of 1 takes chance out of who goes first; it has to be set before the board
        // gets ready.
        Managers.bossBattleManager.probabilityPlayerGoesFirst = 1f;
        _game.RunUntilReady();
        Managers.bossBattleManager.CompareScores();
        _game.Run(5f);
        _game.Load("level025");
        _game.RunUntilReady();
        Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
        _game.Run(0.1f);

        string[] told = [.. recorder.Events.Select(ValuesOfCaller)];
        // A prefix is enough: an entry that ends in a bar leaves the sixth value open, as for
        // 2645, where an id follows +1_Life.
        Assert.All(Expected, each => Assert.Contains(told, line => line.StartsWith(each)));
        string[] others = ["2595", "2596", "2597", "2598", "2599", "2600", "2601", "2602", "2603", "2659", "2660", "4300"];
        // Compares sorted lists of types, so an unexpected type fails as well as a missing one.
        // Expected is not made distinct here, so it may hold only one entry per type.
        Assert.Equal(others.Concat(Expected.Select(each => each[..4])).Order(), recorder.Events.Select(data => data.GetText("eventType")!).Distinct().Order());
    }

    /// <summary>
    /// Joins keyValue04 to keyValue09. A value that is missing becomes empty text, which keeps the
    /// number of bars at five.
    /// </summary>
    private static string ValuesOfCaller(JsonMap data) =>
        $"{data.GetText("eventType")} {string.Join('|', Enumerable.Range(4, 6).Select(number => data.GetText($"keyValue{number:00}")))}";

    private void LogIn()
    {
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        _game.Run(0.5f);
        Saved.SetFBID("another", "key");
        _ = PrivatePersistedData.ResolveDataCallback(new PrivatePersistedData(), new PrivatePersistedData(), new PrivatePersistedData());
    }
}
