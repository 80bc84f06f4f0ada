namespace Zonkle.Engine.Scenes;

/// <summary>The one way to ask whether something still exists.</summary>
public static class Lifetime
{
    /// <summary>The component itself, or null once it was destroyed.</summary>
    public static T? Alive<T>(this T? component) where T : Component =>
        component is { IsDestroyed: false } ? component : null;

    /// <summary>The node itself, or null once it was destroyed.</summary>
    public static Node? Alive(this Node? node) => node is { IsDestroyed: false } ? node : null;

    /// <summary>For holders known only as objects: false for destroyed nodes and components.</summary>
    public static bool IsAlive(object? thing) => thing switch
    {
        null => false,
        Component component => !component.IsDestroyed,
        Node node => !node.IsDestroyed,
        _ => true,
    };
}
