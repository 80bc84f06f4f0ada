using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Shop;

/// <summary>Tells why no coins came, and lets the player try again if that makes sense.</summary>
public sealed class CoinPurchaseFailed : Component
{
    public Label label = null!;
    public Label buttonText = null!;

    /// <summary>Without it the button only says "OK".</summary>
    public Action? retryButtonCallback { get; set; }

    public override void OnStart()
    {
        if (retryButtonCallback is null) buttonText.Text = DialogManager.Localized("OK");
    }

    /// <summary>Called by the dialog's button.</summary>
    public void OnRetryButtonClicked() => DialogManager.Answer(this, retryButtonCallback);

    /// <summary>Called by the dialog's cross and the back key.</summary>
    public void OnCloseButtonClicked() => DialogManager.Answer(this, null);
}
