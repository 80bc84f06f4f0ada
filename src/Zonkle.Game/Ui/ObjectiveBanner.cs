namespace Zonkle.Game.Ui;

/// <summary>Shows what the level asks for.</summary>
public sealed class ObjectiveBanner : Component
{
    public event Action? OnDismiss;

    public void Show() => OnDismiss?.Invoke();
}
