using Zonkle.Physics;

namespace Zonkle.Game.Presentation.Meshes;

/// <summary>A ribbon along the path of a simulated ball.</summary>
public struct PathMeshCreationParams
{
    public List<DromVector2> path;

    /// <summary>The part of the path that is drawn, by its points.</summary>
    public int startIndex;
    public int stopIndex;

    /// <summary>Width of the ribbon, and the length of one repeat of its texture.</summary>
    public float width;
    public float height;

    /// <summary>Where in its texture the ribbon starts. As this grows, the pattern runs back towards the start.</summary>
    public float initialYTextureOffset;

    /// <summary>Points over which the ribbon fades out at its end.</summary>
    public int fadeEndVertices;
}
