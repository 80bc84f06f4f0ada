using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Tweens;
using Zonkle.Progress.Ui;

namespace Zonkle.Progress.Levels;

/// <summary>
/// The loading screen. It grows in, pulses while a white fill covers the old scene, lets the new scene load behind
/// it, and shrinks away. It keeps real time, so that a paused game can be left too.
/// </summary>
public sealed class LoadingSpinner : Component
{
    /// <summary>Seconds after which the way out is cut short.</summary>
    private const float TransitionOutAnimWaitSec = 5f;

    // Settings

    /// <summary>What grows, pulses and shrinks; the fill stays as large as the screen.</summary>
    public Node screen = null!;

    /// <summary>The wheel, and its shadow, which keeps to one side of it.</summary>
    public Node[] wheel = [];
    public SpriteRenderer whiteFillSprite = null!;
    public TextRenderer text = null!;

    [Within(0, 10)] public float startScale;
    [Within(0, 10)] public float endScale = 1f;

    /// <summary>Seconds to grow or to shrink.</summary>
    [Within(0.01, 10)] public float transitionTime;

    [Within(0.01, 10)] public float pulseTime;

    /// <summary>How much larger the pulse makes it.</summary>
    [Within(0, 10)] public float pulseAmount;

    /// <summary>Seconds from the new scene's arrival to the way out.</summary>
    [Within(0, 10)] public float transitionOutDelay;

    /// <summary>Degrees that the wheel turns in a second.</summary>
    [Within(-1000, 1000)] public float wheelSpeed;

    /// <summary>Covers the scene from its creation on and stays until told to leave.</summary>
    public bool coversAtOnce;

    // State

    private Action? _callback;
    private double _transitionStartTime;
    private double _loadLevelStartTime;
    private float _levelLoadTime;

    /// <summary>When the way out begins, and when it ends whatever happens; null for not planned.</summary>
    private double? _transitionOutTime, _forcedEndTime;

    public override void OnCreate()
    {
        if (!coversAtOnce)
        {
            Node.SetActive(false);
            return;
        }
        text.Text = LoadingWord() + "...";
        screen.LocalScale = new Vector3(endScale, endScale, 1f);
    }

    /// <summary>Shows the screen and calls back once it covers the old scene.</summary>
    public void DoTransitionIn(Action callback)
    {
        _callback = callback;
        _transitionOutTime = _forcedEndTime = null;
        _transitionStartTime = Clock.RealTime;
        Node.SetActive(true);
        text.Text = LoadingWord() + "...";
        screen.StopTweens();
        Host.Sound.Post("Play_Loading_Screen_In", Node);
        // The dialog that started the load stays until this screen covers it, or the board that the player has just finished would show again.
        foreach (DialogFrame dialog in Host.Scenes.FindComponents<DialogFrame>()) dialog.Linger(transitionTime + pulseTime);
        SetFill(0f);
        screen.LocalScale = new Vector3(startScale, startScale, 1f);
        screen.TweenScaleTo(new Vector3(endScale, endScale, 1f), transitionTime).IgnoringTimeScale().OnComplete(Pulse);
    }

    /// <summary>Hides the screen.</summary>
    public void DoTransitionOut()
    {
        screen.StopTweens();
        if (!Node.ActiveInTree)
        {
            ZDebug.LogError("[DoTransitionOut] Try to tranisiton out whem gameobject is inactive, Rejecting !");
            return;
        }
        _transitionOutTime = null;
        _forcedEndTime = Clock.RealTime + TransitionOutAnimWaitSec;
        Host.Sound.Post("Play_Loading_Screen_Out", Node);
        screen.TweenScaleTo(new Vector3(startScale, startScale, 1f), transitionTime).Eased(Ease.InExpo).IgnoringTimeScale().OnComplete(End);
        screen.TweenValue(1f, 0f, transitionTime, SetFill).IgnoringTimeScale();
    }

    public override void OnSceneLoaded(string sceneName)
    {
        if (coversAtOnce) return;
        _levelLoadTime = (float)(Clock.RealTime - _loadLevelStartTime);
        _transitionOutTime = Clock.RealTime + transitionOutDelay;
    }

    public override void OnUpdate()
    {
        foreach (Node part in wheel) part.LocalEuler += new Vector3(0f, 0f, wheelSpeed * Clock.RealDelta);
        if (Clock.RealTime >= _transitionOutTime) DoTransitionOut();
        else if (Clock.RealTime >= _forcedEndTime) End();
    }

    /// <summary>The string tables may not be there yet, so the one word is known here.</summary>
    private static string LoadingWord()
    {
        if (Platform.GetCurrentLocale() == "pt-BR") return "Carregando";
        return Platform.GetCurrentLanguage() switch
        {
            "German" => "Laden",
            "French" => "Chargement",
            "Italian" => "Caricamento",
            "Spanish" => "Cargando",
            _ => "Loading",
        };
    }

    private void Pulse()
    {
        screen.TweenValue(0f, 1f, pulseTime, SetFill).IgnoringTimeScale();
        screen.TweenPunchScale(new Vector3(pulseAmount, pulseAmount, 0f), pulseTime).IgnoringTimeScale().OnComplete(Covered);
    }

    private void Covered()
    {
        _loadLevelStartTime = Clock.RealTime;
        // Dialogs that were only kept in sight until now must go: otherwise they might still fade out over the new scene.
        foreach (DialogFrame dialog in Host.Scenes.FindComponents<DialogFrame>()) dialog.GoUnseen();
        Action? load = _callback;
        _callback = null;
        load?.Invoke();
    }

    private void End()
    {
        _forcedEndTime = null;
        screen.StopTweens();
        Node.SetActive(false);
        ZDebug.LogWarning($"---------- LEVEL TRANSITION TOOK {(float)(Clock.RealTime - _transitionStartTime)} ({_levelLoadTime}) SECONDS ----------");
    }

    private void SetFill(float alpha) => whiteFillSprite.Color = whiteFillSprite.Color.WithAlpha(alpha);
}
