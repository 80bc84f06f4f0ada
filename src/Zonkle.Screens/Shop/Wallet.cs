using Zonkle.Engine.Widgets;
using Zonkle.Live.Store;

namespace Zonkle.Screens.Shop;

/// <summary>The player's coins, beside what can be paid with them.</summary>
public sealed class Wallet : Component
{
    public Label balance = null!;

    private long _shown = -1;

    private static TransactionDecider Shop => SharedManagers.transactionDecider;

    public override void OnCreate() => Node.SetActive(Shop.currencyEnabled);

    public override void OnUpdate()
    {
        // Coins come and go in several places, the store above the dialog among them.
        if (Shop.coinManager.GetCurrentBalance() is var coins && coins != _shown) balance.Text = Device.FormatNumber(_shown = coins);
    }
}
