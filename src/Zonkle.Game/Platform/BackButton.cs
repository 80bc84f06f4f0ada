using Zonkle.Engine.Logging;

namespace Zonkle.Game.Platform;

/// <summary>
/// What the back key (Escape) does on a screen. Among all that are switched on, those of the highest priority act:
/// a dialog takes the key over from the screen beneath it.
/// </summary>
public sealed class BackButton : Component
{
    private static readonly PerHost<List<BackButton>> Registered = new(static host =>
    {
        var buttons = new List<BackButton>();
        host.Service<InputState>().BackPressed += () => PressTop(buttons);
        return buttons;
    });

    public int priority;

    /// <summary>The key puts the game in the background and calls nobody.</summary>
    public bool exitApplication;

    public List<MethodBinding> onClick = [];

    /// <summary>For handlers from code; they run after <see cref="onClick"/>.</summary>
    public event Action? Clicked;

    /// <summary>The highest priority of the buttons switched on; 0 without any.</summary>
    public static int topPriority => Registered.Value is { Count: > 0 } buttons ? buttons.Max(static button => button.priority) : 0;

    public override void OnEnable()
    {
        List<BackButton> buttons = Registered.Value;
        if (!buttons.Contains(this)) buttons.Add(this);
    }

    public override void OnDisable() => Registered.Value.Remove(this);

    private static void PressTop(List<BackButton> buttons)
    {
        if (ZonkleUtil.Instance.ignoreAllEvents) return;
        // Chosen before any of them acts: a dialog that leaves must not pass the same press on to the screen beneath it.
        int top = topPriority;
        foreach (BackButton button in buttons.Where(button => button.priority == top).ToArray())
            if (button.IsRunning) button.Press();
    }

    private void Press()
    {
        if (exitApplication)
        {
            Log.Error("Quit Application");
            Device.MinimizeApplication();
            return;
        }
        foreach (MethodBinding handler in onClick) handler.Invoke();
        Clicked.Raise();
    }
}
