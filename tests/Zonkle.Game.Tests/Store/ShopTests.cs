using Zonkle.Engine.Widgets;
using Zonkle.Game.App;
using Zonkle.Game.Core;
using Zonkle.Game.Platform;
using Zonkle.Game.Save;
using Zonkle.Game.Store;
using Zonkle.Game.Ui;

namespace Zonkle.Game.Tests.Store;

/// <summary>The shop with its real goods and the practice store behind it.</summary>
public sealed class ShopTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Coins_buy_until_there_is_one_too_few()
    {
        Open();
        long price = SharedManagers.transactionManager.TryGetCatalogItemPriceInCoins("SuperGuide_Single");
        PersistedDataManager.instance.RecordCoinData(price);
        int granted = 0;
        Buy();
        Assert.Equal(1, granted);
        Assert.Equal(0, (long)game.SaveFile["coinBalance"]!);

        PersistedDataManager.instance.RecordCoinData(price - 1);
        Buy();
        Assert.Equal(1, granted);
        Assert.NotNull(game.Host.Scenes.FindComponent<CoinStoreFront>());

        void Buy() => SharedManagers.transactionDecider.PurchaseBundle("SuperGuide_Single", () => granted++, reason => Assert.Fail(reason));
    }

    private void Open()
    {
        game.Load("metamap");
        for (int i = 0; i < 600 && !(SharedManagers.uiHelper.canShowPurchaseDialog && SharedManagers.catalogManager.ReadyForSale()); i++) game.Run(1f / 60f);
        Assert.True(SharedManagers.catalogManager.ReadyForSale());
    }
}
