/*
 * Turns rig data into the nodes, vertex arrays, clips and trigger frames that BoneAnimation and
 * its player use. Build makes the bones first, in file order, because a child reads its parent's
 * origin, joint and node, and clips look bones up by name. For each clip, poses and cues then
 * become trigger frames for the sprites and curves for the movement. _triggers and _materials grow
 * along the way and are referred to by index, so their order must not change. Mistakes found in
 * the rig throw an exception that names its file.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>Turns a rig file into the records that a <see cref="BoneAnimation"/> plays.</summary>
internal sealed class CharacterRigBuilder(string character, CharacterRigFile rig, BoneAnimation animation)
{
    private readonly Dictionary<string, int> _indices = [];
    /// <summary>
    /// The point, in the rig's pixels with y downward, from which a bone's sprites and joint are
    /// measured.
    /// </summary>
    private readonly Vector2[] _origins = new Vector2[rig.Bones.Count];
    /// <summary>
    /// The point that a bone turns about, in the same pixels as _origins.
    /// </summary>
    private readonly Vector2[] _joints = new Vector2[rig.Bones.Count];
    private readonly List<Material> _materials = [];
    private readonly Dictionary<int, int> _materialsByPage = [];
    private readonly List<TriggerFrame> _triggers = [];

    /// <summary>For each bone the sprites that moods and clips give it; if there are any, each clip must state its own.</summary>
    private readonly string[][] _otherSprites = [.. rig.Bones.Select(bone => OtherSprites(rig, bone.Name).Distinct().ToArray())];

    private readonly SpriteLibrary _library = animation.Host.Service<SpriteLibrary>();

    public void Build()
    {
        int count = rig.Bones.Count;
        animation.mVertices = new Vector3[4 * count];
        animation.mUVs = new Vector2[4 * count];
        animation.mColors = new Vector4[4 * count];
        animation.mBoneSource = new AnimationBone[count];
        animation.mBoneTransforms = new Node[2 * count];
        for (int i = 0; i < count; i++) BuildBone(i, rig.Bones[i]);

        Array.Fill(animation.mColors, Vector4.One);
        animation.mLastBoneColor = [.. animation.mBoneSource.Select(static bone => new BoneColor(bone.boneColor))];
        // White matches the fill of mColors above, so SetBoneColor may skip a bone that is white
        // from the start.
        animation.mLastFinalColor = [.. animation.mBoneSource.Select(static _ => Vector4.One)];
        animation.mBoneColorAnimations = [.. animation.mBoneSource.Select(static _ => new BoneColorAnimation())];
        animation.mCurrentTriggerFrameBones = [.. animation.mBoneSource.Select(static bone => new TriggerFrameBoneCurrent(bone.boneNodeIndex))];
        // Must come after the bones and before the next two lines: building clips adds to both
        // _triggers and _materials, which are copied there.
        animation.mAnimationClips = [.. rig.Clips.Select(BuildClip)];
        animation.triggerFrames = [.. _triggers];
        animation.mMaterialSource = [.. _materials];
    }

    private void BuildBone(int index, RigBone bone)
    {
        if (!_indices.TryAdd(bone.Name, index)) throw Mistake($"two bones are named '{bone.Name}'");
        // Finds only bones already entered, hence the rule that parents come first.
        int parent = bone.Parent == "" ? -1 : IndexOf(bone.Parent);
        Sprite? sprite = bone.Sprite == "" ? null : Find(bone.Sprite);
        _origins[index] = bone.Origin ?? (parent < 0 ? Vector2.Zero : _origins[parent]);
        // A joint is measured from the origin: origin (100, 50) and joint (10, 20) give (110, 70).
        // Without one, the bone turns about its sprite's source point.
        _joints[index] = _origins[index] + (bone.Joint ?? (sprite is null ? Vector2.Zero : Source(sprite)));

        Node above = parent < 0 ? animation.Node : animation.mBoneSource[parent].boneTransform;
        // Earlier bones get greater depths and so lie further back: three bones get 3, 2 and 1,
        // all above the -1 that GenerateMesh gives hidden quads.
        var made = new AnimationBone(animation, index, index, bone.Name, above, true, new BoneColor(0f, Vector4.One))
        {
            visible = sprite is not null && !bone.Hidden,
            materialIndex = sprite is null ? -1 : MaterialOf(sprite),
            depth = rig.Bones.Count - index,
        };
        // Local to the parent's joint: from (100, 50) to (110, 70) is 10 pixels right and 20 down.
        made.boneTransform.LocalPosition = ToUnits(_joints[index] - (parent < 0 ? Vector2.Zero : _joints[parent]));
        made.boneTransform.LocalScale = new Vector3(bone.Size, bone.Size, 1f);
        animation.mBoneSource[index] = made;
        (animation.mBoneTransforms[2 * index], animation.mBoneTransforms[2 * index + 1]) = (made.boneTransform, made.spriteTransform);
        if (sprite is null) return;
        TriggerFrameBone picture = PictureOf(index, sprite);
        animation.SetVertexData(4 * index, picture.upperLeft, picture.bottomLeft, picture.bottomRight, picture.upperRight);
        animation.SetBoneUV(4 * index, picture.uv);
    }

    private AnimationClipSM_Lite BuildClip(KeyValuePair<string, RigClip> named, int clipIndex)
    {
        (string name, RigClip clip) = named;
        // Called only for its check, so that a misspelt bone name throws instead of being passed
        // over.
        foreach (string bone in clip.Moves.Keys) IndexOf(bone);

        // The opening pose becomes a cue of its own in front of the others, so that pictures and
        // mood both start from it.
        var cues = new List<RigCue> { new() { Pose = clip.Pose } };
        cues.AddRange(clip.Cues);
        var events = new List<ClipEvent>();
        foreach (RigCue cue in cues)
        {
            var frame = new TriggerFrame(clipIndex, (int)MathF.Round(cue.At * rig.Fps));
            // A picture stays until another trigger changes it, so a pose states the sprite of
            // each bone that some pose or cue can change, even where that is the bone's usual one.
            if (cue.Pose is { } pose)
                for (int i = 0; i < rig.Bones.Count; i++)
                    if (_otherSprites[i].Length > 0) Show(frame, i, SpriteIn(pose, rig.Bones[i]));
            // Comes after the pose, so that a sprite named by the cue replaces the pose's picture
            // for that bone.
            foreach ((string bone, string sprite) in cue.Show) Show(frame, IndexOf(bone), sprite);
            // The count is read before the frame is added and is thus the frame's index in
            // triggerFrames; the other way round it would be one too high.
            events.Add(new ClipEvent(frame.frame, _triggers.Count));
            _triggers.Add(frame);
        }

        // Finished tracks are kept in the rig by clip name, so building from the same rig object
        // again skips the curves. Their paths are relative to the character's node, which lets
        // them be reused.
        if (!rig.Tracks.TryGetValue(name, out List<TransformTrack>? tracks))
        {
            tracks = [];
            for (int i = 0; i < rig.Bones.Count; i++)
                if (Moves(rig.Bones[i].Name)) AddTracks(tracks, i, clip, cues);
            rig.Tracks.Add(name, tracks);
        }
        // Length, events and keys count in frames; BoneAnimation later sets the state's speed to
        // the frame rate, which brings them back to seconds.
        animation.mAnimation!.AddClip(new TransformClip(name, clip.Seconds * rig.Fps, clip.Wrap, tracks, events)).Sudden = clip.Sudden;
        return new AnimationClipSM_Lite
        {
            animationName = name,
            fps = rig.Fps,
            wrapMode = clip.Wrap,
            bones = [.. rig.Bones.Select((_, i) => Uncoloured(i))],
        };
    }

    // Pictures

    private void Show(TriggerFrame frame, int index, string sprite)
    {
        // An empty name means that the bone shows nothing.
        if (sprite == "")
        {
            frame.AddTriggerFrameBoneHideTexture(index);
            return;
        }
        TriggerFrameBone picture = PictureOf(index, Find(sprite));
        // Leaves one picture for each bone in a frame: the last one shown.
        frame.triggerFrameBones.RemoveAll(other => other.boneNodeIndex == index);
        TriggerFrameBone change = frame.AddTriggerFrameBone(index);
        change.AddTriggerEventType(TRIGGER_EVENT_TYPE.ChangeTexture);
        (change.upperLeft, change.bottomLeft, change.bottomRight, change.upperRight) =
            (picture.upperLeft, picture.bottomLeft, picture.bottomRight, picture.upperRight);
        change.uv = picture.uv;
        // If one of the bone's sprites needs another material than its first, each picture must
        // state its own, even the first material, since an earlier trigger may have left a
        // different one.
        if (_otherSprites[index].Any(other => other != "" && MaterialOf(Find(other)) != animation.mBoneSource[index].materialIndex))
            change.AddChangeMaterialEvent(picture.materialIndex);
    }

    /// <summary>Corners and texture area of a sprite on a bone: it lies where it was drawn, whatever point it is turned about.</summary>
    private TriggerFrameBone PictureOf(int index, Sprite sprite)
    {
        // Cancels the joint's offset: with origin (100, 50) and source (10, 20), a joint at (110,
        // 70) gives no shift, and one at (100, 50) gives 10 pixels right and 20 down.
        Vector3 shift = ToUnits(_origins[index] + Source(sprite) - _joints[index]);
        Bounds drawn = sprite.Drawn;
        // Here y runs downward, but upward in UvRect, so the lower edge is 1 - high.Y: a y range
        // from 0.5 to 0.75 starts at 0.25 and is 0.25 high.
        Vector2 low = sprite.TextureMin, high = sprite.TextureMax;
        return new TriggerFrameBone(index)
        {
            upperLeft = shift + new Vector3(drawn.Min.X, drawn.Max.Y, 0f),
            bottomLeft = shift + new Vector3(drawn.Min, 0f),
            bottomRight = shift + new Vector3(drawn.Max.X, drawn.Min.Y, 0f),
            upperRight = shift + new Vector3(drawn.Max, 0f),
            uv = new UvRect(low.X, 1f - high.Y, high.X - low.X, high.Y - low.Y),
            materialIndex = MaterialOf(sprite),
        };
    }

    /// <summary>
    /// Drops nulls, which mean that a pose or cue says nothing about the bone, but keeps empty
    /// names, which hide it.
    /// </summary>
    private static IEnumerable<string> OtherSprites(CharacterRigFile rig, string bone) =>
        rig.Poses.Values.Select(pose => pose.GetValueOrDefault(bone)?.Sprite).OfType<string>()
            .Concat(rig.Clips.Values.SelectMany(static clip => clip.Cues).Select(cue => cue.Show.GetValueOrDefault(bone)).OfType<string>());

    /// <summary>
    /// The pose's sprite comes first; without one the bone goes back to its usual look, which is
    /// none for a hidden bone.
    /// </summary>
    private string SpriteIn(string pose, RigBone bone) =>
        PartOf(pose, bone.Name).Sprite ?? (bone.Hidden ? "" : bone.Sprite);

    /// <summary>
    /// Sprites of one page share a material, which lets GenerateMesh join neighbouring quads.
    /// </summary>
    private int MaterialOf(Sprite sprite)
    {
        // The texture itself is loaded when the character is first seen.
        if (_materialsByPage.TryGetValue(sprite.Source.Page, out int index)) return index;
        _materials.Add(new Material { Texture = sprite.Name, Queue = -1 });
        return _materialsByPage[sprite.Source.Page] = _materials.Count - 1;
    }

    /// <summary>
    /// A leading slash gives the full library name; other names get the rig's prefix.
    /// </summary>
    private Sprite Find(string name) => _library.Get(name.StartsWith('/') ? name[1..] : rig.Sprites + name);

    private static Vector2 Source(Sprite sprite) => new(sprite.Source.SourceX, sprite.Source.SourceY);

    // Movement

    /// <summary>Whether any mood or clip moves the bone; then each clip must, or it would keep the place of the last one.</summary>
    private bool Moves(string bone) =>
        rig.Poses.Values.Any(pose => pose.ContainsKey(bone)) || rig.Clips.Values.Any(clip => clip.Moves.ContainsKey(bone));

    private void AddTracks(List<TransformTrack> tracks, int index, RigClip clip, List<RigCue> cues)
    {
        RigBone bone = rig.Bones[index];
        Node node = animation.mBoneSource[index].boneTransform;
        // Cuts off the character's own path and the separator after it.
        string path = node.Path[(animation.Node.Path.Length + 1)..];
        RigMove move = clip.Moves.GetValueOrDefault(bone.Name) ?? new RigMove();
        const float unit = 1f / Sprite.PixelsPerUnit;
        // A key's value is rest + factor * (mood + motion). X and Y start from the built position;
        // the negative factors turn the rig's downward y and its turning direction into the
        // engine's.
        Add(TransformProperty.X, node.LocalPosition.X, unit, static part => part.X, move.X);
        Add(TransformProperty.Y, node.LocalPosition.Y, -unit, static part => part.Y, move.Y);
        Add(TransformProperty.Angle, 0f, -1f, static part => part.Turn, move.Turn);
        // Size scales both axes alike, while Wide and Tall stretch one: a part size of 1 plus a
        // Wide of 0.1 on a bone of size 2 gives 2.2.
        Add(TransformProperty.ScaleX, 0f, bone.Size, static part => part.Size, move.Wide);
        Add(TransformProperty.ScaleY, 0f, bone.Size, static part => part.Size, move.Tall);

        void Add(TransformProperty property, float rest, float factor, Func<RigPart, float> ofPart, float[] pairs)
        {
            Curve mood = MoodCurve(cues, pose => ofPart(PartOf(pose, bone.Name)));
            Curve motion = MotionCurve(pairs, move.Lag, clip);
            // The sum is sampled wherever either curve has a key; the set sorts the times and
            // drops equal ones.
            var times = new SortedSet<float>(mood.Keys.Concat(motion.Keys).Select(static key => key.Time));
            tracks.Add(new TransformTrack(path, property, Curve.Smooth(
                [.. times.Select(time => (time * rig.Fps, rest + factor * (mood.Evaluate(time) + motion.Evaluate(time))))])));
        }
    }

    /// <summary>The mood's value over a clip. Each new mood is overshot a little and settled into.</summary>
    private static Curve MoodCurve(List<RigCue> cues, Func<string, float> valueOf)
    {
        var points = new List<(float, float)>();
        float value = 0f;
        foreach (RigCue cue in cues)
        {
            // Such a cue changes sprites only, so the mood goes on.
            if (cue.Pose is null) continue;
            float next = valueOf(cue.Pose);
            if (points.Count > 0 && next != value)
            {
                // Holds the old value up to the cue. From 0 to 10 at 2 s with an Over of 0.4, the
                // keys are 0 at 2, 11.8 at 2.22 and 10 at 2.4.
                points.Add((cue.At, value));
                points.Add((cue.At + cue.Over * 0.55f, value + (next - value) * 1.18f));
                points.Add((cue.At + cue.Over, next));
            }
            else if (points.Count == 0) points.Add((0f, next));
            value = next;
        }
        return Curve.Smooth(points);
    }

    private Curve MotionCurve(float[] pairs, float lag, RigClip clip)
    {
        if (pairs.Length % 2 != 0) throw Mistake("a list of movement needs a value after each time");
        // A loop gets the rounds before and after it, too: they give its ends their slope and fill the gap that a lag leaves. After a
        // somersault the next round goes on from the full turn.
        int rounds = clip.Wrap == WrapMode.Loop && pairs.Length > 2 ? 1 : 0;
        // Only whole turns carry over: a rise of 370 gives 360, and one of less than half a turn
        // gives 0.
        float turns = rounds == 0 ? 0f : 360f * MathF.Round((pairs[^1] - pairs[1]) / 360f);
        var points = new List<(float Time, float Value)>();
        for (int round = -rounds; round <= rounds; round++)
        {
            for (int i = 0; i < pairs.Length; i += 2)
            {
                float time = pairs[i] + lag + round * clip.Seconds;
                // Keeps times rising where rounds meet. With keys at 0 and 1 in a 1 s loop and a
                // lag of 0.1, both rounds have a key at 0.1, and the earlier round's stays.
                if (points.Count == 0 || time > points[^1].Time + 1e-4f) points.Add((time, pairs[i + 1] + round * turns));
            }
        }
        return Curve.Smooth(points);
    }

    private RigPart PartOf(string pose, string bone)
    {
        if (pose == "") return new RigPart();
        if (!rig.Poses.TryGetValue(pose, out Dictionary<string, RigPart>? parts)) throw Mistake($"there is no pose '{pose}'");
        // Checks all names in the pose, so that a misspelt bone throws instead of having no
        // effect.
        foreach (string name in parts.Keys) IndexOf(name);
        return parts.GetValueOrDefault(bone) ?? new RigPart();
    }

    private int IndexOf(string bone) => _indices.TryGetValue(bone, out int index)
        ? index
        : throw Mistake($"there is no bone '{bone}' (a parent must come before its children)");

    private InvalidOperationException Mistake(string what) => new($"characters/{character}.json: {what}.");

    /// <summary>
    /// Rig pixels count y downward and units count it upward, hence the minus.
    /// </summary>
    private static Vector3 ToUnits(Vector2 pixels) => new Vector3(pixels.X, -pixels.Y, 0f) / Sprite.PixelsPerUnit;

    private static AnimationClipBone_Lite Uncoloured(int index)
    {
        var bone = new AnimationClipBone_Lite { boneDataIndex = index };
        // The only weight key is 0, so these clips leave the bones' colours alone.
        bone.colorBlendWeightCurveSerialized.AddKeyframe(0f, 0f, 0f, 0f);
        return bone;
    }
}
