using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Dialogs;

/// <summary>
/// Takes the cannon's character into a dialog, where it goes on living between two widgets, and puts it back exactly as
/// it was.
/// </summary>
public sealed class DialogCharacter : Component
{
    /// <summary>The character stands in front of this one and behind those of greater depth.</summary>
    public SpriteWidget targetWidget = null!;

    /// <summary>Where it stands; or the panel's rim, for one that looks over it.</summary>
    public Node characterPlaceholder = null!;

    public RigStance stance = RigStance.Standing;

    /// <summary>The borders that frame the character, filled as far as his own template says.</summary>
    public SpriteWidget? leftBorder;
    public SpriteWidget? rightBorder;

    private CharacterAnimation? _character;
    private Node? _originalCharacterParent;
    private Vector3 _originalCharacterPos;
    private Vector3 _originalCharacterScale;
    private CharacterAnimation.State _originalCharacterState;
    private bool _wasBossCharacter;

    /// <summary>The light that the character's template gives him; white without a character.</summary>
    public Color LightColor => _character?.lightColor ?? Color.White;

    private static ShooterCharacter? Rider => Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>();

    public override void OnCreate() => Node.Require<DialogFrame>().OnGone += Restore;

    public void Show()
    {
        if (Rider?.GetCharacterAnimation().Alive() is not { Node.Parent: { } root } character) return;
        Restore();
        _character = character;
        character.ground = targetWidget;
        _originalCharacterState = character.GetState();
        // On the cannon a boss is only calm or angry; as the winner of a duel he may rejoice.
        _wasBossCharacter = character.isBossCharacter;
        character.isBossCharacter = false;
        _originalCharacterParent = root.Parent;
        _originalCharacterPos = root.LocalPosition;
        _originalCharacterScale = root.LocalScale;
        root.SetParent(characterPlaceholder, keepWorldPose: false);
        root.LocalPosition = Vector3.Zero;
        if (character.Get<CharacterRig>() is { } rig) rig.Stance = stance;
        (float left, float right) = character.GetBordersValue();
        if (leftBorder is not null) leftBorder.Fill = left;
        if (rightBorder is not null) rightBorder.Fill = right;
    }

    /// <summary>Shows the character with a flourish.</summary>
    public void Enter()
    {
        Show();
        Rider?.PlayEntrance();
    }

    /// <summary>Shows a mood once; then the character is calm.</summary>
    public void Play(CharacterAnimation.State state)
    {
        if (_character?.Node.Require<AnimationPlayer>() is not { } player) return;
        // The first clip of a character that nobody has seen yet would end the mood.
        player.PlayAutomatically = false;
        Rider?.PlayAnimationState(state, true);
        player.PoseNow();
    }

    public void Restore()
    {
        if (_character.Alive() is not { Node.Parent: { } root } character) return;
        character.ground = null;
        character.SetRenderQueue(-1);
        character.isBossCharacter = _wasBossCharacter;
        if (character.Get<CharacterRig>() is { } rig) rig.Stance = RigStance.OnCannon;
        root.SetParent(_originalCharacterParent, keepWorldPose: false);
        root.LocalScale = _originalCharacterScale;
        root.LocalPosition = _originalCharacterPos;
        if (_originalCharacterState != CharacterAnimation.State.Unknown) character.Play(_originalCharacterState);
        _character = null;
    }
}
