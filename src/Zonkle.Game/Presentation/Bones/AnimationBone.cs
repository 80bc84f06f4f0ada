namespace CustomBoneAnimation;

/// <summary>One bone of a character: a node that clips move, and below it the one that carries its picture.</summary>
public sealed class AnimationBone
{
    public int boneNodeIndex;
    public int boneDataIndex;
    public string boneName;
    public BoneQuad boneQuad;
    public Node gameObject;
    public Node boneTransform;
    public Node spriteTransform;
    public BoneAnimation boneAnimation;
    public BoneColor boneColor;

    /// <summary>The quad is drawn only while both are true.</summary>
    public bool active;
    public bool visible;

    /// <summary>-1 for none.</summary>
    public int materialIndex = -1;

    /// <summary>Higher depths are drawn first, further back.</summary>
    public int depth;

    public AnimationBone(BoneAnimation owner, int nodeIndex, int dataIndex, string name, Node parent, bool active, BoneColor color)
    {
        boneAnimation = owner;
        boneNodeIndex = nodeIndex;
        boneDataIndex = dataIndex;
        boneName = name;
        boneQuad = new BoneQuad(nodeIndex);
        boneColor = color;
        this.active = active;
        gameObject = boneTransform = owner.Host.Scenes.Create(name, parent);
        gameObject.Layer = owner.Node.Layer;
        spriteTransform = owner.Host.Scenes.Create(name + "_Sprite", boneTransform);
    }

    public void SetLayer(int layer) => gameObject.Layer = layer;
}
