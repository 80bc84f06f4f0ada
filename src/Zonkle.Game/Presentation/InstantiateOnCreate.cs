namespace Zonkle.Game.Presentation;

/// <summary>Makes a copy of a template when it is created itself.</summary>
public sealed class InstantiateOnCreate : Component
{
    public Template? templateToInstantiate;

    /// <summary>Where the copy stands; its own place when there is none.</summary>
    public Node? transformPlaceholder;

    public Node? instance { get; private set; }

    public override void OnCreate()
    {
        if (templateToInstantiate is null) return;
        Node place = transformPlaceholder ?? Node;
        instance = templateToInstantiate.Instantiate(Host.Scenes.Root, place.Position);
        instance.Rotation = place.Rotation;
        instance.SetParent(Node);
        instance.SetActive(true);
    }
}
