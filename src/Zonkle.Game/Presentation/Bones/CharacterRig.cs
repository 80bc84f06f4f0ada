namespace CustomBoneAnimation;

/// <summary>Builds the character of a rig file on its node, just before the components that show it are created.</summary>
[ExecutionOrder(-50)]
public sealed class CharacterRig : Component
{
    /// <summary>The file in content/characters.</summary>
    public string character = "";

    private readonly List<Node> unmirrored = [];
    private BoneAnimation? animation;

    public CharacterRigFile File { get; private set; } = new();

    /// <summary>On its own feet instead of in its seat.</summary>
    public bool IsStanding
    {
        get;
        set
        {
            field = value;
            ShowStance();
        }
    }

    public override void OnCreate()
    {
        File = Host.Content.ReadRecord<CharacterRigFile>($"characters/{character}.json");
        animation = Node.Require<BoneAnimation>();
        animation.mAnimation = Node.Require<AnimationPlayer>();
        animation.mRenderer = Node.Require<SkinnedMeshRenderer>();
        new CharacterRigBuilder(character, File, animation).Build();
        ShowStance();
        for (int i = 0; i < File.Bones.Count; i++)
            if (File.Bones[i].Unmirrored) unmirrored.Add(animation.mBoneSource[i].spriteTransform);
    }

    public override void OnLateUpdate()
    {
        float side = Node.WorldScale.X < 0f ? -1f : 1f;
        foreach (Node sprite in unmirrored)
            if (sprite.LocalScale.X != side) sprite.LocalScale = new Vector3(side, 1f, 1f);
    }

    private void ShowStance()
    {
        if (animation is null) return;
        RigStance other = IsStanding ? RigStance.Seated : RigStance.Standing;
        for (int i = 0; i < File.Bones.Count; i++) animation.mBoneSource[i].active = File.Bones[i].Stance != other;
        animation.GenerateMesh();
    }
}
