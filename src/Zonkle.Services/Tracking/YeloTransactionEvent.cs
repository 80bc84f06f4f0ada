/*
 * Builds the "transaction" tracking event, which describes an exchange between two parties. The
 * constructor adds what identifies the transaction and the first party's ids and balances; the
 * second party, the assets and the rest come through setters. Ids travel as string maps, balances
 * and assets as JSON nodes. The nested classes only supply texts for the parameters and for the
 * keys of asset data, and nothing here compares a value with them.
 */
namespace Tracking;

/// <summary>Goods or money change hands.</summary>
public sealed class YeloTransactionEvent : YeloEvent
{
    /// <summary>
    /// Only the first four values use the required adders. The first party's ids and balances are
    /// taken here too, but through the optional ones, which is why both may be null in the
    /// signature.
    /// </summary>
    public YeloTransactionEvent(
        string? code, string? type, string? revenueModel, string? status, IReadOnlyDictionary<string, string?>? party1Ids, object? party1Balances)
        : base("transaction")
    {
        addRequiredParameterAsString("code", code);
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("revenue_model", revenueModel);
        addRequiredParameterAsString("status", status);
        addParameterAsStringMap("party1id", party1Ids);
        addParameterAsJsonNode("bal1", party1Balances);
    }

    public void setSource(string? value) => addParameterAsString("source", value);

    /// <summary>
    /// Counterpart of the "party1id" map given to the constructor; its balances are set separately
    /// under "bal2".
    /// </summary>
    public void setParty2Id(IReadOnlyDictionary<string, string?>? value) => addParameterAsStringMap("party2id", value);

    /// <summary>
    /// Assets are handed over as one object each, under "asset_in" and "asset_out", so their inner
    /// layout is up to the caller.
    /// </summary>
    public void setAssetIn(object? value) => addParameterAsJsonNode("asset_in", value);

    public void setAssetOut(object? value) => addParameterAsJsonNode("asset_out", value);

    public void setParty2Balances(object? value) => addParameterAsJsonNode("bal2", value);

    public void setMetadata(object? value) => addParameterAsJsonNode("meta", value);

    public void setTransactionId(string? value) => addParameterAsString("txid", value);

    public void setSubType(string? value) => addParameterAsString("sub_type", value);

    /// <summary>
    /// Texts for the constructor's first argument; Type below is for the second. A purchase could
    /// thus be told as Code.EXCHANGE with Type.ITEM_PURCHASE, giving "exchange" and
    /// "item_purchase".
    /// </summary>
    public static class Code
    {
        public const string GAIN = "gain", DRAIN = "drain", TRANSFER = "transfer", EXCHANGE = "exchange", ENTITLEMENT = "entitlement";
    }

    public static class Type
    {
        public const string COMMISSION = "commission", ENGAGEMENT_REWARD = "engagement_reward", ITEM_PURCHASE = "item_purchase",
            CURRENCY_PURCHASE = "currency_purchase", SELL_BACK = "sell_back", BONUS = "bonus", ADVERTISEMENT_REWARD = "advertisement_reward",
            ADMIN_ACTION = "admin_action", PREORDER_REWARD = "preorder_reward", AUCTION_SALE = "auction_sale",
            CURRENCY_EXCHANGE = "currency_exchange", TRANSFER_FROM_PREVIOUS_TITLE = "transfer_from_previous_title", RUSH = "rush",
            UPGRADE = "upgrade", BOOST = "boost", ENTITLEMENT_PURCHASE = "entitlement_purchase", ENTRY_PURCHASE = "entry_purchase", ESCROW = "escrow",
            UNESCROW = "unescrow", BUY_NOW = "buy_now", EXPIRED = "expired", GIFT = "gift", GIFT_REDEEMED = "gift_redeemed", PACK_OPEN = "pack_open",
            RECOVERY_ATTEMPT = "recovery_attempt", RECOVERY = "recovery", TRADE = "trade", PURCHASE = "purchase",
            SANDBOX_PURCHASE = "sandbox_purchase", RESTORE = "restore", AUTO_PACK_OPEN = "auto_pack_open",
            REAL_MONEY_AUTO_PACK_OPEN = "real_money_auto_pack_open", REAL_MONEY_PACK_OPEN = "real_money_pack_open";
    }

    public static class RevenueModel
    {
        public const string BASE_GAME = "base_game", PDLC = "pdlc", MTX = "mtx", SUBSCRIPTION = "subscription", BUNDLE = "bundle",
            VIRTUAL = "virtual";
    }

    /// <summary>
    /// The name ERROR_STATUS differs from its text, which is plain "error".
    /// </summary>
    public static class Status
    {
        public const string COMPLETE = "complete", ERROR_STATUS = "error", INPROGRESS = "inprogress", INITIATED = "initiated", CANCELED = "canceled",
            RECEIPT_CONSUMED = "receipt_consumed", RESTORED = "restored";
    }

    public static class AssetBalance
    {
        public const string PREMIUM = "premium", GRIND = "grind", REAL = "real", CATEGORY = "category", NAME = "name", ID = "id",
            QUANTITY = "quantity", QUANTITY_INT = "quantity_int", DURABLE = "durable", CONSUMABLE = "consumable", PACK = "pack", ID_TYPE = "id_type",
            GUID = "guid", FP_ID = "fp_id", OFFER_ID = "offer_id";
    }
}
