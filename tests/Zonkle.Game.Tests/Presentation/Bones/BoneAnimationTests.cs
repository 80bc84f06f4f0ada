/*
 * Checks how a character made of flat quads is built into a mesh, coloured by its clips and
 * changed by trigger frames. `Make` assembles the character by hand with `Clip` and `Coloured`, on
 * a node that is inactive until its arrays are filled. `Start` activates the node, and `Run` steps
 * the host at 60 frames a second. Characters of several bones come back started, while those of
 * one bone are left for the test to adjust first.
 */
using System.Numerics;
using CustomBoneAnimation;
using Zonkle.Engine;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Game.Tests.Presentation.Bones;

public sealed class BoneAnimationTests
{
    private readonly EngineHost _host = new(new HostSettings());

    [Fact]
    public void Quads_are_drawn_from_the_back_in_runs_of_one_material()
    {
        // The greatest depth is drawn first. With the changes below the order is bone 0 (5), bone
        // 1 (4), bone 2 (3), bone 3 (0), and bone 4 is left out. Their materials a, a, b, a make
        // three runs.
        BoneAnimation animation = Make([(5, 0), (3, 0), (3, 1), (0, 0), (9, 1)], "idle");
        animation.mBoneSource[1].depth = 4;
        animation.mBoneSource[4].active = false;
        // The mesh was built when `Make` started the character, so new depths need a new build.
        animation.GenerateMesh();
        Assert.Equal(["a", "b", "a"], animation.mMaterials.Select(static material => material.Texture));
        SkinnedMesh mesh = animation.mMesh!;
        // Bones 0 and 1 share this run. A bone's four vertices start at four times its index, so
        // bone 1 begins at 4 and bone 2, in the next run, at 8.
        Assert.Equal([0, 3, 1, 3, 2, 1, 4, 7, 5, 7, 6, 5], mesh.GetTriangles(0).ToArray());
        Assert.Equal([8, 11, 9, 11, 10, 9], mesh.GetTriangles(1).ToArray());
        // Transforms lie in pairs of bone and sprite, and vertices follow the sprite: index 1 for
        // bone 0, index 3 for bone 1.
        Assert.Equal([1, 1, 1, 1, 3], mesh.BoneIndices[..5]);
    }

    [Fact]
    public void Colours_come_from_the_highest_layer_and_among_equals_from_the_first_clip()
    {
        BoneAnimation animation = Make([(0, 0)], "low", "high", "high too");
        // Puts the second and third clip on the same layer above the first. Their reds are 0.5 and
        // 0.75, and 0.5 must win because its clip comes first.
        animation.mAnimationClips[1].layer = animation.mAnimationClips[2].layer = 1;
        Start(animation);
        foreach (string name in (string[])["low", "high", "high too"]) animation.mAnimation!.GetState(name)!.Enabled = true;
        Run(0.1f);
        Assert.Equal(new Vector4(0.5f, 0f, 0f, 1f), animation.mColors[0]);
        animation.mAnimation!.Stop();
        animation.Play(0);
        Run(0.1f);
        Assert.Equal(new Vector4(0.25f, 0f, 0f, 1f), animation.mColors[0]);
    }

    /// <summary>
    /// The clip lasts 10 seconds and its state stands at 13. PingPong runs 3 seconds back from the
    /// end to 7, ClampForever stays at 10, and Loop begins again and is at 3.
    /// </summary>
    [Theory]
    [InlineData(WrapMode.PingPong, 7f)]
    [InlineData(WrapMode.ClampForever, 10f)]
    [InlineData(WrapMode.Loop, 3f)]
    public void Colours_are_taken_at_the_time_that_the_clip_shows(WrapMode wrap, float time)
    {
        BoneAnimation animation = Make([(0, 0)], "idle");
        Start(animation);
        ClipState state = animation.mAnimation!.GetState("idle")!;
        (state.WrapMode, state.Time, state.Enabled) = (wrap, 13f, true);
        animation.GetHighestLayerPlayingAnimationClip(out int clip, out float shown);
        Assert.Equal((0, time), (clip, shown));
    }

    [Fact]
    public void A_flash_ramps_as_often_as_it_is_told_and_gives_the_colour_back()
    {
        BoneAnimation animation = Make([(0, 0)], "idle");
        // A blend weight of 0 keeps the clip's red away from the bone. Otherwise its green would
        // be 0 from the start, and the ramp could not be seen.
        animation.mAnimationClips[0].bones[0].colorBlendWeightCurveSerialized = new AnimationCurveSerializable();
        animation.mAnimationClips[0].bones[0].colorBlendWeightCurveSerialized.AddKeyframe(0f, 0f, 0f, 0f);
        Start(animation);
        var red = new Vector4(1f, 0f, 0f, 1f);
        // Two ramps of half a second each from white to red. Green is near 0.5 in the middle of
        // the first, at 0.25 seconds, and of the second, at 0.75; by 1.25 both are over and white
        // is back.
        animation.mBoneColorAnimations[0].Reset(red, 0f, red, 1f, 0.5f, 2, true, Vector4.One, 0f);
        Run(0.25f);
        Assert.Equal(0.5f, animation.mColors[0].Y, 1);
        Run(0.5f);
        Assert.Equal(0.5f, animation.mColors[0].Y, 1);
        Run(0.5f);
        Assert.Equal(Vector4.One, animation.mColors[0]);
        Assert.False(animation.mBoneColorAnimations[0].Flashing);
    }

    [Fact]
    public void A_lower_clip_cannot_undo_what_a_higher_one_set_while_that_one_plays()
    {
        BoneAnimation animation = Make([(0, 0)], "low", "high");
        animation.mAnimationClips[1].layer = 1;
        Start(animation);
        animation.mAnimation!.GetState("high")!.Enabled = true;
        // The first argument is the index of the clip that the trigger belongs to: 1 is "high",
        // which is playing, and 0 is "low".
        var hide = new TriggerFrame(1, 0);
        hide.AddTriggerFrameBoneHideTexture(0);
        var show = new TriggerFrame(0, 0);
        show.AddTriggerFrameBoneMaterialChangeNew(0, 1);

        animation.AnimationEventTrigger(hide);
        animation.AnimationEventTrigger(show);
        Assert.False(animation.mBoneSource[0].visible);
        // The only bone is hidden, so no run of quads is left to draw.
        Assert.Equal(0, animation.mMesh!.SubMeshCount);
        animation.mAnimation!.Stop();
        // With "high" stopped the same trigger gets through, shows the bone and gives it the
        // second material.
        animation.AnimationEventTrigger(show);
        Assert.True(animation.mBoneSource[0].visible);
        Assert.Equal("b", Assert.Single(animation.mMaterials).Texture);
    }

    [Fact]
    public void A_new_texture_area_leaves_the_order_alone_and_hiding_excludes_every_other_change()
    {
        BoneAnimation animation = Make([(0, 0)], "idle");
        Start(animation);
        var frame = new TriggerFrame(0, 3);
        TriggerFrameBone change = frame.AddTriggerFrameBone(0);
        change.AddTriggerEventType(TRIGGER_EVENT_TYPE.ChangeTexture);
        change.uv = new UvRect(0.5f, 0.25f, 0.25f, 0.5f);
        change.upperLeft = new Vector3(-3f, 1f, 0f);
        // False means that the drawing order still holds; the new area and corner are written into
        // the mesh as it is.
        Assert.False(animation.FireTextureTrigger(change));
        // Vertex 0 is the upper left corner: x is 0.5, and y is 0.25 plus the height of 0.5.
        Assert.Equal(new Vector2(0.5f, 0.75f), animation.mMesh!.TextureCoordinates[0]);
        Assert.Equal(change.upperLeft, animation.mMesh.Vertices[0]);
        Assert.Same(change, animation.GetLastTriggerFrameBone(0));

        change.AddChangeMaterialEvent(1);
        frame.AddTriggerFrameBoneHideTexture(0);
        // Hiding drops both the texture and the material change from the frame's entry for this
        // bone.
        Assert.Equal([TRIGGER_EVENT_TYPE.HideTexture], Assert.Single(frame.triggerFrameBones).triggerEventTypes);
        Assert.True(animation.FireTextureTrigger(change));
        // The bone is already hidden, so the second call changes nothing and returns false.
        Assert.False(animation.FireTextureTrigger(change));
    }

    /// <summary>Bones of a depth and a material each, and clips that colour them red: 0.25, 0.5 ... by their order.</summary>
    private BoneAnimation Make((int Depth, int Material)[] bones, params string[] clips)
    {
        Node node = _host.Scenes.Create("Character");
        // Keeps the components from starting while their arrays are still empty.
        node.SetActive(false);
        var animation = node.Add<BoneAnimation>();
        animation.mAnimation = node.Add<AnimationPlayer>(static player => player.PlayAutomatically = false);
        animation.mRenderer = node.Add<SkinnedMeshRenderer>();
        animation.mMaterialSource = [new Material { Texture = "a" }, new Material { Texture = "b" }];
        animation.mBoneSource = [.. bones.Select((bone, i) => new AnimationBone(animation, i, i, $"Bone {i}", node, true, new BoneColor(0f, Vector4.One))
        {
            visible = true, depth = bone.Depth, materialIndex = bone.Material,
        })];
        int count = bones.Length;
        // Vertices, texture coordinates and colours have four entries for each bone, and all three
        // must agree in length.
        animation.mVertices = new Vector3[4 * count];
        animation.mUVs = new Vector2[4 * count];
        animation.mColors = [.. Enumerable.Repeat(Vector4.One, 4 * count)];
        // Bone and sprite alternate, which the bone indices of the mesh rely on: the sprite of
        // bone i is at 2i + 1.
        animation.mBoneTransforms = [.. animation.mBoneSource.SelectMany(static bone => (Node[])[bone.boneTransform, bone.spriteTransform])];
        animation.mLastBoneColor = [.. animation.mBoneSource.Select(static bone => new BoneColor(bone.boneColor))];
        animation.mLastFinalColor = [.. Enumerable.Repeat(Vector4.One, count)];
        animation.mBoneColorAnimations = [.. animation.mBoneSource.Select(static _ => new BoneColorAnimation())];
        animation.mCurrentTriggerFrameBones = [.. Enumerable.Range(0, count).Select(static i => new TriggerFrameBoneCurrent(i))];
        animation.mAnimationClips = [.. clips.Select((name, i) => Clip(animation, name, 0.25f * (i + 1)))];
        // A single bone stays inactive, so that a test can still change layers or curves before
        // the start.
        if (count > 1) Start(animation);
        return animation;
    }

    private static AnimationClipSM_Lite Clip(BoneAnimation animation, string name, float red)
    {
        animation.mAnimation!.AddClip(new TransformClip(name, 10f, WrapMode.Loop, [], []));
        return new AnimationClipSM_Lite { animationName = name, bones = [.. animation.mBoneSource.Select((_, i) => Coloured(i, red))] };
    }

    /// <summary>
    /// Keys only red, alpha and a blend weight of 1, so the clip's colour fully replaces the bone's
    /// own and green and blue come out as 0.
    /// </summary>
    private static AnimationClipBone_Lite Coloured(int index, float red)
    {
        var bone = new AnimationClipBone_Lite { boneDataIndex = index };
        bone.colorRCurveSerialized.AddKeyframe(0f, red, 0f, 0f);
        bone.colorACurveSerialized.AddKeyframe(0f, 1f, 0f, 0f);
        bone.colorBlendWeightCurveSerialized.AddKeyframe(0f, 1f, 0f, 0f);
        return bone;
    }

    private static void Start(BoneAnimation animation) => animation.Node.SetActive(true);

    private void Run(float seconds)
    {
        // Rounds to whole frames: 0.25 seconds are 15 frames.
        for (int frames = (int)MathF.Round(seconds * 60f); frames > 0; frames--) _host.RunFrame(1f / 60f);
    }
}
