namespace Zonkle.Game.Ui;

/// <summary>The dialog before a level.</summary>
public sealed class GUIIntroDialog : Component
{
    public event Action? OnPlay;

    public event Action? OnClose;

    public void OnPlayClicked() => OnPlay?.Invoke();

    public void OnCloseClicked() => OnClose?.Invoke();
}
