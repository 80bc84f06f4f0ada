using Zonkle.Engine;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Social;

namespace Zonkle.Game.App;

/// <summary>
/// The way to every manager that outlives the scenes. It creates none of them: they are parts of the global objects,
/// or make themselves when first asked for.
/// </summary>
[ExecutionOrder(-1000)]
public sealed class SharedManagers : Component
{
    private static SharedManagers? instance;

    private LevelManager levelManager = null!;
    private FacebookManager facebookManager = null!;

    /// <summary>The board's manager has started.</summary>
    public static event Action? OnBoardManagerStart;

    /// <summary>The hub; null before the first scene.</summary>
    public static SharedManagers? Instance => instance.Alive() is { } live && live.Host == EngineHost.Current ? live : null;

    public static LevelManager LevelManager => Hub.levelManager;

    public static FacebookManager FacebookManager => Hub.facebookManager;

    private static SharedManagers Hub =>
        Instance ?? throw new InvalidOperationException("The global objects don't exist yet: give the scene a LevelMonitor or MetaMapMonitor.");

    public override void OnCreate()
    {
        instance = this;
        levelManager = Collect<LevelManager>();
        facebookManager = FacebookManager.GetInstance();
    }

    /// <summary>Called by the board's manager as the last step of its start.</summary>
    public static void BoardManagerStart() => OnBoardManagerStart?.Invoke();

    private T Collect<T>() where T : Component =>
        Node.GetBelow<T>(includeInactive: true) ?? throw new InvalidOperationException($"The global objects need a {typeof(T).Name}: add one to their template.");
}
