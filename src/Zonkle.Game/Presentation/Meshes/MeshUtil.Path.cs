namespace Zonkle.Game.Presentation.Meshes;

public static partial class MeshUtil
{
    [ThreadStatic]
    private static PathRibbon? _pathRibbon;

    /// <summary>A textured ribbon along a ball's path, with whole corners where the ball bounces.</summary>
    public static Mesh CreateMeshFromPath(in PathMeshCreationParams createParams, Mesh mesh)
    {
        (_pathRibbon ??= new PathRibbon()).Build(createParams, mesh);
        return mesh;
    }
}
