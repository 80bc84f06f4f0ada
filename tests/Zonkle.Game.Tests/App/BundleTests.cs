/*
 * Plays through the download of extra levels, with a LocalServer answering as the content server
 * and a TestDevice reporting the network. The constructor publishes a manifest and a levels page
 * for bundle "a" and points the service settings at the server. A test lists its bundles in the
 * tunables through Open, waits for manifests or levels to arrive, and uses Tap to open the loading
 * dialog on the new level. Where the download queue must be seen at rest, a TaskCompletionSource
 * set as the server's gate holds the answers back until the test completes it.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tests.Net;
using Zonkle.Game.App;
using Zonkle.Game.App.Bundles;
using Zonkle.Game.App.Map;
using Zonkle.Game.Core;
using Zonkle.Game.Platform;
using Zonkle.Game.Save;
using Zonkle.Game.Tests.Core;
using Zonkle.Game.Ui;
using static Zonkle.Game.App.Bundles.DownloadInfo;

namespace Zonkle.Game.Tests.App;

/// <summary>Levels from a content server, with downloads switched on.</summary>
public sealed class BundleTests : IDisposable
{
    /// <summary>
    /// Pages are looked up by full path, so this prefix has to equal the one the game puts before a
    /// bundle's file names.
    /// </summary>
    private const string Root = "/tunables/android/3.1.1/";
    private const string NewLevel = "level901";

    private readonly LocalServer server = new();
    private readonly TestDevice device = new();
    private readonly TestGame game = new();

    public BundleTests()
    {
        Device.Use(device);
        ServiceSettings.Set("contentServer", server.Address);
        ServiceSettings.Set("bundleDownloads", "true");
        // The manifest inserts the new level behind level001. With level001 recorded as won, the
        // new node is open and its ProcessClick returns true.
        PersistedDataManager.instance.RecordLevelData("level001", 50_000, 3);
        server.Pages[Root + "bundles/a-manifest"] = $$"""{ "scenesPath": "", "insertLevelsAfter": "level001", "levelNames": [{ "sceneName": "{{NewLevel}}" }] }""";
        // A levels page maps scene names to level data. It borrows the content of level002, so the
        // new level has data that the game can load.
        server.Pages[Root + "bundles/a-levels"] = $$"""{ "{{NewLevel}}": {{game.Host.Content.ReadText("levels/level002.json")}} }""";
    }

    private static BundleManager Bundles => BundleManager.GetInstance();

    private static LevelManager Levels => SharedManagers.levelManager;

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    [Fact]
    public void A_level_that_arrives_later_joins_the_map_and_is_played()
    {
        Open(Bundle("a"));
        // The manifest gives the level its index, the levels page makes it available, so both are
        // awaited. Index 1 is the place right after level001, which has index 0.
        game.WaitFor(() => Levels.GetLevelIndex(NewLevel) == 1 && Levels.IsLevelAvailable(NewLevel));
        Assert.Equal(1, Levels.GetLevelNumber(NewLevel));

        // The next visit of the map shows it, open for who has won the level before.
        game.Load(LevelManager.MetamapSceneName);
        game.Run(2f);
        Assert.True(MetaMapManager.instance!.GetNodeForLevel(NewLevel)!.ProcessClick());
        game.Run(3f);
        Assert.Equal(NewLevel, game.Host.Scenes.CurrentName);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Manifests_go_first_and_the_rest_waits_for_a_network_that_costs_nothing()
    {
        device.Network = EPlatform_Network_Status.Network_Status_OK_3G;
        // The gate is closed before Open, so no answer can shorten the queue before it is
        // compared.
        var gate = new TaskCompletionSource();
        server.Gate = gate.Task;
        // Bundles a and b give three entries each, six in all. The broken one has only a manifest,
        // is logged and adds no entry.
        Open(Bundle("a", "a-map"), Bundle("b", "b-map"), "\"broken\": { \"manifest\": \"x\" }");
        Assert.Contains(game.Written, static entry => entry.Text == "Unable to parse bundle info from tunables data: broken");
        Assert.Equal(
            [("a", DownloadType.Manifest, true), ("b", DownloadType.Manifest, true), ("a", DownloadType.Metamap, false), ("a", DownloadType.Levels, false), ("b", DownloadType.Metamap, false), ("b", DownloadType.Levels, false)],
            Bundles.Queue);
        gate.SetResult();
        // The two manifests leave the queue even on 3G, 6 - 2 = 4. The other four carry false as
        // their third value and stay until the player agrees.
        game.WaitFor(() => Bundles.Queue.Count() == 4);

        // A player who taps the level is asked first; then its bundle goes before all others.
        GUIMetaMapLoadingDialog dialog = Tap();
        Assert.Equal(("DOWNLOAD REQUIRED TO CONTINUE", "OK"), (dialog.loadingText.Text, dialog.retryButtonText.Text));
        dialog.StartDownload();
        // Consent turns the third value of a's two entries to true and leaves those of b as they
        // were.
        Assert.Equal([("a", DownloadType.Metamap, true), ("a", DownloadType.Levels, true), ("b", DownloadType.Metamap, false), ("b", DownloadType.Levels, false)], Bundles.Queue);
        // No second tap is needed: the open dialog leads on to the level once its bundle has
        // arrived.
        game.WaitFor(() => game.Host.Scenes.CurrentName == NewLevel);
    }

    [Fact]
    public void After_three_attempts_the_player_can_try_again()
    {
        string levels = server.Pages[Root + "bundles/a-levels"];
        // The page is still served but is cut-off text instead of JSON, so each attempt gets an
        // answer and fails on its content.
        server.Pages[Root + "bundles/a-levels"] = "half a fi";
        Open(Bundle("a"));
        // An empty queue alone could also mean that nothing was queued yet. The known bundle key
        // shows that the manifest has been read.
        game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null && !Bundles.Queue.Any());
        Assert.Equal(3, server.Requests.Count(static request => request.Contains("a-levels")));

        GUIMetaMapLoadingDialog dialog = Tap();
        // The dialog begins a new round without being asked, and only when that fails too does the
        // retry button appear.
        Assert.StartsWith("DOWNLOADING", dialog.loadingText.Text);
        game.WaitFor(() => dialog.retryButton.ActiveSelf);
        Assert.Equal(("FAILED TO DOWNLOAD", "RETRY"), (dialog.loadingText.Text, dialog.retryButtonText.Text));

        server.Pages[Root + "bundles/a-levels"] = levels;
        dialog.StartDownload();
        game.WaitFor(() => dialog.loadingText.Text == "LOADING");
        // Once the text says LOADING, the close button no longer has an effect: the dialog stays
        // and the level opens.
        dialog.CloseButtonOnClick();
        Assert.NotNull(dialog.Alive());
        game.WaitFor(() => game.Host.Scenes.CurrentName == NewLevel);
    }

    [Fact]
    public void A_new_version_takes_the_place_of_the_one_on_its_way()
    {
        var gate = new TaskCompletionSource();
        server.Gate = gate.Task;
        server.Pages[Root + "bundles/newer-manifest"] = server.Pages[Root + "bundles/a-manifest"];
        Open(Bundle("a"));
        SharedManagers.serverTunablesManager.minimumUpdateInterval = 0f;
        // Only the manifest name and the version change; the levels page stays "a-levels". The
        // replacements rely on the exact spelling in Bundle and would silently do nothing if its
        // spacing changed.
        Open(Bundle("a").Replace("a-manifest", "newer-manifest").Replace("\"bundleVersion\": 1", "\"bundleVersion\": 2"));
        Bundles.LoadBundlesInfoFromServerTunables(ServerTunablesManager.TunablesSource.LiveData);
        gate.SetResult();
        game.WaitFor(() => Levels.IsLevelAvailable(NewLevel) && !Bundles.Queue.Any());
        // The level would also become available through the first version, so only this request
        // shows that the second one was taken up.
        Assert.Contains(server.Requests, static request => request.Contains("newer-manifest"));
    }

    [Fact]
    public void Who_no_longer_waits_is_not_taken_to_the_level()
    {
        // On 3G the manifest comes in while the levels entry waits. That leaves time to close the
        // gate before the player starts the download.
        device.Network = EPlatform_Network_Status.Network_Status_OK_3G;
        Open(Bundle("a"));
        game.WaitFor(() => Bundles.GetBundleKeyForLevel(NewLevel) is not null);
        var gate = new TaskCompletionSource();
        server.Gate = gate.Task;
        GUIMetaMapLoadingDialog dialog = Tap();
        dialog.StartDownload();
        device.Network = EPlatform_Network_Status.Network_Status_OK_WIFI;
        var dots = new HashSet<string>();
        // Thirty samples, 0.1 seconds apart, cover three seconds of the animation. The set keeps
        // each distinct text once, and sorting puts the shorter ones first.
        for (int i = 0; i < 30; i++, game.Run(0.1f)) dots.Add(dialog.loadingText.Text);
        Assert.Equal(["DOWNLOADING", "DOWNLOADING.", "DOWNLOADING..", "DOWNLOADING..."], dots.Order());

        // The dialog is closed while the answer is still held back. The level then arrives with
        // nobody waiting, and the two seconds below would reveal an unwanted scene change.
        dialog.CloseButtonOnClick();
        gate.SetResult();
        game.WaitFor(() => Levels.IsLevelAvailable(NewLevel));
        game.Run(2f);
        Assert.Equal(LevelManager.MetamapSceneName, game.Host.Scenes.CurrentName);
    }

    /// <summary>Lists the bundles in the tunables, and opens the map.</summary>
    private void Open(params string[] bundles)
    {
        // Each argument is one "key": { ... } member, so joining them with commas inside braces
        // gives a single object. It is set on the parent of data, beside it and not within it.
        game.UseTunables(data => data.Parent!["bundles"] = JsonNode.Parse($"{{ {string.Join(", ", bundles)} }}"));
        game.Load(LevelManager.MetamapSceneName);
        game.Run(0.1f);
    }

    /// <summary>Visits the map anew, which shows the new level, and taps it.</summary>
    private GUIMetaMapLoadingDialog Tap()
    {
        game.Load(LevelManager.MetamapSceneName);
        game.Run(0.1f);
        Assert.True(MetaMapManager.instance!.GetNodeForLevel(NewLevel)!.ProcessClick());
        // Just long enough for the dialog to come up, so that callers can still read its first
        // text.
        game.Run(0.02f);
        return game.Host.Scenes.FindComponent<GUIMetaMapLoadingDialog>()!;
    }

    /// <summary>
    /// Returns a bare member without outer braces, as Open expects. The key also names the pages:
    /// "a" asks for "a-manifest" and "a-levels".
    /// </summary>
    private static string Bundle(string key, string map = "") =>
        $$""" "{{key}}": { "manifest": "{{key}}-manifest", "levels": "{{key}}-levels", "metamap": "{{map}}", "bundleVersion": 1, "appMinVersion": null } """;
}
