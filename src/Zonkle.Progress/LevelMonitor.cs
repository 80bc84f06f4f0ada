namespace Zonkle.Progress;

/// <summary>Stands in every level scene and, created first of all, sees to it that the managers of all scenes exist.</summary>
[ExecutionOrder(-2000)]
public sealed class LevelMonitor : Component
{
    private const string TemplateName = "global/global-objects";
    private const string NodeName = "_GlobalObjects";

    private static readonly PerHost<Node?> GlobalObjects = new();

    /// <summary>The tree of the managers that outlive every scene; null before the first scene.</summary>
    public static Node? globalObjects => GlobalObjects.Value;

    public override void OnCreate() => CreateGlobalObjects();

    public static void CreateGlobalObjects()
    {
        EngineHost host = EngineHost.Current;
        if (globalObjects.Alive() is not null) return;
        GlobalObjects.Value = host.Content.GetTemplate(TemplateName).Instantiate(host.Scenes.Survivors, setUp: node => node.Name = NodeName);
    }
}
