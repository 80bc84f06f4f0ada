/*
 * Applies a clip's trigger frames to the bones' pictures. A player event carries an index into
 * triggerFrames; AnimationEventTrigger goes through that frame's bone changes, skips bones held by
 * a playing clip of a higher layer, and has FireTextureTrigger set visibility, material, corners
 * and texture area. mCurrentTriggerFrameBones remembers which clip changed a bone last. The mesh
 * is ordered anew at most once per trigger, after all its changes.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>Trigger frames: what a clip changes about the pictures when it reaches a frame. Nothing changes them back but another trigger.</summary>
public sealed partial class BoneAnimation
{
    public void AnimationEvent_Triggered(ClipEvent animationEvent) => AnimationEventTrigger(triggerFrames[animationEvent.Argument]);

    public void AnimationEventTrigger(TriggerFrame? triggerFrame)
    {
        if (triggerFrame is null) return;
        string clipName = GetAnimationClipName(triggerFrame.clipIndex);
        // The layer counts as 0 when the clip index is out of range or the player has no such
        // clip.
        int layer = ClipIndexOK(triggerFrame.clipIndex) ? mAnimationStates[triggerFrame.clipIndex]?._realAnimationState.Layer ?? 0 : 0;
        bool rebuild = false;
        foreach (TriggerFrameBone change in triggerFrame.triggerFrameBones)
        {
            // A clip of a lower layer can't undo what a higher one set while that one plays.
            TriggerFrameBoneCurrent current = mCurrentTriggerFrameBones[change.boneNodeIndex];
            if (layer < current.animationLayer && mAnimation?.IsPlaying(current.animationName) == true) continue;
            current.animationName = clipName;
            current.animationLayer = layer;
            // Unlike ||, this operator still makes the call when rebuild is already true;
            // otherwise later bones would miss their pictures.
            rebuild |= FireTextureTrigger(change);

            AnimationBone bone = mBoneSource[change.boneNodeIndex];
            if (change.triggerEventTypes.Contains(TRIGGER_EVENT_TYPE.ChangeDepth))
            {
                bone.depth = change.depth;
                rebuild = true;
            }
            // The collider's own layer counts only if it has a type and doesn't use the
            // animation's layer; in other cases the bone gets this node's layer.
            if (change.triggerEventTypes.Contains(TRIGGER_EVENT_TYPE.ChangeCollider))
                bone.SetLayer(change.collider is { type: not COLLIDER_TYPE.None, useAnimationLayer: false } area ? area.layer : Node.Layer);
        }
        if (rebuild) GenerateMesh();
    }

    /// <summary>Applies the changes of one bone; true when its visibility or material changed, so that the mesh must be ordered anew.</summary>
    public bool FireTextureTrigger(TriggerFrameBone triggerFrameBone)
    {
        List<TRIGGER_EVENT_TYPE> kinds = triggerFrameBone.triggerEventTypes;
        int node = triggerFrameBone.boneNodeIndex;
        AnimationBone bone = mBoneSource[node];
        // Hiding wins over picture changes in the same record, which are then not applied.
        if (kinds.Contains(TRIGGER_EVENT_TYPE.HideTexture))
        {
            bool wasVisible = bone.visible;
            bone.visible = false;
            return wasVisible;
        }

        // A change that doesn't hide the bone shows it, even if it only sets a depth.
        bool changed = !bone.visible;
        bone.visible = true;
        bool newMaterial = kinds.Contains(TRIGGER_EVENT_TYPE.ChangeMaterial);
        bool newTexture = kinds.Contains(TRIGGER_EVENT_TYPE.ChangeTexture);
        bool newPivot = kinds.Contains(TRIGGER_EVENT_TYPE.ChangePivot);
        if (newMaterial)
        {
            bone.materialIndex = triggerFrameBone.materialIndex;
            changed = true;
        }
        // A new pivot moves the corners relative to the node but leaves the texture area as it is.
        if (newTexture || newPivot)
        {
            SetVertexData(4 * node, triggerFrameBone.upperLeft, triggerFrameBone.bottomLeft, triggerFrameBone.bottomRight, triggerFrameBone.upperRight);
            mMesh?.SetVertices(mVertices);
        }
        if (newTexture)
        {
            SetBoneUV(4 * node, triggerFrameBone.uv);
            mMesh?.SetTextureCoordinates(mUVs);
        }
        if (newMaterial || newTexture || newPivot) _lastTriggerFrameBoneArray[node] = triggerFrameBone;
        return changed;
    }
}
