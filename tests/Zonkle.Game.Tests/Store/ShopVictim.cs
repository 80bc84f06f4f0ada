/*
 * Makes endless purchases in a game of its own: it waits until the store can sell, opens it,
 * presses the buy button, writes a line to the console and closes the success dialog before it
 * begins again. Run has no way out of its loop, so the process must be stopped from outside.
 */
using Zonkle.Engine;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Screens;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Store;

/// <summary>Buys the smallest pack of coins in the coin store again and again, for <see cref="ShopKillTests"/> to kill.</summary>
internal static class ShopVictim
{
    public const string Errand = "shop";

    public static void Run(string dataFolder)
    {
        var host = new EngineHost(new HostSettings { DataFolder = dataFolder, Seed = 1 });
        GameProgram.Configure(host);
        ServiceSettings.Set("answers.store", "buy");
        while (true)
        {
            RunUntil(() => SharedManagers.uiHelper.canShowPurchaseDialog && SharedManagers.catalogManager.ReadyForSale() && !SharedManagers.transactionManager.transactionInProgress);
            SharedManagers.uiHelper.ShowPurchaseDialog();
            host.Scenes.FindComponent<CoinStoreFrontRow>()!.OnBuyButtonClicked();
            // Written straight after the click and before another frame runs, so a reader of the
            // output knows that the purchase has begun but may not be finished.
            Console.WriteLine("pressed");
            RunUntil(() => host.Scenes.FindComponent<CoinPurchaseSuccess>() is not null);
            host.Scenes.FindComponent<CoinPurchaseSuccess>()!.OnContinueButtonClicked();
            RunUntil(() => host.Scenes.FindComponent<CoinPurchaseSuccess>() is null && host.Scenes.FindComponent<CoinStoreFront>() is null);
        }

        void RunUntil(Func<bool> condition)
        {
            do host.RunFrame(1f / 60f);
            while (!condition());
        }
    }
}
