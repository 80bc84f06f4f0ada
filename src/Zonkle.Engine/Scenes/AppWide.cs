namespace Zonkle.Engine.Scenes;

/// <summary>A component that exists once, on a node of its own that outlives every scene.</summary>
public static class AppWide<T> where T : Component, new()
{
    private static readonly PerHost<T?> Instance = new();

    /// <summary>The live one, or null before anybody asked for it.</summary>
    public static T? Existing => Instance.Value.Alive();

    /// <summary>The live one, made now if need be. It can be reached here from within its own OnCreate.</summary>
    public static T GetOrCreate(string nodeName)
    {
        if (Existing is { } live) return live;
        SceneManager scenes = EngineHost.Current.Scenes;
        return scenes.Create(nodeName, scenes.Survivors).Add<T>(made => Instance.Value = made);
    }
}
