namespace Zonkle.Game.Ui;

/// <summary>What a player without lives sees.</summary>
public sealed class GUILifeBankDialog : Component
{
    public static string telemetryLocation { get; set; } = "";

    public event Action? OnClose;

    public void OnCloseClicked() => OnClose?.Invoke();
}
