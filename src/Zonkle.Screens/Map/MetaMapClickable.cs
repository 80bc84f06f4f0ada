using Zonkle.Engine.Input;

namespace Zonkle.Screens.Map;

/// <summary>Something on the map that a tap starts: once, however the tap was noticed, and never with two fingers.</summary>
public abstract class MetaMapClickable : Component
{
    /// <summary>Frames in which a second click doesn't count.</summary>
    private const int FramesBetweenClicks = 5;

    /// <summary>How far the finger may move in a press of one frame, in pixels.</summary>
    private const float LargestQuickMove = 0.01f;

    private TouchItem? _uiItem;
    private Vector2 _pressLocation;
    private int _pressFrame;
    private int _lastClickedFrame = -1;

    /// <summary>A drag that began here scrolls the map.</summary>
    protected bool IsPanning { get; private set; }

    public override void OnCreate()
    {
        _uiItem = GetUIItem();
        if (_uiItem is null) return;
        _uiItem.Pressed += OnPressed;
        _uiItem.Released += OnReleased;
        _uiItem.Clicked += OnClicked;
        _uiItem.Node.Require<PanGesture>().StateChanged += OnPanStateChanged;
    }

    /// <summary>What takes the taps.</summary>
    protected virtual TouchItem? GetUIItem() => null;

    /// <summary>Answers a tap, or the map's own click. True when a level is about to load.</summary>
    public virtual bool ProcessClick() => false;

    private void OnPressed()
    {
        _pressLocation = _uiItem!.TouchPosition;
        _pressFrame = Clock.Frame;
    }

    private void OnReleased()
    {
        // A press that lasts a single frame can miss its click.
        if (Clock.Frame == _pressFrame + 1 && Vector2.Distance(_uiItem!.TouchPosition, _pressLocation) <= LargestQuickMove) OnClicked();
    }

    private void OnClicked()
    {
        if (Host.Service<InputState>().TouchCount > 1) return;
        if (_lastClickedFrame >= 0 && Clock.Frame - _lastClickedFrame <= FramesBetweenClicks) return;
        _lastClickedFrame = Clock.Frame;
        ProcessClick();
    }

    private void OnPanStateChanged(Gesture gesture, GestureState state)
    {
        IsPanning = state is GestureState.Began or GestureState.Changed;
        MetaMapManager.instance?.backgroundController.OnPanStateChanged(gesture, state);
    }
}
