namespace CustomBoneAnimation;

/// <summary>Quads that lie one above the other and share a material.</summary>
public sealed class SubMesh
{
    public int materialIndex = -1;
    public List<BoneQuad> boneQuads = [];

    public void Reset(int materialIndex)
    {
        boneQuads.Clear();
        this.materialIndex = materialIndex;
    }

    public void AddBoneQuad(BoneQuad boneQuad) => boneQuads.Add(boneQuad);
}
