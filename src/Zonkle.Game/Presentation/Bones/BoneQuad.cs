namespace CustomBoneAnimation;

/// <summary>The four corners of a bone's picture in the mesh: upper left, bottom left, bottom right, upper right.</summary>
public sealed class BoneQuad
{
    public int boneNodeIndex;
    public int[] vertexIndices;

    public BoneQuad(int nodeIndex)
    {
        boneNodeIndex = nodeIndex;
        int first = 4 * nodeIndex;
        vertexIndices = [first, first + 3, first + 1, first + 3, first + 2, first + 1];
    }
}
