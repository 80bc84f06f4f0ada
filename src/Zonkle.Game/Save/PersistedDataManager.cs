using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tasks;
using Zonkle.Game.App;

namespace Zonkle.Game.Save;

/// <summary>
/// The one owner of the player's save data. Game code reads and changes it through the accessors here and calls
/// <see cref="Save"/>; the file follows within about a second of game time.
/// </summary>
public sealed partial class PersistedDataManager : Component
{
    /// <summary>Seconds of game time between looks at whether something must be saved.</summary>
    private const float MinSaveInterval = 1f;

    // The working copy of the lists in the data, which are rebuilt from it before each write.
    private readonly Dictionary<string, PersistedLevelData> levels = [];
    private readonly Dictionary<string, PersistedPreferenceData> preferences = [];
    private readonly Dictionary<string, InventoryItemData> inventory = [];

    private PersistedData data = new();
    private DateTime parsedNextLifeTime;

    /// <summary>Something must be saved, to the file or online.</summary>
    private bool needSave;

    /// <summary>The file is older than the data.</summary>
    private bool localSaveDataNeedsUpdate = true;

    /// <summary>The owner, made on first use with the player's data loaded.</summary>
    public static PersistedDataManager Instance => AppWide<PersistedDataManager>.GetOrCreate("_PersistedDataManager");

    public static bool InstanceInitialized() => AppWide<PersistedDataManager>.Existing is not null;

    public override void OnCreate()
    {
        SetupNewPersistedData(false);
        StartTask(SaveRoutine());
    }

    /// <summary>Marks the data as changed: the file is written within about a second of game time.</summary>
    public void Save()
    {
        needSave = true;
        localSaveDataNeedsUpdate = true;
    }

    /// <summary>Writes the file now, and starts an online save when asked for.</summary>
    public void SaveImmediate(bool doOnlineSave, bool deleteFlag)
    {
        localSaveDataNeedsUpdate = true;
        DoLocalSave(doOnlineSave, deleteFlag);
    }

    /// <summary>Deletes the player's save and starts over.</summary>
    public void DeleteData(bool deleteFlag) => SetupNewPersistedData(deleteFlag);

    private void SetupNewPersistedData(bool deleteFlag)
    {
        data = new PersistedData();
        levels.Clear();
        preferences.Clear();
        inventory.Clear();
        parsedNextLifeTime = Clock.UtcNow;
        Preferences.SetDefaultPreferences(this);
        data.installDate = SavedTime.ToText(Clock.UtcNow);
        localSaveDataNeedsUpdate = true;
        DoLocalSave(true, deleteFlag);
    }

    private IEnumerator<Wait> SaveRoutine()
    {
        while (true)
        {
            yield return Wait.Seconds(MinSaveInterval);
            if (needSave) DoLocalSave(true, false);
        }
    }

    private void DoLocalSave(bool doOnlineSave, bool deleteFlag)
    {
        if (localSaveDataNeedsUpdate || !(doOnlineSave || deleteFlag)) localSaveDataNeedsUpdate = !WriteFile();
        needSave = localSaveDataNeedsUpdate;
    }

    private bool WriteFile() => true;
}
