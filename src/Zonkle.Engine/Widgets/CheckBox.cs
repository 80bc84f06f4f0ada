using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>A button that is on or off and changes with every click.</summary>
public sealed class CheckBox : Button
{
    private bool _isOn;

    /// <summary>Raised after the value changed, unless it was set silently.</summary>
    public event Action<bool>? Changed;

    /// <summary>Setting it to another value tells the handlers.</summary>
    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value) return;
            SetSilently(value);
            if (!Created) return;
            for (int i = 0; i < OnChange.Count; i++) OnChange[i].Invoke();
            Changed.Raise(value);
        }
    }

    /// <summary>Methods that a template calls after each change.</summary>
    public List<MethodBinding> OnChange { get; set; } = [];

    /// <summary>Shown while it is on.</summary>
    public Node? OnLook { get; set; }

    /// <summary>Shown while it is off.</summary>
    public Node? OffLook { get; set; }

    public override void OnCreate()
    {
        base.OnCreate();
        Show();
    }

    public override void Click()
    {
        if (!Interactable) return;
        IsOn = !IsOn;
        base.Click();
    }

    public void SetSilently(bool on)
    {
        _isOn = on;
        Show();
    }

    private void Show()
    {
        OnLook?.SetActive(_isOn);
        OffLook?.SetActive(!_isOn);
    }
}
