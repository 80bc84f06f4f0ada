using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>How a clip of the animation player plays on a character, and the colours that it brings.</summary>
public sealed class AnimationClipSM_Lite
{
    /// <summary>The clip's name in the animation player.</summary>
    public string animationName = "";

    /// <summary>A clip's time counts frames: this many a second.</summary>
    public float fps = 30f;

    public WrapMode wrapMode;

    /// <summary>The clip moves only the bones that are marked for mixing.</summary>
    public bool mix;

    public ClipBlend blendMode;
    public int layer;
    public float blendWeight = 1f;

    /// <summary>By bone data index.</summary>
    public List<AnimationClipBone_Lite> bones = [];

    /// <summary>The colour that the clip gives a bone at a time, and how strongly; false when it gives none.</summary>
    public bool EvaluateAnimationBoneColor(int boneDataIndex, float time, out Vector4 color, out float blendWeight)
    {
        AnimationClipBone_Lite bone = bones[boneDataIndex];
        if (!mix || bone.mixTransform) return bone.EvaluateAnimationColor(time, out color, out blendWeight);
        color = new Vector4(0f, 0f, 0f, 1f);
        blendWeight = 0f;
        return false;
    }
}
