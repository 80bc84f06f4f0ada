using Zonkle.Engine.Input;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Widgets;

namespace Zonkle.Progress.Ui;

/// <summary>
/// What the back key (Escape) does on a screen. The key belongs to what lies on top, as a touch does: a dialog takes it
/// over from all beneath it, also when it does nothing with it.
/// </summary>
public sealed class BackButton : Component
{
    private static readonly PerHost<List<BackButton>> Registered = new(static host =>
    {
        var buttons = new List<BackButton>();
        host.Service<InputState>().BackPressed += () => PressTop(buttons);
        return buttons;
    });

    /// <summary>How high the button lies when its node has no panel.</summary>
    public int priority;

    /// <summary>The key puts the game in the background and calls nobody.</summary>
    public bool exitApplication;

    public List<MethodBinding> onClick = [];

    /// <summary>For handlers from code; they run after <see cref="onClick"/>.</summary>
    public event Action? Clicked;

    /// <summary>How high the uppermost of the buttons switched on lies; 0 without any.</summary>
    public static int topPriority => Registered.Value is { Count: > 0 } buttons ? buttons.Max(static button => button.Height) : 0;

    private int Height => Node.Get<Panel>()?.Depth ?? priority;

    public override void OnEnable()
    {
        List<BackButton> buttons = Registered.Value;
        if (!buttons.Contains(this)) buttons.Add(this);
    }

    public override void OnDisable() => Registered.Value.Remove(this);

    /// <summary>Asks before the game goes to the background; for controls that put it there.</summary>
    public void ShowQuitApplicationDialog() =>
        NativeAlertHelper.ShowYesNoDialog("Are you sure you want to quit?", "Yes", "No", Node, nameof(QuitAppDialogResult));

    /// <summary>The question's answer.</summary>
    public void QuitAppDialogResult(string reply)
    {
        if (reply.Equals("yes", StringComparison.OrdinalIgnoreCase)) Platform.MinimizeApplication();
    }

    private static void PressTop(List<BackButton> buttons)
    {
        if (ZonkleUtil.Instance.ignoreAllEvents) return;
        // Chosen before any of them acts: a dialog that leaves must not pass the same press on to the screen beneath it.
        int top = topPriority;
        foreach (BackButton button in buttons.Where(button => button.Height == top).ToArray())
            if (button.IsRunning) button.Press();
    }

    private void Press()
    {
        if (exitApplication)
        {
            Log.Error("Quit Application");
            Platform.MinimizeApplication();
            return;
        }
        foreach (MethodBinding handler in onClick) handler.Invoke();
        Clicked.Raise();
    }
}
