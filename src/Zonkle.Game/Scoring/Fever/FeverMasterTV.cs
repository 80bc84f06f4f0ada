using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>A small screen on which the Master lives through the last shot.</summary>
public sealed class FeverMasterTV : Component
{
    private const float SetupTime = 0.1f;

    private CharacterAnimation? _characterAnimation;
    private TaskHandle? _playing;

    public Node characterRoot = null!;

    /// <summary>Between the screen's back and its frame.</summary>
    public int characterQueue = 3032;

    private SlideInAndOut? Slide => Get<SlideInAndOut>();

    public void OnFeverNervous()
    {
        Slide?.SlideIn();
        PlayAnimation(CharacterAnimation.State.FeverNervous);
    }

    public void OnFeverHit() => PlayAnimation(CharacterAnimation.State.FeverExcited);

    public void OnFeverMiss() => PlayAnimation(CharacterAnimation.State.FeverDisappointed);

    public void PlayAnimation(CharacterAnimation.State state)
    {
        _playing?.Stop();
        if (_characterAnimation.Alive() is null)
        {
            OnAnimationComplete(state);
            return;
        }
        if (!Node.ActiveSelf)
        {
            if (Slide is { } slide) slide.SlideIn(false);
            else Node.SetActive(true);
        }
        _playing = StartTask(Play(_characterAnimation!, state));
    }

    /// <summary>Puts the current Master's character behind the glass.</summary>
    public void SetupCharacter(Template? template)
    {
        if (_characterAnimation.Alive() is { } previous) Host.Destroy(previous.Node);
        _characterAnimation = null;
        if (template is null) return;
        // The character can set itself up only while it is active, so the screen waits out of sight.
        Slide?.MoveToStart();
        Node.SetActive(true);
        characterRoot.SetActive(true);
        Node character = template.Instantiate(characterRoot);
        character.Layer = Node.Layer;
        _characterAnimation = character.GetBelow<CharacterAnimation>(includeInactive: true);
        _characterAnimation?.SetRenderQueue(characterQueue);
        this.InvokeAsync(SetupTime, () =>
        {
            characterRoot.SetActive(false);
            Node.SetActive(false);
        });
    }

    private IEnumerator<Wait> Play(CharacterAnimation animation, CharacterAnimation.State state)
    {
        characterRoot.SetActive(true);
        float seconds = animation.Play(state);
        if (state == CharacterAnimation.State.FeverNervous) yield break;
        yield return Wait.Seconds(seconds);
        if (animation.GetState() == state) animation.Play(CharacterAnimation.State.FeverIdle);
        OnAnimationComplete(state);
    }

    private void OnAnimationComplete(CharacterAnimation.State state)
    {
        if (state is not (CharacterAnimation.State.FeverExcited or CharacterAnimation.State.FeverDisappointed)) return;
        if (Slide is { } slide && Node.ActiveSelf) slide.SlideOut(SwitchFeverCameraOff);
        else SwitchFeverCameraOff();
    }

    /// <summary>Tells that the close-up is over: the offers before a loss wait until this camera is off.</summary>
    private static void SwitchFeverCameraOff() => Managers.objectRegistry.feverUICamera.Enabled = false;
}
