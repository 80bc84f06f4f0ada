namespace Zonkle.Game.Ui;

/// <summary>Small services for all screens.</summary>
public static class UIHelper
{
    /// <summary>While active, no touch reaches anything.</summary>
    public static void SetFullscreenInputBlockerActive(bool isActive) { }
}
