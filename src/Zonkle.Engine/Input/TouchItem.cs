using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>Turns touches on its node into pressed, released and clicked: for whatever is a button without being a widget.</summary>
public class TouchItem : TouchReceiver
{
    public event Action? Pressed;

    /// <summary>Raised when the press ends, wherever the finger is by then.</summary>
    public event Action? Released;

    /// <summary>Raised after <see cref="Released"/> when the finger lifts over the item and was no drag.</summary>
    public event Action? Clicked;

    /// <summary>Methods that a template calls on each click, before the handlers of <see cref="Clicked"/>.</summary>
    public List<MethodBinding> OnClick { get; set; } = [];

    /// <summary>What plays the item's sound on each click. Apart from <see cref="OnClick"/>, so that a template which names one keeps the other.</summary>
    public MethodBinding? ClickSound { get; set; }

    /// <summary>Shown while the item isn't pressed.</summary>
    public Node? UpLook { get; set; }

    /// <summary>Shown while it is.</summary>
    public Node? DownLook { get; set; }

    public bool IsPressed { get; private set; }

    /// <summary>Where the finger is, or was last, in pixels of the frame buffer with y up.</summary>
    public Vector2 TouchPosition { get; private set; }

    /// <summary>False while it takes touches without answering them.</summary>
    protected virtual bool Answers => true;

    public override void OnCreate() => ShowLook();

    public override void OnDisable() => Release();

    /// <summary>Presses it without a finger, until <see cref="Release"/> or the next touch ends.</summary>
    public void Press()
    {
        if (IsPressed) return;
        IsPressed = true;
        ShowLook();
        OnPressChanged();
        Pressed.Raise();
    }

    public void Release()
    {
        if (!IsPressed) return;
        IsPressed = false;
        ShowLook();
        OnPressChanged();
        Released.Raise();
    }

    public virtual void Click()
    {
        if (!Answers) return;
        ClickSound?.Invoke();
        for (int i = 0; i < OnClick.Count; i++) OnClick[i].Invoke();
        Clicked.Raise();
    }

    protected virtual void OnPressChanged() { }

    protected internal override void OnTouchBegan(Touch touch)
    {
        TouchPosition = touch.Pointer.Position;
        if (Answers) Press();
    }

    protected internal override void OnTouchHeld(Touch touch) => TouchPosition = touch.Pointer.Position;

    protected internal override void OnTouchEnded(Touch touch)
    {
        TouchPosition = touch.Pointer.Position;
        if (!IsPressed) return;
        Release();
        if (touch is { IsDrag: false, IsOverTarget: true }) Click();
    }

    protected internal override void OnTouchLost(Touch touch) => Release();

    private void ShowLook()
    {
        UpLook?.SetActive(!IsPressed);
        DownLook?.SetActive(IsPressed);
    }
}
