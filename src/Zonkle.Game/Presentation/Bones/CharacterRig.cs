using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>Builds the character of a rig file on its node, just before the components that show it are created.</summary>
[ExecutionOrder(-50)]
public sealed class CharacterRig : Component
{
    /// <summary>The file in content/characters.</summary>
    public string character = "";

    public CharacterRigFile File { get; private set; } = new();

    public override void OnCreate()
    {
        File = Host.Content.ReadRecord<CharacterRigFile>($"characters/{character}.json");
        var animation = Node.Require<BoneAnimation>();
        animation.mAnimation = Node.Require<AnimationPlayer>();
        animation.mRenderer = Node.Require<SkinnedMeshRenderer>();
        new CharacterRigBuilder(character, File, animation).Build();
    }
}
