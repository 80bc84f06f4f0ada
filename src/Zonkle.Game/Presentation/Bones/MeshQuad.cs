namespace CustomBoneAnimation;

/// <summary>A slot of the list by which quads are put in order.</summary>
public sealed class MeshQuad(BoneQuad? boneQuad, int materialIndex, int depth)
{
    public BoneQuad? boneQuad = boneQuad;
    public int materialIndex = materialIndex;
    public int depth = depth;
}

/// <summary>The furthest back comes first.</summary>
public sealed class SortMeshQuadDepthDescending : IComparer<MeshQuad>
{
    public int Compare(MeshQuad? a, MeshQuad? b) => b!.depth.CompareTo(a!.depth);
}
