namespace Zonkle.Game.App;

/// <summary>Shows what others report, while the preference for it is on.</summary>
public sealed class DebugDisplay : Component
{
    /// <summary>Everyone who has something to show adds a function that gives its text.</summary>
    public event Func<string>? StatusText;

    internal string Collect() => StatusText is null ? "" : string.Join("\n", StatusText.GetInvocationList().Select(give => ((Func<string>)give)()));
}
