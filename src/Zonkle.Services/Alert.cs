using Zonkle.Engine.Logging;

namespace Zonkle.Services;

/// <summary>One question or notice over the whole game, until it is answered.</summary>
public sealed class Alert
{
    private readonly Action? _reply;

    internal Alert(string title, string text, bool cancelable, Action? reply)
    {
        Title = title;
        Text = text;
        Cancelable = cancelable;
        _reply = reply;
    }

    public string Title { get; }

    public string Text { get; }

    /// <summary>Whether the back key or a tap beside it closes the alert without a reply.</summary>
    public bool Cancelable { get; }

    /// <summary>What the button says; "OK" in the player's language when it is null.</summary>
    public string? YesText { get; init; }

    /// <summary>What the second button says, which closes the alert without a reply; null for an alert with one button.</summary>
    public string? NoText { get; init; }

    internal void Reply() => _reply?.Invoke();
}

/// <summary>
/// The alerts that wait for the player, oldest first. Whoever draws them listens to <see cref="Changed"/> and reports
/// the player's choice; replies run on the main thread at the end of that frame.
/// </summary>
public sealed class AlertQueue(EngineHost host)
{
    private static readonly PerHost<AlertQueue> Current = new(host => new AlertQueue(host));

    private readonly List<Alert> _open = [];

    public static AlertQueue Instance => Current.Value;

    public event Action? Changed;

    public IReadOnlyList<Alert> Open => _open;

    /// <summary>Adds an alert. One that must be answered isn't asked a second time while it is open.</summary>
    public void Show(Alert alert)
    {
        if (!alert.Cancelable && _open.Exists(other => other.Text == alert.Text)) return;
        Log.Plain($"Alert: {alert.Title}: {alert.Text}");
        _open.Add(alert);
        Changed.Raise();
    }

    /// <summary>The player pressed the alert's button.</summary>
    public void Accept(Alert alert)
    {
        if (!_open.Remove(alert)) return;
        host.Post(alert.Reply);
        Changed.Raise();
    }

    /// <summary>The player dismissed the alert; one that isn't cancelable stays.</summary>
    public void Cancel(Alert alert)
    {
        if (alert.Cancelable && _open.Remove(alert)) Changed.Raise();
    }
}
