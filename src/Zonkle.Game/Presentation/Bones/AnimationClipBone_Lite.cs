/*
 * Holds a clip's colour curves for one bone and reads them at a given time. InitializeColorCurves
 * must run first: it turns the serialized curves into the ones that EvaluateAnimationColor reads,
 * and decides whether there is any colour to animate.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>What a clip does to one bone besides moving it: its colour over time.</summary>
public sealed class AnimationClipBone_Lite
{
    public int boneDataIndex;
    public bool mixTransform;
    public bool animatesColor;
    public AnimationCurveSerializable colorRCurveSerialized = new();
    public AnimationCurveSerializable colorGCurveSerialized = new();
    public AnimationCurveSerializable colorBCurveSerialized = new();
    public AnimationCurveSerializable colorACurveSerialized = new();
    public AnimationCurveSerializable colorBlendWeightCurveSerialized = new();

    /// <summary>
    /// Empty until InitializeColorCurves runs; a serialized field set later has no effect before
    /// the next such call.
    /// </summary>
    private Curve _colorRCurve = new();
    private Curve _colorGCurve = new();
    private Curve _colorBCurve = new();
    private Curve _colorACurve = new();
    private Curve _colorBlendWeightCurve = new();

    public void InitializeColorCurves()
    {
        _colorRCurve = colorRCurveSerialized.ToAnimationCurve();
        _colorGCurve = colorGCurveSerialized.ToAnimationCurve();
        _colorBCurve = colorBCurveSerialized.ToAnimationCurve();
        _colorACurve = colorACurveSerialized.ToAnimationCurve();
        _colorBlendWeightCurve = colorBlendWeightCurveSerialized.ToAnimationCurve();
        // Only a single key of value 0 counts as no colour animation. Two keys of 0 still count as
        // animated, with weight 0.
        animatesColor = _colorBlendWeightCurve.Keys is not [{ Value: 0f }];
    }

    public bool EvaluateAnimationColor(float time, out Vector4 color, out float blendWeight)
    {
        color = new Vector4(0f, 0f, 0f, 1f);
        blendWeight = 0f;
        // The caller then gets opaque black with weight 0, and false.
        if (!animatesColor) return false;
        color = new Vector4(At(_colorRCurve), At(_colorGCurve), At(_colorBCurve), At(_colorACurve));
        blendWeight = At(_colorBlendWeightCurve);
        return true;

        // Keeps channels and weight within 0 to 1: a curve value of 1.2 gives 1.
        float At(Curve curve) => Math.Clamp(curve.Evaluate(time), 0f, 1f);
    }
}
