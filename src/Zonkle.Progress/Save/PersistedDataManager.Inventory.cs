namespace Zonkle.Progress.Save;

/// <summary>Preferences, and items by category and type. Where a summary says so, callers must call Save themselves.</summary>
public sealed partial class PersistedDataManager
{
    // Preferences, for the class Preferences

    public int GetPreferencesCount() => _preferences.Count;

    /// <summary>The record of a preference; a missing one is made, switched off.</summary>
    public PersistedPreferenceData GetPreferenceData(string key)
    {
        if (!_preferences.TryGetValue(key, out PersistedPreferenceData? preference)) _preferences[key] = preference = new PersistedPreferenceData();
        preference.key = key;
        return preference;
    }

    public bool GetPreference(string key) => GetPreferenceData(key).value;

    /// <summary>Doesn't save.</summary>
    public void SetPreference(string key, bool value) => GetPreferenceData(key).value = value;

    public Dictionary<string, bool> GetPreferences() => _preferences.Values.ToDictionary(preference => preference.key!, preference => preference.value);

    // Items

    public static string GetInventoryItemKey(string? category, string? type) => $"{category}:{type}";

    /// <summary>All that the player holds or has held.</summary>
    public IEnumerable<InventoryItemData> GetInventory() => _inventory.Values;

    public int GetInventoryItemCount(string category, string type) => FindItem(category, type)?.count ?? 0;

    /// <summary>Adds to the item, which never falls below 0. Doesn't save.</summary>
    public void ModifyInventoryItemCount(string category, string type, int delta)
    {
        InventoryItemData? item = FindItem(category, type);
        if (item is null) _inventory[GetInventoryItemKey(category, type)] = item = new InventoryItemData { category = category, type = type };
        item.count = Math.Max(0, item.count + delta);
    }

    /// <summary>Whether the starting grant was given.</summary>
    public bool GetInventoryItemSeeded(string category, string type) => FindItem(category, type)?.seeded ?? false;

    public void RecordInventoryItemSeeded(string category, string type)
    {
        if (FindItem(category, type) is { } item) item.seeded = true;
        Save();
    }

    /// <summary>Whether the level gave its extra grant.</summary>
    public bool GetInventoryItemExtraSeeded(string category, string type, string levelDescriptiveName) =>
        FindItem(category, type)?.GetExtraSeeded(levelDescriptiveName) ?? false;

    public void RecordInventoryItemExtraSeeded(string category, string type, string levelDescriptiveName)
    {
        FindItem(category, type)?.RecordExtraSeeded(levelDescriptiveName);
        Save();
    }

    public void RecordItemUsed(string category, string type, int delta)
    {
        FindItem(category, type)?.RecordItemUsed(delta);
        Save();
    }

    public int GetItemUsedCount(string category, string type) => FindItem(category, type)?.used ?? 0;

    /// <summary>Gives back an item that was taken from the inventory but hasn't helped the player.</summary>
    public void ReturnItem(string category, string type)
    {
        if (FindItem(category, type) is not { } item) return;
        item.count++;
        item.used = Math.Max(0, item.used - 1);
        DecrementBoostsUsedCount();
        Save();
    }

    private InventoryItemData? FindItem(string category, string type) => _inventory.GetValueOrDefault(GetInventoryItemKey(category, type));
}
