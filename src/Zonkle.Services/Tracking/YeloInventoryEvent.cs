namespace Tracking;

/// <summary>What a player owns.</summary>
public sealed class YeloInventoryEvent : YeloEvent
{
    public YeloInventoryEvent(object? assets) : base("inventory")
    {
        addParameterAsJsonNode("assets", assets, allowNull: true);
    }

    public void setPlayerIds(IReadOnlyDictionary<string, string?>? value) => addParameterAsStringMap("playerid", value, allowEmpty: true);

    public static class Assets
    {
        public const string PREMIUM = "premium", GRIND = "grind", CATEGORY = "category", NAME = "name", ID = "id", QUANTITY = "quantity",
            DURABLE = "durable", CONSUMABLE = "consumable", PACK = "pack", ID_TYPE = "id_type", GUID = "guid", FP_ID = "fp_id", OFFER_ID = "offer_id";
    }
}
