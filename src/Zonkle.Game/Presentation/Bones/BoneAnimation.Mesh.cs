/*
 * Keeps one skinned quad for each bone node and decides the order in which they are drawn.
 * CreateMeshFromStructures sets up the vertex data and ends in GenerateMesh, which runs again
 * after changes of visibility, depth, material or stance and rewrites only triangle lists and
 * materials. _meshQuads and _subMeshes are pools that OnCreate fills with one entry per bone; they
 * are reused at each rebuild, and the two counts tell how much of them is in use.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>The mesh: one quad for each bone node, in sub-meshes ordered by depth.</summary>
public sealed partial class BoneAnimation
{
    private readonly List<MeshQuad> _meshQuads = [];
    private readonly List<SubMesh> _subMeshes = [];
    private readonly SortMeshQuadDepthDescending _sortMeshQuadDepthDescending = new();
    private int _meshQuadCount;
    private int _subMeshCount;

    /// <summary>Builds the mesh unless it is there already.</summary>
    public bool CreateMeshFromStructures()
    {
        if (mRenderer is null) return false;
        if (mMesh is not null && mRenderer.SharedMesh is not null) return true;

        int count = mBoneSource.Length;
        var normals = new Vector3[4 * count];
        var carriers = new int[4 * count];
        for (int i = 0; i < count; i++)
        {
            SetNormalData(normals, 4 * i, new Vector3(0f, 0f, -1f));
            // The quad hangs on the sprite's node, the second of each bone's two.
            for (int corner = 0; corner < 4; corner++) carriers[4 * i + corner] = 2 * i + 1;
        }
        mMesh = new SkinnedMesh { Normals = normals, BoneIndices = carriers, BindPoses = new Matrix4x4[2 * count] };
        // With identity bind poses, vertices are read in the local space of the sprite node that
        // carries them.
        Array.Fill(mMesh.BindPoses, Matrix4x4.Identity);
        mMesh.SetVertices(mVertices);
        mMesh.SetTextureCoordinates(mUVs);
        mMesh.SetColors(mColors);
        mRenderer.SharedMesh = mMesh;
        mRenderer.Bones = mBoneTransforms;
        GenerateMesh();
        mMesh.RecalculateBounds();
        return true;
    }

    /// <summary>Orders the visible quads from back to front and joins neighbours of one material.</summary>
    public void GenerateMesh()
    {
        // CharacterRig calls this while the character is built, before there is a mesh; the call
        // does nothing then, and CreateMeshFromStructures makes up for it.
        if (mMesh is null || mRenderer is null) return;
        _meshQuadCount = 0;
        for (int i = 0; i < mBoneSource.Length; i++)
        {
            AnimationBone bone = mBoneSource[i];
            MeshQuad slot = _meshQuads[i];
            // The mark of a hidden quad. Sorting by falling depth puts it behind the shown ones,
            // so the first _meshQuadCount slots are those to draw; shown bones therefore need
            // depths above -1. Slots aren't tied to bones, as the sort moves them, so all are
            // refilled first.
            slot.depth = -1;
            if (!bone.visible || !bone.active) continue;
            (slot.boneQuad, slot.materialIndex, slot.depth) = (bone.boneQuad, bone.materialIndex, bone.depth);
            _meshQuadCount++;
        }
        _meshQuads.Sort(_sortMeshQuadDepthDescending);

        _subMeshCount = 0;
        int previous = -1;
        for (int i = 0; i < _meshQuadCount; i++)
        {
            MeshQuad quad = _meshQuads[i];
            // Only neighbours may share a sub-mesh, or the depth order would break: materials 0,
            // 0, 1, 0 make three. A quad without a material joins the sub-mesh below it.
            if ((quad.materialIndex != -1 && quad.materialIndex != previous) || _subMeshCount == 0)
                _subMeshes[_subMeshCount++].Reset(quad.materialIndex);
            _subMeshes[_subMeshCount - 1].AddBoneQuad(quad.boneQuad!);
            previous = quad.materialIndex;
        }

        if (mMaterials.Length != _subMeshCount) mMaterials = new Material[_subMeshCount];
        mMesh.ClearTriangles();
        for (int i = 0; i < _subMeshCount; i++)
        {
            // Only quads that lie below all others can lack a material here; they show plain colour.
            mMaterials[i] = _subMeshes[i].materialIndex < 0 ? new Material() : mMaterialSource[_subMeshes[i].materialIndex];
            List<int> triangles = mMesh.AddSubMesh();
            foreach (BoneQuad quad in _subMeshes[i].boneQuads) triangles.AddRange(quad.vertexIndices);
        }
        mRenderer.Materials = mMaterials;
    }

    /// <summary>Sets the corners of the quad whose first vertex is given.</summary>
    public void SetVertexData(int boneOffset, Vector3 upperLeft, Vector3 bottomLeft, Vector3 bottomRight, Vector3 upperRight)
    {
        mVertices[boneOffset] = upperLeft;
        mVertices[boneOffset + 1] = bottomLeft;
        mVertices[boneOffset + 2] = bottomRight;
        mVertices[boneOffset + 3] = upperRight;
    }

    /// <summary>
    /// Takes the corners in the same order as SetVertexData, with yMin as the lower edge. It fills
    /// only the array; the caller must then hand mUVs to the mesh.
    /// </summary>
    public void SetBoneUV(int boneOffset, UvRect uv)
    {
        mUVs[boneOffset] = new Vector2(uv.xMin, uv.yMin + uv.height);
        mUVs[boneOffset + 1] = new Vector2(uv.xMin, uv.yMin);
        mUVs[boneOffset + 2] = new Vector2(uv.xMin + uv.width, uv.yMin);
        mUVs[boneOffset + 3] = new Vector2(uv.xMin + uv.width, uv.yMin + uv.height);
    }

    public void SetBoneColor(int boneOffset, Vector4 color) => mColors.AsSpan(boneOffset, 4).Fill(color);

    public static void SetNormalData(Vector3[] normals, int boneOffset, Vector3 normal) => normals.AsSpan(boneOffset, 4).Fill(normal);
}
