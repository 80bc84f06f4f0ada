using Zonkle.Game.Board.Difficulty;
using Zonkle.Game.Board.Levels;
using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Screens.Demo;
using Zonkle.Screens.Practice;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Screens;

/// <summary>Where the game begins, with a window or without one.</summary>
public static class GameProgram
{
    private const string DownloadScene = "download";

    /// <summary>Makes the game known to a new host and opens the map, or the scene or dialog that is named.</summary>
    /// <param name="draw">Draws a frame before the first scene loads: the loading screen, with which the map begins, too.</param>
    public static void Configure(EngineHost host, string? scene = null, Action? draw = null)
    {
        TeachContent(host);
        if (draw is not null)
        {
            Node eye = host.Scenes.Create("Camera");
            eye.Tag = Camera.MainTag;
            eye.Add<Camera>(static camera => camera.MinWidth = 11.25f);
            host.Content.GetTemplate("map/loading").Instantiate();
            draw();
        }
        scene ??= LevelManager.MetamapSceneName;
        if (ExpansionFile.FindSounds(host) is { } folder)
        {
            host.OpenSound(folder);
        }
        else if (ExpansionFile.Address.Length > 0)
        {
            host.Scenes.LoadNow(DownloadScene);
            host.Scenes.FindComponent<DownloadObbExample>()!.nextScene = scene;
            return;
        }
        if (!host.Content.HasScene(scene) && host.Content.HasTemplate(scene)) DialogShow.Open(host, scene);
        else host.Scenes.LoadNow(scene);
    }

    /// <summary>Makes the components and the level files known to the host, and the game to the services and to its reports.</summary>
    public static void TeachContent(EngineHost host)
    {
        OwnFiles.FinishErasing(host.Data);
        host.Content.RegisterComponents(typeof(IGameSide).Assembly);
        host.Content.RegisterComponents(typeof(SharedManagers).Assembly);
        host.Content.RegisterComponents(typeof(GameManagers).Assembly);
        host.Content.RegisterComponents(typeof(LiveManagers).Assembly);
        host.Content.RegisterComponents(typeof(GameProgram).Assembly);
        LevelLayout.AddTo(host.Content);
        host.IsOffline = static () => ServiceSettings.IsOn("offline");
        IGameSide.Current = new GameSide();
        ISocialLogin.Make = FacebookManager.GetInstance;
        SaveTelemetry.Listen();
        PlayerConsent.Current.Changed += DynamicDifficulty.DropWhatIsRefused;
    }
}
