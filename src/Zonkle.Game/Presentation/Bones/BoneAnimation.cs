using Zonkle.Engine.Animation;
using Zonkle.Engine.Logging;

namespace CustomBoneAnimation;

/// <summary>
/// Draws an animated character: one quad for each bone in a single skinned mesh. The animation player moves the
/// bones; here quads get their order, their colours and, at trigger frames, other pictures.
/// </summary>
public sealed partial class BoneAnimation : Component
{
    // Set by whoever builds the character
    public SkinnedMeshRenderer? mRenderer;
    public AnimationPlayer? mAnimation;
    public SkinnedMesh? mMesh;

    /// <summary>Four for each bone node, as are the texture coordinates and colours.</summary>
    public Vector3[] mVertices = [];
    public Vector2[] mUVs = [];
    public Vector4[] mColors = [];

    public Material[] mMaterialSource = [];

    /// <summary>By node index.</summary>
    public AnimationBone[] mBoneSource = [];

    /// <summary>Two for each node: its bone and the sprite below it.</summary>
    public Node[] mBoneTransforms = [];

    /// <summary>One for each sub-mesh.</summary>
    public Material[] mMaterials = [];

    // By bone data index
    public BoneColor[] mLastBoneColor = [];
    public Vector4[] mLastFinalColor = [];
    public BoneColorAnimation[] mBoneColorAnimations = [];

    /// <summary>By node index.</summary>
    public TriggerFrameBoneCurrent[] mCurrentTriggerFrameBones = [];

    /// <summary>By the number that a clip's event carries.</summary>
    public TriggerFrame[] triggerFrames = [];

    public AnimationClipSM_Lite[] mAnimationClips = [];

    /// <summary>By clip index; null where the animation player has no such clip.</summary>
    public AnimationStateSM?[] mAnimationStates = [];

    public Node mLocalTransform = null!;

    /// <summary>The base colour of the whole mesh.</summary>
    public Vector4 mMeshColor = Vector4.One;

    /// <summary>Blends colours every frame.</summary>
    public bool updateColors = true;

    private int[] _boneDataIndexToBoneNodeIndexArray = [];
    private TriggerFrameBone?[] _lastTriggerFrameBoneArray = [];

    public override void OnCreate()
    {
        mLocalTransform = Node;
        int count = mBoneSource.Length;
        _boneDataIndexToBoneNodeIndexArray = new int[count];
        _lastTriggerFrameBoneArray = new TriggerFrameBone?[count];
        for (int i = 0; i < count; i++)
        {
            _boneDataIndexToBoneNodeIndexArray[mBoneSource[i].boneDataIndex] = i;
            _meshQuads.Add(new MeshQuad(null, -1, -1));
            _subMeshes.Add(new SubMesh());
        }
        mAnimationStates = new AnimationStateSM?[mAnimationClips.Length];
        for (int i = 0; i < mAnimationClips.Length; i++) mAnimationStates[i] = CreateState(mAnimationClips[i]);
        CreateMeshFromStructures();
        if (mAnimation is not null) mAnimation.EventReached += OnEventReached;
    }

    public override void OnStart()
    {
        if (mAnimation is { PlayAutomatically: true }) Play(0);
    }

    /// <summary>Runs after the animation player has moved the clips on.</summary>
    public override void OnLateUpdate()
    {
        if (updateColors) UpdateColors();
    }

    public override void OnDestroy()
    {
        if (mAnimation is not null) mAnimation.EventReached -= OnEventReached;
    }

    /// <summary>Plays a clip in place of those of its layer.</summary>
    public bool Play(int clipIndex)
    {
        if (ClipIndexOK(clipIndex)) return mAnimation?.Play(mAnimationClips[clipIndex].animationName) ?? false;
        Log.Error($"Clip Index [{clipIndex}] is outside the range [0..{mAnimationClips.Length}]", this);
        return false;
    }

    /// <summary>-1 when there is none of that name.</summary>
    public int GetAnimationClipIndex(string animationName)
    {
        // Asked every frame: a search by a lambda would allocate.
        for (int i = 0; i < mAnimationClips.Length; i++)
            if (mAnimationClips[i].animationName == animationName) return i;
        return -1;
    }

    public string GetAnimationClipName(int index) => ClipIndexOK(index) ? mAnimationClips[index].animationName : "";

    public bool ClipIndexOK(int clipIndex) => clipIndex >= 0 && clipIndex < mAnimationClips.Length;

    /// <summary>The trigger that gave a node its present picture; null while it has its first.</summary>
    public TriggerFrameBone? GetLastTriggerFrameBone(int boneNodeIndex) => _lastTriggerFrameBoneArray[boneNodeIndex];

    private AnimationStateSM? CreateState(AnimationClipSM_Lite clip)
    {
        if (mAnimation?.GetState(clip.animationName) is not { } real)
        {
            Log.Error($"Could not find an animation state for the animation [{clip.animationName}]", this);
            return null;
        }
        real.Speed = clip.fps;
        real.Blend = clip.blendMode;
        real.Layer = clip.layer;
        real.Weight = clip.blendWeight;
        var state = new AnimationStateSM(real, clip.fps);
        foreach (AnimationClipBone_Lite bone in clip.bones)
        {
            bone.InitializeColorCurves();
            if (!clip.mix || !bone.mixTransform) continue;
            AnimationBone source = mBoneSource[_boneDataIndexToBoneNodeIndexArray[bone.boneDataIndex]];
            state.AddMixingTransform(source.boneTransform, false);
            state.AddMixingTransform(source.spriteTransform, false);
        }
        return state;
    }

    private void OnEventReached(ClipState state, ClipEvent reached) => AnimationEvent_Triggered(reached);
}
