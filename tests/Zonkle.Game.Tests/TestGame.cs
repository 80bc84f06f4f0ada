using System.Numerics;
using System.Text.Json.Nodes;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Screens;

namespace Zonkle.Game.Tests;

/// <summary>The game without a window, on its real content unless a test brings its own, with a data folder and a clock of its own.</summary>
public sealed class TestGame : TestRun
{
    /// <summary>The objects of a scene that brings nothing but the managers of all scenes, and a view of dialogs.</summary>
    public const string EmptyScene = """[{ "name": "Monitor", "components": { "LevelMonitor": {}, "Camera": {} } }]""";

    public TestGame() : this(false) { }

    /// <summary>With content of its own, a test writes whatever the game reads.</summary>
    public TestGame(bool hasOwnContent)
    {
        if (hasOwnContent) OwnContent = Directory.CreateDirectory(Path.Combine(DataFolder, "content")).FullName;
        // By their ids, one player in 256 waits for test data at each level. This one doesn't.
        File.WriteAllText(Path.Combine(DataFolder, "device.id"), "one-player");
        Start();
    }

    /// <summary>The game with scenes of a test in place of its own: names and their objects as JSON.</summary>
    public TestGame(params (string Name, string Objects)[] scenes) : this(true)
    {
        string real = ContentFolder.Find();
        File.Copy(Path.Combine(real, "levels.json"), Path.Combine(OwnContent!, "levels.json"));
        foreach (string folder in (ReadOnlySpan<string>)["templates", "characters", "clips", "texts", "tunables", "ZibRevSDKConfigs"])
            Directory.CreateSymbolicLink(Path.Combine(OwnContent!, folder), Path.Combine(real, folder));
        foreach ((string name, string objects) in scenes) Write($"scenes/{name}.json", $$"""{ "objects": {{objects}} }""");
    }

    /// <summary>The game with a folder of these tests laid over its own content: what is new is added, and tables of texts grow.</summary>
    public TestGame(string addedContent) : this(true)
    {
        string real = ContentFolder.Find();
        Merge(real, Path.Combine(Path.GetDirectoryName(real)!, "tests", "Zonkle.Game.Tests", addedContent), OwnContent!);
    }

    public string SavePath => Path.Combine(DataFolder, "persistedData.json");

    /// <summary>The save file as it is on disk.</summary>
    public JsonObject SaveFile => JsonNode.Parse(File.ReadAllText(SavePath))!.AsObject();

    /// <summary>Writes a file of the test's own content.</summary>
    public void Write(string relativePath, string text)
    {
        string path = Path.Combine(OwnContent!, relativePath);
        // Behind a link lies the content of the real game.
        for (string part = path; part != OwnContent; part = Path.GetDirectoryName(part)!) Assert.Null(new FileInfo(part).LinkTarget);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Gives the game newer tunables than it brings, from its next scene on.</summary>
    public void UseTunables(Action<JsonNode> changeGameData)
    {
        JsonNode tunables = JsonNode.Parse(Host.Content.ReadText("tunables/defaultTunableData.json")!)!;
        tunables["version"] = "1000";
        changeGameData(tunables["gameData"]!);
        File.WriteAllText(Path.Combine(DataFolder, "latestTunableData.json"), tunables.ToJsonString());
        File.WriteAllText(Path.Combine(DataFolder, "latestTunableDataVersion.txt"), "1000");
    }

    /// <summary>Opens a scene; a level begins without waiting for the player to press "Play", and is lost without a last offer, unless a test wants to see that.</summary>
    public void Load(string scene, bool withIntro = false)
    {
        Host.Scenes.LoadNow(scene);
        if (!Managers.InstanceInitialized() || withIntro) return;
        (Managers.boardManager.introDialogPrefab, Managers.boardManager.replayIntroDialogPrefab) = (null, null);
        Managers.masterDialogManager.dialogList.Clear();
        // Nobody buys a rescue: what is lost is lost.
        Managers.pointOfLossPurchaseManager.pointOfLossDialogTemplate = null;
    }

    /// <summary>Lets the player have won so many levels, the very first one included, and stand before the next.</summary>
    public static void WinLevels(int count, bool opensNext = true)
    {
        for (int i = 0; i < count; i++) PersistedDataManager.instance.RecordLevelData($"level{i:D3}", 20000, 2);
        if (opensNext) PersistedDataManager.instance.UnlockLevel($"level{count:D3}");
    }

    /// <summary>Lets a level open until its cannon may fire.</summary>
    public void RunUntilReady()
    {
        for (int i = 0; i < 600 && !Managers.boardManager.canShoot; i++) Run(1f / 60f);
    }

    /// <summary>Runs until something is so; fails after a minute of the game.</summary>
    public void RunUntil(Func<bool> isSo)
    {
        for (int i = 0; i < 3600 && !isSo(); i++) Run(1f / 60f);
        Assert.True(isSo());
    }

    /// <summary>Puts a finger on a point of the world, moves it there or lifts it there, and runs a frame.</summary>
    public void Touch(Vector3 place, bool isDown)
    {
        Camera camera = Host.Service<Painter>().MainCamera!;
        Host.Service<InputState>().SetPointer(0, camera.WorldToScreen(place), isDown);
        Run(1f / 60f);
    }

    /// <summary>Clicks a button where the player sees it; something that lies in front of it would get the click.</summary>
    public void Press(Node button)
    {
        // Dialogs open, and nobody clicks two buttons at once.
        Run(0.7f);
        var middle = new Vector3((button.Get<Collider>()?.WorldBounds ?? button.Require<SpriteRenderer>().DrawnBounds).Center, 0f);
        Node? met = Host.Service<TouchRouter>().FindTarget(middle);
        Assert.True(ReferenceEquals(met, button), $"Who presses {button.Path} meets {met?.Path ?? "nothing"}.");
        Touch(middle, isDown: true);
        Touch(middle, isDown: false);
    }

    public void Press(TouchItem button) => Press(button.Node);

    /// <summary>Clicks the button that calls a method by its template.</summary>
    public void Press(Action method) => Press(Host.Scenes.FindComponents<TouchItem>().First(button => button.OnClick.Exists(call => call.Method == method)));

    public void PressBack()
    {
        Host.Service<InputState>().PressBack();
        Run(1f / 60f);
    }

    private static void Merge(string real, string added, string target)
    {
        Directory.CreateDirectory(target);
        foreach (string name in Directory.GetFileSystemEntries(real).Concat(Directory.GetFileSystemEntries(added)).Select(static path => Path.GetFileName(path)).Distinct())
        {
            string first = Path.Combine(real, name), second = Path.Combine(added, name), place = Path.Combine(target, name);
            if (Directory.Exists(first) && Directory.Exists(second)) Merge(first, second, place);
            else if (File.Exists(first) && File.Exists(second)) File.WriteAllText(place, File.ReadAllText(first) + File.ReadAllText(second));
            else if (Directory.Exists(first) || Directory.Exists(second)) Directory.CreateSymbolicLink(place, Directory.Exists(first) ? first : second);
            else File.CreateSymbolicLink(place, File.Exists(first) ? first : second);
        }
    }

    protected override void SetUp() => GameProgram.TeachContent(Host);
}
