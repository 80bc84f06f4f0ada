using System.Globalization;
using Zonkle.Engine.Json;
using static Zonkle.Services.SdkBridge.TavrinBridge_MTXTransaction;

namespace Zonkle.Services.Local;

/// <summary>A purchase in the practice store.</summary>
internal sealed class LocalTransaction(string id, string sku, double price, double time)
{
    public string Id { get; } = id;

    public string Sku { get; } = sku;

    public double Price { get; } = price;

    /// <summary>When it began, in seconds since 1970.</summary>
    public double Time { get; } = time;

    /// <summary>How far it has come. What was cancelled or failed is forgotten.</summary>
    public State State { get; set; } = State.WAITING_FOR_PLATFORM_RESPONSE;

    public LocalError? Error { get; set; }

    /// <summary>Called at the end of a purchase that was resumed.</summary>
    public Action<LocalTransaction>? Finalized { get; set; }

    public bool IsPaid => State >= State.WAITING_FOR_GAME_TO_CONFIRM_ITEM_GRANT;

    /// <summary>The purchase from the store's file; null when the entry makes no sense.</summary>
    public static LocalTransaction? Read(JsonMap entry) =>
        entry.GetText("id") is { } id && entry.GetText("sku") is { } sku && Enum.TryParse(entry.GetText("state"), out State state)
            ? new LocalTransaction(id, sku, Number(entry, "price"), Number(entry, "time")) { State = state }
            : null;

    public JsonMap Write() => new() { ["id"] = Id, ["sku"] = Sku, ["price"] = Price, ["time"] = Time, ["state"] = State.ToString() };

    private static double Number(JsonMap entry, string key) =>
        double.TryParse(entry.GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : 0.0;
}
