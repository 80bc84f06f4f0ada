using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;

namespace Zonkle.Live.Events;

/// <summary>An event as the tunables describe it.</summary>
public sealed partial class EventData
{
    /// <summary>Takes the event from its description; false, with the reason in the log, when that is no use.</summary>
    /// <exception cref="FormatException">What should be a number isn't one.</exception>
    /// <exception cref="OverflowException">A number is too large.</exception>
    public bool LoadData(string eventName, JsonMap values)
    {
        name = eventName;
        if (ReadText(values, "iconName") is { } icon
            && ReadDay(values, "beginOptIn") is { } begin
            && ReadDay(values, "endOptIn") is { } end
            && ReadNumber(values, "puzzlesNeededForMaxReward") is { } needed
            && ReadItems(values, "maxRewardContents") is { } grandPrize
            && values.GetList("puzzles") is { Count: > 0 } days)
        {
            (iconName, beginOptIn, endOptIn, puzzlesNeededForMaxReward, maxRewardContents) = (icon, begin, end, needed, grandPrize);
            if (values.GetText("nameStringId") is { Length: > 0 } title) eventTitleTextId = title;
            return ReadPuzzles(days);
        }
        ZDebug.LogError($"Event {name} - no puzzles found");
        return false;
    }

    private bool ReadPuzzles(List<object?> days)
    {
        var read = new List<EventPuzzleData>();
        foreach (object? day in days)
        {
            if (day is not JsonMap values || ReadText(values, "scene") is not { } scene || ReadItems(values, "rewardContents") is not { } reward)
            {
                ZDebug.LogError($"Event {name} - Invalid day {read.Count}");
                return false;
            }
            read.Add(new EventPuzzleData(this, scene, reward));
        }
        puzzles = read;
        return true;
    }

    private static string? ReadText(JsonMap values, string key)
    {
        if (values.GetValueOrDefault(key) is string { Length: > 0 } text) return text;
        ZDebug.LogError("TryGetString: " + key);
        return null;
    }

    /// <summary>The day as it is written, for players everywhere: a time zone behind it would else move the day for some of them.</summary>
    private static DateTime? ReadDay(JsonMap values, string key)
    {
        if (DateTimeOffset.TryParse(values.GetText(key), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out DateTimeOffset time)) return time.Date;
        ZDebug.LogError("TryGetUnixTimestamp: " + key);
        return null;
    }

    private static int? ReadNumber(JsonMap values, string key)
    {
        if (values.GetText(key) is { } text) return int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
        ZDebug.LogError("TryGetInt: " + key);
        return null;
    }

    /// <summary>"LightningStrike:1,Coins:250".</summary>
    private static List<MTXBundleItem>? ReadItems(JsonMap values, string key)
    {
        if (values.GetText(key) is not { Length: > 0 } text)
        {
            ZDebug.LogError("Missing item array: " + key);
            ZDebug.LogError("TryGetBundleItemArray: " + key);
            return null;
        }
        var items = new List<MTXBundleItem>();
        foreach (string part in text.Split(','))
        {
            // The dialogs show the first item as a boost, so it must be one.
            if (MTXBundleItem.Read(part) is not { } item || (items.Count == 0 && item.GetItemAsBoost() == Boost.BoostType.Unknown))
            {
                ZDebug.LogError("Invalid item: " + part);
                ZDebug.LogError("TryGetBundleItemArray: " + key);
                return null;
            }
            items.Add(item);
        }
        return items;
    }
}
