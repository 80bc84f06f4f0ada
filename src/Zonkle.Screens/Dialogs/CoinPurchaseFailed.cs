using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Dialogs;

/// <summary>Tells why no coins came, and lets the player try again.</summary>
public sealed class CoinPurchaseFailed : Component
{
    public Label label = null!;

    public Action? retryButtonCallback { get; set; }

    /// <summary>Named by the dialog's button.</summary>
    public void OnRetryButtonClicked() => DialogManager.Answer(this, retryButtonCallback);

    /// <summary>Named by the dialog's cross and the back key.</summary>
    public void OnCloseButtonClicked() => DialogManager.Answer(this, null);
}
