using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Content;

/// <summary>A tree of nodes from a file of its own, ready to be put into a scene any number of times.</summary>
public sealed class Template
{
    private readonly ContentLibrary _library;

    internal Template(ContentLibrary library, ContentFile file)
    {
        _library = library;
        File = file;
    }

    public string Name => File.Name;

    internal ContentFile File { get; }

    /// <summary>Makes a copy. <paramref name="setUp"/> runs when all fields are set and before the first step of any component.</summary>
    public Node Instantiate(Node? parent = null, Vector3? position = null, bool active = true, Action<Node>? setUp = null) =>
        _library.Instantiate(this, parent, position, active, setUp);

    /// <summary>Makes a copy and returns the component of a type that its top node must have.</summary>
    public T Instantiate<T>(Node? parent = null, Vector3? position = null, bool active = true) where T : Component =>
        Instantiate(parent, position, active).Require<T>();

    public override string ToString() => Name;
}
