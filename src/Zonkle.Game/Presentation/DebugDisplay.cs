using System.Text;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Presentation;

/// <summary>Shows the status texts of other components on the board, while the preference for it is on.</summary>
public sealed class DebugDisplay : Component
{
    private const float FirstDelay = 0.1f;
    private const float BytesToMB = 1f / (1 << 20);

    /// <summary>Seconds between two updates of the texts.</summary>
    [Within(0.01, 60)] public float refreshDelay = 1f;

    private readonly StringBuilder _lines = new();

    /// <summary>Everyone who has something to show adds a function that gives its text.</summary>
    public event Func<string>? StatusText;

    public override void OnCreate()
    {
        if (Get<TextRenderer>() is not { } text) return;
        text.Visible = false;
        StartTask(Refresh(text));
    }

    private IEnumerator<Wait> Refresh(TextRenderer text)
    {
        yield return Wait.Seconds(FirstDelay);
        while (true)
        {
            text.Visible = Preferences.Should(Preferences.showDebugDisplay);
            if (text.Visible) text.Text = Collect();
            yield return Wait.Seconds(refreshDelay);
        }
    }

    private string Collect()
    {
        _lines.Clear();
        foreach (Func<string> give in StatusText?.GetInvocationList() ?? []) _lines.Append(give()).Append('\n');
        return _lines.Append("Heap Size: ").Append(GC.GetTotalMemory(false) * BytesToMB).Append("MB\n").ToString();
    }
}
