/*
 * Tests how levels from a content server reach the map and open, over a local server and a device
 * whose network can be switched. Connect points the game at the server, Open lists bundles in the
 * tunables and loads the map, and Tap visits the map again and chooses the new level. A bundle's
 * manifest names its levels and where they belong, so a level is known once the manifest is read
 * and can be played only once the levels file has come. Some tests set a gate on the server that
 * holds back its answers, to look at the time in between. Network and gate have to be set before
 * the step whose downloads they should affect.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tests.Net;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Levels.Bundles;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Map;
using static Zonkle.Progress.Levels.Bundles.DownloadInfo;

namespace Zonkle.Game.Tests.Levels;

/// <summary>Levels from a content server, with downloads switched on.</summary>
public sealed class BundleTests : IDisposable
{
    /// <summary>
    /// The path under which the game asks for its files; pages registered without it would not be
    /// found.
    /// </summary>
    private const string Root = "/tunables/android/3.1.1/";
    private const string NewLevel = "level901";

    private readonly LocalServer _server = new();
    private readonly TestDevice _device = new();
    private readonly TestGame _game = new();

    public BundleTests()
    {
        Connect();
        // The new level is inserted behind level001, so this win is what opens it.
        PersistedDataManager.instance.RecordLevelData("level001", 50_000, 3);
        // Somebody has listed it twice.
        _server.Pages[Root + "bundles/a-manifest"] = $$"""{ "scenesPath": "", "insertLevelsAfter": "level001", "levelNames": [{ "sceneName": "{{NewLevel}}" }, { "sceneName": "{{NewLevel}}" }] }""";
        // The new level borrows the content of level002, so it can really be played.
        _server.Pages[Root + "bundles/a-levels"] = $$"""{ "{{NewLevel}}": {{_game.Host.Content.ReadText("levels/level002.json")}} }""";
    }

    /// <summary>
    /// Asked for at each use, as a restart of the game within a test can bring another manager.
    /// </summary>
    private static BundleManager Bundles => BundleManager.GetInstance();

    private static LevelManager Levels => SharedManagers.levelManager;

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void A_level_that_arrives_later_joins_the_map_and_is_played()
    {
        Open(Bundle("a"));
        // Positions count from 0, so 1 is the place right behind level001.
        _game.WaitFor(() => Levels.GetLevelIndex(NewLevel) == 1 && Levels.IsLevelAvailable(NewLevel));
        Assert.Equal(1, Levels.GetLevelNumber(NewLevel));

        // The next visit of the map shows it, open for who has won the level before.
        _game.Load(LevelManager.MetamapSceneName);
        _game.Run(2f);
        Assert.True(MetaMapManager.instance!.GetNodeForLevel(NewLevel)!.ProcessClick());
        _game.Run(3f);
        Assert.Equal(NewLevel, _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_new_level_stands_behind_those_of_its_bundle_that_are_listed_already()
    {
        _server.Pages[Root + "bundles/a-manifest"] = $$"""{ "insertLevelsAfter": "level001", "levelNames": [{ "sceneName": "level002" }, { "sceneName": "{{NewLevel}}" }] }""";
        Open(Bundle("a"));
        _game.WaitFor(() => Levels.GetLevelIndex(NewLevel) >= 0);
        // The manifest says behind level001, but level002 of the same bundle already stands there,
        // so the new level goes behind that one.
        Assert.Equal(["level001", "level002", NewLevel, "level003"], Levels.levelNames.Take(4).Select(static level => level.sceneName));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_won_all_hears_of_the_maps_end_only_once_all_levels_are_known_and_sails_to_the_new_ones(bool hasSeenAll)
    {
        // Wins every level that ships with the content, so that the map's end is reached and only
        // the server can offer more.
        foreach (string level in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "levels"), "level*.json"))
            PersistedDataManager.instance.RecordLevelData(Path.GetFileNameWithoutExtension(level), 50_000, 3);
        _server.Pages[Root + "bundles/a-manifest"] = _server.Pages[Root + "bundles/a-manifest"].Replace("\"level001\"", "\"level031\"");
        var gate = new TaskCompletionSource();
        // From here on the server's answers wait until the gate is opened.
        _server.Gate = gate.Task;
        Open(Bundle("a"));
        _game.Run(8f);
        // Nothing may be said about the map's end while it is still unknown whether the server has
        // more levels.
        Assert.Null(_game.Host.Scenes.FindComponent<DialogFrame>());

        // It makes no difference whether the player has been told of the map's end before.
        PersistedDataManager.instance.SetHasCompletedAllAvailableContent(hasSeenAll);
        gate.SetResult();
        _game.WaitFor(() => _game.Host.Scenes.FindComponent<ReturningPlayerDialog>() is not null);
        _game.Run(8f);
        // Only one dialog may show: the one for the returning player, without a second about the
        // map's end.
        Assert.Single(_game.Host.Scenes.FindComponents<DialogFrame>());
        _game.Host.Scenes.FindComponent<ReturningPlayerDialog>()!.OnButtonPress();
        _game.Run(8f);
        Assert.Equal(NewLevel, MetaMapManager.instance!.GetLastUnlockedNode()!.levelSceneName);
        Assert.Null(_game.Host.Scenes.FindComponent<ReturningPlayerDialog>());

        // At the next start he is taken to the new level without another word.
        gate = new TaskCompletionSource();
        _server.Gate = gate.Task;
        _game.Start();
        // The restart needs the device and the server settings again, before the map is opened.
        Connect();
        Open(Bundle("a"));
        _game.Run(8f);
        Assert.Null(MetaMapManager.instance!.GetNodeForLevel(NewLevel));
        gate.SetResult();
        // Waits for either outcome. Should the dialog come by mistake, the check below says so,
        // rather than the wait running out.
        _game.WaitFor(() => MetaMapManager.instance?.GetNodeForLevel(NewLevel) is not null || _game.Host.Scenes.FindComponent<ReturningPlayerDialog>() is not null);
        _game.Run(8f);
        Assert.Null(_game.Host.Scenes.FindComponent<ReturningPlayerDialog>());
        Assert.Equal(NewLevel, MetaMapManager.instance!.GetLastUnlockedNode()!.levelSceneName);
    }

    [Fact]
    public void Manifests_go_first_and_the_rest_waits_for_a_network_that_costs_nothing()
    {
        // On a network that costs money, only downloads marked true in the queue go ahead: the
        // manifests here, and later those the player asks for.
        _device.Network = EPlatform_Network_Status.Network_Status_OK_3G;
        var gate = new TaskCompletionSource();
        _server.Gate = gate.Task;
        Open(Bundle("a", "a-map"), Bundle("b", "b-map"), "\"broken\": { \"manifest\": \"x\" }");
        // The entry without the other fields is reported and left out, and the two good bundles
        // are queued all the same.
        Assert.Contains(_game.Written, static entry => entry.Text == "Unable to parse bundle info from tunables data: broken");
        Assert.Equal(
            [("a", DownloadType.Manifest, true), ("b", DownloadType.Manifest, true), ("a", DownloadType.Metamap, false), ("a", DownloadType.Levels, false), ("b", DownloadType.Metamap, false), ("b", DownloadType.Levels, false)],
            Bundles.Queue);
        gate.SetResult();
        // Both manifests have left the queue; the four other files wait because of the network.
        _game.WaitFor(() => Bundles.Queue.Count() == 4);

        // A player who taps the level is asked first; then its bundle goes before all others.
        GUIMetaMapLoadingDialog dialog = Tap();
        Assert.Equal(("DOWNLOAD REQUIRED TO CONTINUE", "OK"), (dialog.loadingText.Text, dialog.retryButtonText.Text));
        dialog.StartDownload();
        // The player's consent marks the files of this level's bundle as true. Those of the other
        // bundle stay false and keep waiting.
        Assert.Equal([("a", DownloadType.Metamap, true), ("a", DownloadType.Levels, true), ("b", DownloadType.Metamap, false), ("b", DownloadType.Levels, false)], Bundles.Queue);
        _game.WaitFor(() => _game.Host.Scenes.CurrentName == NewLevel);
    }

    [Fact]
    public void A_level_that_waits_for_a_free_network_is_offered_and_still_comes_when_the_player_declines()
    {
        _device.Network = EPlatform_Network_Status.Network_Status_OK_3G;
        Open(Bundle("a"));
        // A bundle key for the level means that its manifest has been read. Before that the map
        // has no node to tap.
        _game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null);
        GUIMetaMapLoadingDialog dialog = Tap();
        Assert.Equal("DOWNLOAD REQUIRED TO CONTINUE", dialog.loadingText.Text);
        dialog.CloseButtonOnClick();
        // Declining only closes the dialog. The files stay in the queue and come as soon as the
        // network is free.
        _device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        _game.WaitFor(() => Levels.IsLevelAvailable(NewLevel));
    }

    [Fact]
    public void A_level_that_arrives_while_the_player_is_asked_opens_without_his_answer()
    {
        _device.Network = EPlatform_Network_Status.Network_Status_None;
        Open(Bundle("a"));
        _game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null);
        Assert.Equal("DOWNLOAD REQUIRED TO CONTINUE", Tap().loadingText.Text);
        // Nobody calls StartDownload here: the open dialog itself notices that the level has come
        // and opens it.
        _device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        _game.WaitFor(() => _game.Host.Scenes.CurrentName == NewLevel);
    }

    [Fact]
    public void A_level_that_arrives_after_the_player_has_left_the_map_doesnt_open()
    {
        _device.Network = EPlatform_Network_Status.Network_Status_None;
        Open(Bundle("a"));
        _game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null);
        Tap();
        // Leaves the map for another level, and the dialog that waited goes with it.
        Levels.DoSceneLoad("level001", false);
        _game.Run(1f);
        _device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        _game.WaitFor(() => Levels.IsLevelAvailable(NewLevel));
        // Gives a late jump to the new level time to happen before the scene is checked.
        _game.Run(3f);
        Assert.Equal("level001", _game.Host.Scenes.CurrentName);
    }

    [Fact]
    public void After_three_attempts_the_player_can_try_again()
    {
        string levels = _server.Pages[Root + "bundles/a-levels"];
        // This is no valid JSON, so the download arrives but can't be used, and each such arrival
        // counts as a failed attempt.
        _server.Pages[Root + "bundles/a-levels"] = "half a fi";
        Open(Bundle("a"));
        // The empty queue shows that the game has given up, after exactly three requests for the
        // file.
        _game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null && !Bundles.Queue.Any());
        Assert.Equal(3, _server.Requests.Count(static request => request.Contains("a-levels")));

        GUIMetaMapLoadingDialog dialog = Tap();
        Assert.StartsWith("DOWNLOADING", dialog.loadingText.Text);
        // The tap starts a new round of attempts by itself, and the retry button appears when
        // these have failed too.
        _game.WaitFor(() => dialog.retryButton.ActiveSelf);
        Assert.Equal(("FAILED TO DOWNLOAD", "RETRY"), (dialog.loadingText.Text, dialog.retryButtonText.Text));

        _server.Pages[Root + "bundles/a-levels"] = levels;
        // The same call serves for the first consent and for a retry.
        dialog.StartDownload();
        _game.WaitFor(() => dialog.loadingText.Text == "LOADING");
        // Once the text says LOADING the level is on its way to open, and the close button no
        // longer has an effect.
        dialog.CloseButtonOnClick();
        Assert.NotNull(dialog.Alive());
        _game.WaitFor(() => _game.Host.Scenes.CurrentName == NewLevel);
    }

    [Fact]
    public void A_new_version_takes_the_place_of_the_one_on_its_way()
    {
        var gate = new TaskCompletionSource();
        _server.Gate = gate.Task;
        // Both versions have the same manifest under different names, so the server's list of
        // requests tells which one was fetched.
        _server.Pages[Root + "bundles/newer-manifest"] = _server.Pages[Root + "bundles/a-manifest"];
        Open(Bundle("a"));
        // Without a pause between updates the second set of tunables is taken at once, while the
        // first manifest is still held at the gate.
        SharedManagers.serverTunablesManager.minimumUpdateInterval = 0f;
        Open(Bundle("a").Replace("a-manifest", "newer-manifest").Replace("\"bundleVersion\": 1", "\"bundleVersion\": 2"));
        Bundles.LoadBundlesInfoFromServerTunables(ServerTunablesManager.TunablesSource.LiveData);
        gate.SetResult();
        _game.WaitFor(() => Levels.IsLevelAvailable(NewLevel) && !Bundles.Queue.Any());
        Assert.Contains(_server.Requests, static request => request.Contains("newer-manifest"));
    }

    [Fact]
    public void Who_no_longer_waits_is_not_taken_to_the_level()
    {
        _device.Network = EPlatform_Network_Status.Network_Status_OK_3G;
        Open(Bundle("a"));
        _game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null);
        var gate = new TaskCompletionSource();
        // The gate closes after the manifest has come, so only the levels file is held back and
        // the dialog stays at DOWNLOADING.
        _server.Gate = gate.Task;
        GUIMetaMapLoadingDialog dialog = Tap();
        dialog.StartDownload();
        _device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        var dots = new HashSet<string>();
        // Looks at the text every 0.1 seconds for three seconds. The set keeps each wording once,
        // so the four steps of the moving dots remain, however often they repeat.
        for (int i = 0; i < 30; i++, _game.Run(0.1f)) dots.Add(dialog.loadingText.Text);
        Assert.Equal(["DOWNLOADING", "DOWNLOADING.", "DOWNLOADING..", "DOWNLOADING..."], dots.Order());

        // Closing gives up the wait, not the download: the level still becomes available, but the
        // player stays on the map.
        dialog.CloseButtonOnClick();
        gate.SetResult();
        _game.WaitFor(() => Levels.IsLevelAvailable(NewLevel));
        _game.Run(2f);
        Assert.Equal(LevelManager.MetamapSceneName, _game.Host.Scenes.CurrentName);
    }

    /// <summary>
    /// Needed before Open, and again after each restart of the game.
    /// </summary>
    private void Connect()
    {
        Platform.Use(_device);
        ServiceSettings.Set("contentServer", _server.Address);
        ServiceSettings.Set("bundleDownloads", "true");
    }

    /// <summary>Lists the bundles in the tunables, and opens the map.</summary>
    private void Open(params string[] bundles)
    {
        // Each argument is one property of a JSON object, and the braces are put around them here.
        // Their order is also the order in which the bundles are queued.
        _game.UseTunables(data => data.Parent!["bundles"] = JsonNode.Parse($"{{ {string.Join(", ", bundles)} }}"));
        _game.Load(LevelManager.MetamapSceneName);
        _game.Run(0.1f);
    }

    /// <summary>Visits the map anew, which shows the new level, and taps it.</summary>
    private GUIMetaMapLoadingDialog Tap()
    {
        _game.Load(LevelManager.MetamapSceneName);
        _game.Run(0.1f);
        Assert.True(MetaMapManager.instance!.GetNodeForLevel(NewLevel)!.ProcessClick());
        // Just long enough for the dialog to appear, so callers see its first text before a
        // download can change it.
        _game.Run(0.02f);
        return _game.Host.Scenes.FindComponent<GUIMetaMapLoadingDialog>()!;
    }

    /// <summary>
    /// Gives one property without outer braces, for Open to join. The key "a" leads to a-manifest
    /// and a-levels, the names under which the constructor registers its pages. One test swaps the
    /// manifest's name and the version by their exact text, so the spacing here matters.
    /// </summary>
    private static string Bundle(string key, string map = "") =>
        $$""" "{{key}}": { "manifest": "{{key}}-manifest", "levels": "{{key}}-levels", "metamap": "{{map}}", "bundleVersion": 1, "appMinVersion": null } """;
}
