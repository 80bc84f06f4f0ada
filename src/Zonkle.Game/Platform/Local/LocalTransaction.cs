using Zonkle.Engine.Json;
using static Zonkle.Game.Platform.SdkBridge.TavrinBridge_MTXTransaction;

namespace Zonkle.Game.Platform.Local;

/// <summary>A purchase in the practice store.</summary>
internal sealed class LocalTransaction(string id, string sku)
{
    public string Id { get; } = id;

    public string Sku { get; } = sku;

    /// <summary>How far it has come. Only what is paid is remembered.</summary>
    public State State { get; set; } = State.WAITING_FOR_PLATFORM_RESPONSE;

    public LocalError? Error { get; set; }

    /// <summary>Hears the end of one that was resumed.</summary>
    public Action<LocalTransaction>? Finalized { get; set; }

    public bool IsPaid => State >= State.WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT;

    /// <summary>The purchase from the store's file; null when the entry makes no sense.</summary>
    public static LocalTransaction? Read(JsonMap entry) =>
        entry.GetText("id") is { } id && entry.GetText("sku") is { } sku && Enum.TryParse(entry.GetText("state"), out State state)
            ? new LocalTransaction(id, sku) { State = state }
            : null;

    public JsonMap Write() => new() { ["id"] = Id, ["sku"] = Sku, ["state"] = State.ToString() };
}
