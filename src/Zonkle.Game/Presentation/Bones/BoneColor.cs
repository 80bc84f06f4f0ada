namespace CustomBoneAnimation;

/// <summary>A bone's own colour and how far it replaces that of the whole mesh. Parts run from 0 to 1.</summary>
public sealed class BoneColor
{
    public float blendingWeight;
    public Vector4 color;

    public BoneColor(float blendingWeight, Vector4 color)
    {
        this.blendingWeight = blendingWeight;
        this.color = color;
    }

    public BoneColor(BoneColor other) : this(other.blendingWeight, other.color) { }
}
