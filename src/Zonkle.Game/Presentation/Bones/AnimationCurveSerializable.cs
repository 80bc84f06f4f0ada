/*
 * Stores a curve as an editable list of keys and makes a runtime Curve from it on demand; that
 * curve gets its own keys, so later edits to the list don't reach it.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>A curve as it is stored.</summary>
public sealed class AnimationCurveSerializable
{
    public List<KeyframeSerializable> keyframes = [];

    public AnimationCurveSerializable() { }

    public AnimationCurveSerializable(AnimationCurveSerializable other)
    {
        // Makes new key objects, so the copy and its source can be edited apart.
        foreach (KeyframeSerializable key in other.keyframes) AddKeyframe(key.time, key.value, key.inTangent, key.outTangent);
    }

    public void AddKeyframe(float time, float value, float inTangent, float outTangent) =>
        keyframes.Add(new KeyframeSerializable { time = time, value = value, inTangent = inTangent, outTangent = outTangent });

    public void Clear() => keyframes.Clear();

    public Curve ToAnimationCurve() => new([.. keyframes.Select(key => new CurveKey(key.time, key.value, key.inTangent, key.outTangent))]);
}

public sealed class KeyframeSerializable
{
    public float time;
    public float value;
    public float inTangent;
    public float outTangent;
}
