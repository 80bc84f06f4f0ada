/*
 * Reports sales, the movement of boosts and videos under three event numbers. OnCreate subscribes
 * to the boost manager, the shop and the ads. Sales run through SendPurchase or SendPaid, changes
 * of stock through SendGoods; something bought usually causes one event of each kind. Purchases
 * that went through also fill the shared purchase fields of the round, except for coins.
 */
using System.Globalization;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;
using static Zonkle.Live.Store.AdsMissionControl;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports what is offered and bought, what comes into the player's stock and leaves it, and the videos that he watches.</summary>
public sealed class StoreTelemetry : Component
{
    private const string Purchase = "2641";
    private const string Goods = "2642";
    private const string Video = "2654";

    private static BoostManager Boosts => SharedManagers.boostManager;

    private static TransactionManager Prices => SharedManagers.transactionManager;

    public override void OnCreate()
    {
        // Activating a boost takes it out of the stock, and deactivating it puts it back, hence
        // "SINK" and "SOURCE".
        Boosts.OnBoostActivated += static boost => SendGoods("SINK", "", boost, "False");
        Boosts.OnBoostDeactivated += static boost => SendGoods("SOURCE", "DESELECT", boost, "False");
        Boosts.OnBoostsGranted += BoostsGranted;
        TransactionDecider shop = SharedManagers.transactionDecider;
        shop.OnGoods += GoodsReceived;
        // Covers only the payment for the bundle; the boosts in it arrive through OnGoods. Its
        // price is sent even when it is 0.
        shop.OnBundleBought += static bundle => SendPaid(bundle.bundleID, Prices.TryGetCatalogItemPriceInCents(bundle), isFreeTold: true);
        shop.OnOffered += static sale => SendPurchase(sale, "", "");
        shop.OnDeclined += static sale => SendPurchase(sale, "IAP_CANCEL", "");
        shop.OnSaleEnded += SaleEnded;
        SharedManagers.adsMissionControl.OnVideoNews += VideoWentOn;
    }

    // Sales

    private static void SaleEnded(Sale sale, PurchaseOutcome outcome)
    {
        // Sold boosts are reported when they are given out.
        if (outcome == PurchaseOutcome.TooFewCoins || sale.Kind == SaleKind.Boosts && outcome == PurchaseOutcome.Succeeded) return;
        // Canceled coin sales put "IAP_CANCEL" in the step and leave the result empty. Other kinds
        // send it as the result of "IAP_PURCHASE".
        if (sale.Kind == SaleKind.Coins && outcome == PurchaseOutcome.Canceled)
        {
            SendPurchase(sale, "IAP_CANCEL", "");
            return;
        }
        SendPurchase(sale, "IAP_PURCHASE", outcome switch
        {
            PurchaseOutcome.Succeeded => "IAP_SUCCESS",
            PurchaseOutcome.Canceled => "IAP_CANCEL",
            PurchaseOutcome.Deferred => sale.Kind == SaleKind.Gate ? "IAP_DEFER" : "IAP_DEFERRED",
            _ => "IAP_FAIL",
        }, isPaid: outcome == PurchaseOutcome.Succeeded);
        // Goods follow only a success, and coins are not counted as goods. Boosts that succeeded
        // have already left at the top.
        if (outcome != PurchaseOutcome.Succeeded || sale.Kind == SaleKind.Coins) return;
        MetricsManager.SendQZDPCustomEvents(Goods, "SOURCE", "BUY", sale.Item, "", "", "", false);
        MetricsManager.SetPurchaseFields(sale.Place, sale.Item, sale.Kind == SaleKind.Gate ? "GATES" : "LIVES", sale.Number);
    }

    private static void SendPurchase(Sale sale, string step, string result, bool isPaid = false)
    {
        // Gates and coins send their number at every step, other kinds only once paid: an offer of
        // lives has an empty text there.
        bool hasNumber = sale.Kind is SaleKind.Gate or SaleKind.Coins || isPaid;
        MetricsManager.SendQZDPCustomEvents(Purchase, sale.Place, step, result, sale.Item, hasNumber ? Text(sale.Number) : "", "", false);
    }

    // The stock of boosts

    private static void BoostsGranted(Boost.BoostType boost, bool isSeeded)
    {
        // Seeded boosts were not bought, so they cause no purchase event and leave the purchase
        // fields alone.
        if (isSeeded)
        {
            SendGoods("SOURCE", "SEED", boost, "False");
            return;
        }
        MTXBundle? bundle = SharedManagers.mtxBundleManager.GetSingleItemMTXBundle(Boost.GetStoreItemID(boost));
        bool isPaidInCoins = SharedManagers.transactionDecider.PaysWithCoins(bundle?.bundleID);
        // Paid in coins or without a bundle, the price counts as 0 cents. As isFreeTold is false,
        // the event then has an empty text, while the purchase field gets 0. A price of 99 is sent
        // as "99".
        SendPaid($"{boost}", isPaidInCoins || bundle is null ? 0 : Prices.TryGetCatalogItemPriceInCents(bundle), isFreeTold: false);
        SendBought(boost, bundle?.bundleID);
    }

    private static void GoodsReceived(Boost.BoostType boost, MTXBundle? bundle, bool isPaid)
    {
        // No bundle means a reward, and a paid bundle a purchase. An unpaid one is a grant, the
        // only case that names the current scene.
        if (bundle is null) SendGoods("SOURCE", "EVENT_REWARD", boost, "");
        else if (isPaid) SendBought(boost, bundle.bundleID);
        else SendGoods("SOURCE", "GRANT", boost, "False", scene: EngineHost.Current.Scenes.CurrentName);
    }

    private static void SendPaid(string what, int cents, bool isFreeTold)
    {
        // The place comes from the boost manager and not from a sale, so it must be set there
        // before the boost is handed out.
        string place = Boosts.telemetryLocation;
        MetricsManager.SendQZDPCustomEvents(Purchase, place, "IAP_PURCHASE", "IAP_SUCCESS", what, cents > 0 || isFreeTold ? Text(cents) : "", "", false);
        MetricsManager.SetPurchaseFields(place, what, "BOOST", cents);
    }

    private static void SendBought(Boost.BoostType boost, string? bundleID)
    {
        bool isPaidInCoins = SharedManagers.transactionDecider.PaysWithCoins(bundleID);
        // The coin price is looked up only for payment in coins; otherwise the event says "False"
        // and has no price.
        SendGoods("SOURCE", "BUY", boost, $"{isPaidInCoins}", isPaidInCoins ? Text(Prices.TryGetCatalogItemPriceInCoins(bundleID)) : "");
    }

    private static void SendGoods(string direction, string way, Boost.BoostType boost, string withCoins, string price = "", string scene = "") =>
        MetricsManager.SendQZDPCustomEvents(Goods, direction, way, $"{boost}", withCoins, price, scene, false);

    // Videos

    private static void VideoWentOn(VideoNews news)
    {
        // Buying instead of watching is always placed at "out_of_lives", whatever place the news
        // names.
        string place = news.Step == VideoStep.BoughtInstead ? "out_of_lives" : news.Place switch
        {
            AdsServingLocation.LifeBankDialog => "out_of_lives",
            AdsServingLocation.PointOfLose => "point_of_loss",
            AdsServingLocation.PreLevelStart => "pre_game",
            _ => "",
        };
        (string click, string outcome) = news.Step switch
        {
            VideoStep.Started => ("click_watch", "qz_2_ad_start"),
            VideoStep.Rewarded => ("click_watch", "complete"),
            VideoStep.BoughtInstead => ("buy", ""),
            _ => ("", ""),
        };
        // A rewarded video at PointOfLose, for example, sends "point_of_loss", "video_available",
        // "click_watch", an empty text and "complete", then the reward. Steps not listed above
        // leave click and outcome empty.
        MetricsManager.SendQZDPCustomEvents(Video, place, news.IsOffered ? "video_available" : "no_video_available", click, "", outcome, $"{news.Reward}", false);
    }

    /// <summary>
    /// The invariant culture keeps numbers in the same form whatever language the device uses.
    /// </summary>
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
