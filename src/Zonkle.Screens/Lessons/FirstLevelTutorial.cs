using Zonkle.Engine.Input;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Lessons;

/// <summary>
/// The first level's lesson: the player drags until the cannon has swung, and taps to fire. In a variant he watches how
/// it is done.
/// </summary>
public sealed class FirstLevelTutorial : Component, ABTestable
{
    private const string ABTestVariableFUETutorialType = "use_active_input_fue_tutorial";
    private const string PassiveTutorial = "PassiveInputTutorial";
    private const string SwipeToAimLocalizationID = "FUESwipeToAim";
    private const string TapToFireLocalizationID = "FUETapToFire";

    // Settings

    public Node swipeHand = null!;
    public Node tapHands = null!;

    /// <summary>The light round the cannon.</summary>
    public Node bgGlow = null!;

    /// <summary>Keeps fingers off the board until the lesson starts.</summary>
    public Node inputBlocker = null!;

    public TextRenderer fueText = null!;

    /// <summary>How far from straight down the cannon must have pointed, in degrees.</summary>
    [Within(0, 90)]
    public float swipeAngleThreshold = 30f;

    /// <summary>The player himself aims and fires; otherwise he is shown.</summary>
    public bool useActiveInputTutorial = true;

    // State

    private Node _shooterTransform = null!;
    private TouchTargetController _touchTarget = null!;
    private PanGesture _pan = null!;
    private ReleaseGesture _release = null!;
    private bool _tutorialTriggered;
    private float _widestAngle;

    // Life cycle

    public override void OnStart()
    {
        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.objectivesManager.loopHighlight = useActiveInputTutorial;
        SharedManagers.abTestManager.RegisterTestable(this);
        _shooterTransform = Managers.objectRegistry.primaryShooter.rotationPoint;
        _touchTarget = Managers.objectRegistry.touchTarget;
        _pan = _touchTarget.Node.Require<PanGesture>();
        _release = _touchTarget.Node.Require<ReleaseGesture>();
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    public string GetABTestResourceID() => ABTestVariableFUETutorialType;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableFUETutorialType, out string? isActive)) ABTestManager.TryConvertValueAbsolute(isActive, ref useActiveInputTutorial);
    }

    // Steps

    private void EnterSwipeStep()
    {
        _pan.StateChanged += OnPan;
        _release.StateChanged += OnRelease;
        // The player can't fire before he has aimed. The gesture itself stays on, since a pause would switch it on again anyway.
        _touchTarget.SetTapGestureCallback(static _ => { });
        swipeHand.SetActive(true);
        bgGlow.SetActive(true);
        Say(SwipeToAimLocalizationID);
    }

    private void EnterTapStep()
    {
        _pan.StateChanged -= OnPan;
        _release.StateChanged -= OnRelease;
        // The lesson listens to the cannon instead of the taps, since a tap beside the board fires nothing.
        Managers.objectRegistry.primaryShooter.OnShoot += OnShoot;
        _touchTarget.SetTapGestureCallback(null);
        swipeHand.SetActive(false);
        tapHands.SetActive(true);
        Say(TapToFireLocalizationID);
    }

    private void Say(string key)
    {
        fueText.Text = SharedManagers.localizationManager.GetLocalizedString(key);
        fueText.Node.SetActive(true);
        fueText.Node.Pop(0.15f);
    }

    // Handlers

    private void OnStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot || _tutorialTriggered) return;
        _tutorialTriggered = true;
        inputBlocker.SetActive(false);
        if (useActiveInputTutorial) EnterSwipeStep();
        else Node.Require<TutorialHandler>().StartTutorial(PassiveTutorial);
    }

    private void OnPan(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Changed) _widestAngle = MathF.Max(_widestAngle, MathF.Abs(Shooter.ToSigned(_shooterTransform.Angle)));
    }

    private void OnRelease(Gesture gesture, GestureState state)
    {
        if (state == GestureState.Recognized && _widestAngle >= swipeAngleThreshold) EnterTapStep();
    }

    private void OnShoot()
    {
        Managers.objectRegistry.primaryShooter.OnShoot -= OnShoot;
        tapHands.SetActive(false);
        bgGlow.SetActive(false);
        fueText.Node.SetActive(false);
    }
}
