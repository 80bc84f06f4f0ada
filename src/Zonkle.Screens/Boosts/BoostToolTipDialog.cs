namespace Zonkle.Screens.Boosts;

/// <summary>Tells where a boost comes from that can't be bought now.</summary>
public sealed class BoostToolTipDialog : Component
{
    /// <summary>Called by the dialog's buttons.</summary>
    public void OnCloseClicked() => DialogManager.Answer(this, null);
}
