using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Dialogs;

/// <summary>A Master leans on the counter and speaks. If the next words are his, too, he stays for them.</summary>
public sealed class MasterDialog : Component, IMasterDialog
{
    private const float BubblePop = 0.08f;

    // What the template holds

    /// <summary>Where the Master stands, and how large.</summary>
    public Node masterSpritePlaceholder = null!;

    /// <summary>The Master's hands lie on it.</summary>
    public SpriteWidget counter = null!;

    /// <summary>Shines behind the Master, in his colour.</summary>
    public SpriteWidget light = null!;

    public Node speechBubble = null!;
    public Label speechBubbleTextMesh = null!;
    public Label buttonTextMesh = null!;

    // State

    private Action? _dismissAction;
    private Template? _speaker;
    private CharacterAnimation? _character;
    private TaskHandle? _gestures;

    // Set up by the owner

    /// <summary>Takes the words from the string tables, by the level and their place in the talk.</summary>
    public void InitializeFrom(MasterDialogData data, int index)
    {
        string key = $"master_dialog_{Managers.boardManager.levelDescriptiveName}_{index}";
        Speak(data, $"{key}_text", $"{key}_btn");
    }

    public void InitializeFromData(MasterDialogData data) => Speak(data, data.speechBubbleText, data.buttonText);

    public void SetDismissAction(Action action) => _dismissAction = action;

    private void Speak(MasterDialogData data, string textKey, string buttonKey)
    {
        speechBubbleTextMesh.Text = DialogManager.Localized(textKey);
        buttonTextMesh.Text = DialogManager.Localized(buttonKey);
        bool isNew = _speaker != data.masterSpritePrefab;
        if (isNew) Show(data.masterSpritePrefab);
        if (_dismissAction is not null) speechBubble.Pop(BubblePop);
        _gestures?.Stop();
        _gestures = StartTask(Gesture(isNew ? CharacterAnimation.State.ShooterIdle : CharacterAnimation.State.ShooterExcited));
    }

    private void Show(Template master)
    {
        if (_character is not null) Host.Destroy(_character.Node);
        _speaker = master;
        Node node = master.Instantiate(masterSpritePlaceholder.Parent);
        node.LocalPosition = masterSpritePlaceholder.LocalPosition;
        node.LocalScale = masterSpritePlaceholder.LocalScale;
        node.Require<CharacterRig>().Stance = RigStance.AtCounter;
        // If his first clip began by itself, it would end the mood in which he begins to speak.
        node.Require<AnimationPlayer>().PlayAutomatically = false;
        _character = node.Require<CharacterAnimation>();
        _character.ground = counter;
        light.Color = _character.lightColor;
    }

    private IEnumerator<Wait> Gesture(CharacterAnimation.State mood)
    {
        yield return Wait.Seconds(_character!.Play(mood));
        while (true)
        {
            yield return Wait.Seconds(_character.Play(CharacterAnimation.State.ShooterIdle));
            yield return Wait.Seconds(_character.Play(CharacterAnimation.State.ShooterIdleVariation));
        }
    }

    // Called by the template

    public void OnButtonRelease() => _dismissAction?.Invoke();

    public void OnBackButtonClicked() => Managers.boardManager.LeaveTalk();
}
