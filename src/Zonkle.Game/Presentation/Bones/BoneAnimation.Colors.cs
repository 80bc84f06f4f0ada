/*
 * Works out the bones' colours once a frame. UpdateColors finds the top playing clip once, then
 * sends each bone's stored colour, or its running flash, through SetBoneColor, which blends it
 * over the mesh colour, lays the clip's colour on top and fills the quad's four vertex colours.
 * mLastBoneColor carries a bone's own colour from frame to frame, and mLastFinalColor lets an
 * unchanged bone skip the upload.
 */
using Zonkle.Engine.Animation;
using Zonkle.Engine.Logging;

namespace CustomBoneAnimation;

/// <summary>Colours: the mesh's, over it the bone's own or a flash, over that the curves of the highest clip.</summary>
public sealed partial class BoneAnimation
{
    private int _colorBlendHighestLayer = -1;
    private int _colorBlendHighestClipIndex = -1;
    private float _colorBlendHighestTime = -1f;

    public void SetMeshColor(Vector4 color) => mMeshColor = color;

    public void UpdateColors()
    {
        GetHighestLayerPlayingAnimationClip(out _colorBlendHighestClipIndex, out _colorBlendHighestTime);
        for (int i = 0; i < mBoneColorAnimations.Length; i++)
        {
            BoneColorAnimation flash = mBoneColorAnimations[i];
            Vector4 color = mLastBoneColor[i].color;
            float weight = mLastBoneColor[i].blendingWeight;
            if (flash.Flashing)
            {
                // FrameUpdate must run before the colour is read, as it moves the flash on. On the
                // frame that ends the flash the reset colour is taken instead, and since
                // SetBoneColor stores it, it stays afterwards.
                bool reset = !flash.FrameUpdate(Clock.Delta) && flash.ResetColorOnFinish;
                color = reset ? flash.ColorResetTo : flash.boneColor;
                weight = reset ? flash.BlendWeightResetTo : flash.blendWeight;
            }
            SetBoneColor(_colorBlendHighestClipIndex, _colorBlendHighestTime, i, color, weight);
        }
    }

    /// <summary>The playing clip of the highest layer (the first of equals) and the time it shows; -1 for none.</summary>
    public void GetHighestLayerPlayingAnimationClip(out int clipIndex, out float time)
    {
        _colorBlendHighestLayer = -1;
        clipIndex = -1;
        time = -1f;
        foreach (AnimationStateSM? state in mAnimationStates)
        {
            if (state?._realAnimationState is not { Enabled: true } playing) continue;
            // A queued clip's state has a suffix on its name, which must go before the clip list
            // is searched.
            string name = playing.Name.Replace(AnimationPlayer.QueuedSuffix, "");
            int index = GetAnimationClipIndex(name);
            if (index < 0)
            {
                Log.Error($"Could not find animation [{name}] to set bone color", this);
                return;
            }
            if (playing.Layer <= _colorBlendHighestLayer) continue;
            _colorBlendHighestLayer = playing.Layer;
            clipIndex = index;
            time = ColorTime(playing);
        }
    }

    public void SetBoneColor(int highestAnimationClipIndex, float highestTime, int boneDataIndex, Vector4 color, float blendingWeight)
    {
        int node = _boneDataIndexToBoneNodeIndexArray[boneDataIndex];
        float weight = Math.Clamp(blendingWeight, 0f, 1f);
        mLastBoneColor[boneDataIndex].blendingWeight = weight;
        mLastBoneColor[boneDataIndex].color = color;

        // For a mesh channel of 1, a bone channel of 0 and a weight of 0.25 this gives 0.75; a
        // clip channel of 0 at weight 0.5 then makes it 0.375.
        Vector4 final = mMeshColor + (color - mMeshColor) * weight;
        if (highestAnimationClipIndex != -1 &&
            mAnimationClips[highestAnimationClipIndex].EvaluateAnimationBoneColor(boneDataIndex, highestTime, out Vector4 clipColor, out float clipWeight))
            final += (clipColor - final) * Math.Clamp(clipWeight, 0f, 1f);

        if (Vector4.DistanceSquared(final, mLastFinalColor[boneDataIndex]) < 1e-10f) return;
        SetBoneColor(4 * node, final);
        mMesh?.SetColors(mColors);
        mLastFinalColor[boneDataIndex] = final;
    }

    private static float ColorTime(ClipState state)
    {
        // Keeps a clip without length away from the remainder below, which would give NaN.
        if (state.Length <= 0f) return 0f;
        if (state.WrapMode == WrapMode.ClampForever) return Math.Clamp(state.Time, 0f, state.Length);
        float time = state.Time % state.Length;
        // Odd rounds of a ping-pong run backwards: at length 30, time 40 leaves 10 in the second
        // round, so 20 is shown.
        return state.WrapMode == WrapMode.PingPong && (int)state.NormalizedTime % 2 != 0 ? state.Length - time : time;
    }
}
