/*
 * Loads a character's rig and has CharacterRigBuilder fill the BoneAnimation beside it. This must
 * happen before BoneAnimation's own OnCreate, which reads the bones and clips and looks the clips
 * up in the player. Later it chooses the bones to draw for a stance and keeps unmirrored sprites
 * the right way round.
 */
using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>Builds the character of a rig file on its node, just before the components that show it are created.</summary>
[ExecutionOrder(-50)]
public sealed class CharacterRig : Component
{
    /// <summary>The file in content/characters.</summary>
    public string character = "";

    private readonly List<Node> _unmirrored = [];
    private BoneAnimation? _animation;

    public CharacterRigFile File { get; private set; } = new();

    public RigStance Stance
    {
        get;
        set
        {
            field = value;
            ShowStance();
        }
    } = RigStance.OnCannon;

    public override void OnCreate()
    {
        File = Host.Content.ReadRecord<CharacterRigFile>($"characters/{character}.json");
        _animation = Node.Require<BoneAnimation>();
        _animation.mAnimation = Node.Require<AnimationPlayer>();
        _animation.mRenderer = Node.Require<SkinnedMeshRenderer>();
        new CharacterRigBuilder(character, File, _animation).Build();
        ShowStance();
        for (int i = 0; i < File.Bones.Count; i++)
            if (File.Bones[i].Unmirrored) _unmirrored.Add(_animation.mBoneSource[i].spriteTransform);
    }

    public override void OnLateUpdate()
    {
        // On a flipped character the sprite is flipped once more, and -1 times -1 shows it
        // unmirrored.
        float side = Node.WorldScale.X < 0f ? -1f : 1f;
        foreach (Node sprite in _unmirrored)
            if (sprite.LocalScale.X != side) sprite.LocalScale = new Vector3(side, 1f, 1f);
    }

    private void ShowStance()
    {
        // A stance set before OnCreate is only stored; OnCreate then shows it.
        if (_animation is null) return;
        for (int i = 0; i < File.Bones.Count; i++) _animation.mBoneSource[i].active = IsShown(File.Bones[i].Stance);
        _animation.GenerateMesh();
    }

    /// <summary>
    /// Seated bones show in each stance but Standing, so on the cannon too.
    /// </summary>
    private bool IsShown(RigStance stance) => stance is RigStance.Any || stance == Stance || (stance is RigStance.Seated && Stance is not RigStance.Standing);
}
