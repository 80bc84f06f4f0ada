/*
 * Leads the player through a named lesson: StartTutorial shows its first step, and GoToNextState,
 * called by a click or from outside, clears one step and shows the next until none is left.
 * Showing a step spawns or keeps the dialog and the arrow, lights them together with the step's
 * objects, and only then listens to the buttons. The button lists belong to the step on show and
 * are emptied before the next one fills them. OnCreate must have found the lightbox before a
 * lesson starts.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Lessons;

/// <summary>Runs lessons in steps, one at a time. Each step lights what the player is meant to touch, and his touch leads on.</summary>
public sealed class TutorialHandler : Component
{
    private static readonly PerHost<Action<int>?> StepTaken = new();

    // Settings

    public List<Tutorial> tutorials = [];

    // State

    private readonly List<TouchItem> _nextButtons = [];

    /// <summary>Let lit pictures answer that are no buttons themselves.</summary>
    private readonly List<TouchItem> _ownButtons = [];

    private BackButton? _backButton;
    private LightboxAndWhitelist _lightbox = null!;
    private Tutorial? _currentTutorial;
    private int _currentStateIndex;
    private Node? _currentTutorialDialog;
    private Node? _currentArrowObject;
    /// <summary>
    /// Grows over all lessons of this handler and isn't reset: a lesson of two steps raises 0, 1
    /// and, at its end, 2, so the next lesson starts with 3.
    /// </summary>
    private int _stepsTaken;

    /// <summary>A lesson has gone on to its next step, or ended: how many steps the same handler has seen before.</summary>
    public static event Action<int>? OnStep
    {
        add => StepTaken.Value += value;
        remove => StepTaken.Value -= value;
    }

    /// <summary>For the texts of all steps.</summary>
    public Dictionary<string, string>? replacements { get; set; }

    public override void OnCreate() => _lightbox = Node.Require<LightboxAndWhitelist>();

    public override void OnDestroy() => DestroyStateObjects();

    // Actions

    public bool IsTutorialActive() => _currentTutorial is not null;

    /// <summary>
    /// Gives the lesson itself, or null if the name is unknown, so a caller can still add lit
    /// objects to its steps before starting it.
    /// </summary>
    public Tutorial? GetTutorial(string name) => tutorials.Find(tutorial => tutorial.name == name);

    /// <summary>
    /// Throws while a lesson is running; an unknown name only logs a warning and raises no event.
    /// The lesson needs at least one step.
    /// </summary>
    public void StartTutorial(string name)
    {
        if (IsTutorialActive()) throw new InvalidOperationException("Starting a tutorial while one is still in progress");
        _currentTutorial = GetTutorial(name);
        if (_currentTutorial is null)
        {
            ZDebug.LogWarning($"{nameof(_currentTutorial)} is null");
            return;
        }
        _currentStateIndex = 0;
        ShowState(_currentTutorial.states[0]);
        StepTaken.Value.Raise(_stepsTaken++);
    }

    public void GoToNextState()
    {
        if (_currentTutorial is not { } tutorial) return;
        // Must come before ShowState, which fills the same lists: a button left in them would be
        // subscribed a second time.
        ReleaseButtons();
        _lightbox.ClearLightbox();
        if (++_currentStateIndex < tutorial.states.Count)
        {
            ShowState(tutorial.states[_currentStateIndex]);
        }
        else
        {
            _currentStateIndex = -1;
            // Cleared before the event is raised, so a listener already finds no lesson active at
            // the end and can start another.
            _currentTutorial = null;
            DestroyStateObjects();
        }
        StepTaken.Value.Raise(_stepsTaken++);
    }

    // Steps

    private void ShowState(TutorialState state)
    {
        if (!state.reuseObjectsFromPrevState) DestroyStateObjects();
        // A copy, as the dialog and the arrow join it: the step's own list must keep only the
        // objects that lead on.
        List<Node> lit = [.. state.whitelistedObjects];

        // A dialog kept from the step before wins over this step's template; only its position and
        // texts are set anew.
        if (_currentTutorialDialog.Alive() is null && state.dialogTemplate is { } template) _currentTutorialDialog = DialogManager.SpawnDialog(template);
        if (_currentTutorialDialog.Alive() is { } dialog)
        {
            dialog.LocalPosition = state.dialogPosition;
            lit.Add(dialog);
            dialog.Get<TutorialText>()?.SetStringIDs(state.stringIDs, replacements);
        }

        if (state.useArrow && _currentArrowObject.Alive() is null) _currentArrowObject = state.arrowTemplate?.Instantiate(Node);
        if (_currentArrowObject.Alive() is { } arrow)
        {
            arrow.LocalPosition = state.arrowPosition;
            arrow.Children[0].LocalScale = state.arrowScale;
            arrow.Rotation = Node.FromEuler(state.arrowRotation);
            // At the window's left edge the hand would be cut off: it points from the other side.
            if (Host.Service<Painter>().MainCamera is { } camera && arrow.GetAllBelow<SpriteRenderer>().Any(hand => hand.DrawnBounds.Min.X < camera.VisibleBounds.Min.X))
            {
                // The bounds are measured after the arrow is placed. An arrow at X -3 turned by 30
                // degrees then moves to X 3, turned by -30.
                arrow.LocalPosition = state.arrowPosition with { X = -state.arrowPosition.X };
                arrow.Rotation = Node.FromEuler(-state.arrowRotation);
            }
            lit.Add(arrow);
        }
        _lightbox.CreateLightbox(lit, state.blacklistedObjects);
        Host.Service<TouchRouter>().GiveTimeToSee();
        ListenToButtons(state);
    }

    private void ListenToButtons(TutorialState state)
    {
        foreach (Node lit in state.whitelistedObjects)
        {
            TouchItem? item = lit.Get<TouchItem>();
            // A lit widget without a TouchItem gets one for this step only; an object that is
            // neither is lit but not listened to.
            if (item is null && lit.Get<IWidget>() is not null) _ownButtons.Add(item = lit.Add<TouchItem>());
            if (item is not null) _nextButtons.Add(item);
        }
        if (_currentTutorialDialog.Alive() is { } dialog)
        {
            if (state.dialogHasNextButton && dialog.GetBelow<TouchItem>() is { } next) _nextButtons.Add(next);
            if (state.dialogSupportsBackButton) _backButton = dialog.Get<BackButton>();
        }
        foreach (TouchItem button in _nextButtons) button.Clicked += GoToNextState;
        if (_backButton is not null) _backButton.Clicked += GoToNextState;
    }

    private void ReleaseButtons()
    {
        foreach (TouchItem button in _nextButtons) button.Clicked -= GoToNextState;
        _nextButtons.Clear();
        foreach (TouchItem button in _ownButtons) Host.Destroy(button);
        _ownButtons.Clear();
        if (_backButton is not null) _backButton.Clicked -= GoToNextState;
        _backButton = null;
    }

    private void DestroyStateObjects()
    {
        if (_currentTutorialDialog.Alive() is { } dialog) Host.Destroy(dialog);
        if (_currentArrowObject.Alive() is { } arrow) Host.Destroy(arrow);
        (_currentTutorialDialog, _currentArrowObject) = (null, null);
    }
}
