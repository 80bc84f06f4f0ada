using System.Diagnostics;
using Zonkle.Engine.Files;
using Zonkle.Progress.Save.Calden;
using Zonkle.Progress.Texts;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Progress.Save;

/// <summary>
/// The one owner of the player's save data. Game code reads and changes it through the accessors here and calls
/// <see cref="Save"/>; the file follows within about a second of game time. At the end of the game this component comes
/// last, so that what a board gives back to the player is still saved.
/// </summary>
[ExecutionOrder(int.MaxValue)]
public sealed partial class PersistedDataManager : Component
{
    /// <summary>How the save data came to its current layout; the servers know the numbers.</summary>
    public enum MIGRATION_STATUS
    {
        MigrationFailed = 0,
        NewUser = 1,
        V2ToV3User = 2,
        ExistingUser = 3,
        V3ToV4User = 4,
        V2ToV4User = 5,
        V4ToV5User = 6,
        V3ToV5User = 7,
        V2ToV5User = 8,
    }

    /// <summary>Seconds of game time between looks at whether something must be saved.</summary>
    private const float MinSaveInterval = 1f;

    /// <summary>After so many failed tries in a row the player is told. A single one may fail because another program looks at the file.</summary>
    private const int FailuresToTell = 5;

    // The working copy of three lists of the data, which are rebuilt from it before each write.
    private readonly Dictionary<string, PersistedLevelData> _levels = [];
    private readonly Dictionary<string, PersistedPreferenceData> _preferences = [];
    private readonly Dictionary<string, InventoryItemData> _inventory = [];

    private JSONDataPersistor _jsonPersistor = null!;
    private PersistedData _data = null!;
    private DateTime _parsedNextLifeTime;

    /// <summary>The file is older than the data.</summary>
    private bool _isFileOld = true;

    /// <summary>There are changes that haven't been sent to the service; they are, as soon as it allows another save.</summary>
    private bool _isServerOld;

    /// <summary>The owner, made on first use with the player's data loaded.</summary>
    public static PersistedDataManager instance => AppWide<PersistedDataManager>.GetOrCreate("_PersistedDataManager");

    public static bool InstanceInitialized() => AppWide<PersistedDataManager>.Existing is not null;

    public override void OnCreate()
    {
        Created.Value.Raise(this);
        _jsonPersistor = new JSONDataPersistor(Host.Data);
        Load();
        PlayerConsent.Current.Changed += GoOnline;
        GoOnline();
        StartTask(SaveRoutine());
    }

    /// <summary>
    /// Saves when the player leaves the window: game time, for which the save routine waits, stands still then, and he
    /// may never come back.
    /// </summary>
    public override void OnFocus(bool focused)
    {
        if (!focused && (_isFileOld || _isServerOld || _hasOnlineSaveFailed)) DoLocalSave(true, false);
    }

    public override void OnQuit()
    {
        // The player may never start the game here again, so the interval between two online saves doesn't count now.
        ClearCaldenThrottles();
        if (_isFileOld) _isFileOld = !WriteFileAtLast();
        if (_isServerOld || _hasOnlineSaveFailed) DoOnlineSave(false);
        Host.EndAfter(HasServerEverything);
        if (_isFileOld) Tell("SaveFailedTitle", "SaveFailedAtEndText");
    }

    /// <summary>Marks the data as changed: the file is written within about a second of game time.</summary>
    public void Save()
    {
        _isFileOld = _isServerOld = true;
    }

    /// <summary>Writes the file now, and starts an online save when asked for.</summary>
    public void SaveImmediate(bool doOnlineSave, bool deleteFlag)
    {
        _isFileOld = true;
        ClearCaldenThrottles();
        if (_isChangingTogether) _isServerOld |= doOnlineSave;
        else DoLocalSave(doOnlineSave, deleteFlag);
    }

    /// <summary>Deletes the player's save and starts over.</summary>
    public void DeleteData(bool deleteFlag)
    {
        try
        {
            _jsonPersistor.Delete();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"<PersistedDataManager> Failed to delete data from {Host.Data.Path}/persistedData.json");
        }
        SetupNewPersistedData(deleteFlag);
    }

    /// <summary>The player's account was deleted: nothing of it stays here.</summary>
    private void ResetData(IEnumerable<Account> deleted)
    {
        if (ISocialLogin.Current.CurrentAccount is not null) ISocialLogin.Current.FBLogout();
        ZDebug.Log("Account deleted on Load");
        DeletePlatform_AllRegistryEntry();
        StartOver(deleted);
        StartTask(BeginAgainOnMap());
    }

    /// <summary>Takes back what the player had agreed to.</summary>
    public static void DeletePlatform_AllRegistryEntry()
    {
        foreach (string key in (ReadOnlySpan<string>)
            [
                GDPRUtils.GDPRConstants.HasChangedQZOptOutKey, GDPRUtils.GDPRConstants.UsageSharingKey, GDPRUtils.GDPRConstants.QZOptOutKey,
                GDPRUtils.GDPRConstants.ThirdPartyOptOutKey, GDPRUtils.GDPRConstants.HasChangedThirdPartyOptOutKey, GDPRUtils.GDPRConstants.ThirdPartyPopupShownKey,
            ])
            Platform.WriteDataToRegistry(key, "");
    }

    private void Load()
    {
        // The file of the first layout only counts while there is none of a later one.
        var legacy = new XMLDataPersistor(Host.Data);
        PersistedData? found = _jsonPersistor.Load() ? _jsonPersistor.Data : legacy.Load() ? legacy.Data : null;
        if (!_jsonPersistor.IsLatest && !_jsonPersistor.IsOutOfReach) OwnFiles.ForgetLastSaves(Host.Data);
        if (found is null)
        {
            OnMigrated.Raise(MIGRATION_STATUS.NewUser);
            SetupNewPersistedData(false);
            return;
        }
        try
        {
            _data = Migrate(found);
            // A save file that was copied from another device now belongs to the player of this one.
            if (Host.Data.IsDeviceKnown) _data.playerID = ZonkleUtil.Instance.EncryptedPlayerId;
            CachePersistedData();
        }
        catch (Exception exception)
        {
            ZDebug.LogException(exception);
            OnLoadFailed.Raise(LoadProblem.Migration, found.schemaVersion);
            ZDebug.LogError("<PersistedDataManager> Exception encountered while migrating user data, setting up new user data");
            _jsonPersistor.SetAside(keepInPlace: true);
            OwnFiles.ForgetLastSaves(Host.Data);
            SetupNewPersistedData(false);
            return;
        }
        OnLoaded.Raise();
        if (legacy.Data is not null && WriteFile()) legacy.Delete();
    }

    private PersistedData Migrate(PersistedData found)
    {
        int version = found.schemaVersion;
        PersistedData migrated = PersistedDataMigrator.Migrate(found);
        OnMigrated.Raise(PersistedDataMigrator.GetStatus(version));
        return migrated;
    }

    private void SetupNewPersistedData(bool deleteFlag)
    {
        _data = new PersistedData { installDate = SavedTime.ToText(Clock.UtcNow) };
        CachePersistedData();
        Preferences.SetDefaultPreferences(this);
        _isFileOld = true;
        DoLocalSave(true, deleteFlag);
        OnLoaded.Raise();
    }

    private void CachePersistedData()
    {
        _levels.Clear();
        foreach (PersistedLevelData level in _data.levels) _levels[level.name!] = level;
        if (!SavedTime.TryReadUtc(_data.nextLifeTime, out _parsedNextLifeTime)) _parsedNextLifeTime = Clock.UtcNow;
        _preferences.Clear();
        foreach (PersistedPreferenceData preference in _data.preferences) _preferences[preference.key!] = preference;
        _inventory.Clear();
        foreach (InventoryItemData item in _data.inventory) _inventory[GetInventoryItemKey(item.category, item.type)] = item;
    }

    private IEnumerator<Wait> SaveRoutine()
    {
        for (bool isTold = false; _jsonPersistor.IsOutOfReach; isTold = true)
        {
            yield return Wait.Seconds(MinSaveInterval);
            if (_jsonPersistor.CanBeOpened())
            {
                Load();
                GoOnline();
                StartTask(BeginAgainOnMap());
            }
            else if (!isTold)
            {
                string key = _jsonPersistor.IsForbidden ? "SaveForbidden" : "SaveOutOfReach";
                Tell(key + "Title", key + "Text");
            }
        }
        for (int failures = 0; ; failures = _isFileOld ? failures + 1 : 0)
        {
            if (failures == FailuresToTell) Tell("SaveFailedTitle", "SaveFailedText");
            yield return Wait.Seconds(MinSaveInterval);
            if (_isFileOld || _isServerOld) DoLocalSave(true, false);
        }
    }

    /// <summary>Reloads the map for a player whose progress was found or deleted while he saw it, or who was taken for a new one.</summary>
    private IEnumerator<Wait> BeginAgainOnMap()
    {
        if (Host.Scenes.CurrentName is not (LevelManager.MetamapSceneName or LevelManager.FirstLevelTutorial)) yield break;
        yield return Wait.Until(static () => !SharedManagers.levelManager.isLoadingScreenUp);
        SharedManagers.levelManager.LoadLevel(LevelManager.MetamapSceneName);
    }

    private void Tell(string titleKey, string textKey)
    {
        LocalizationManager texts = LocalizationManager.GetInstance();
        (string title, string text) = (texts.GetLocalizedString(titleKey), texts.GetLocalizedString(textKey));
        // The window closes before an alert of the game could be read.
        if (Host.IsQuitting) Host.Display.ShowMessage(title, text);
        else NativeAlertHelper.ShowNativeAlert(title, text);
    }

    private void DoLocalSave(bool doOnlineSave, bool deleteFlag)
    {
        if (_isFileOld) _isFileOld = !WriteFile();
        if (doOnlineSave) DoOnlineSave(deleteFlag);
    }

    private bool WriteFile(bool waitsForDisk = true)
    {
        if (_deletion == Deletion.Done) return true;
        GatherPersistedData();
        _jsonPersistor.Data = _data;
        return _jsonPersistor.Save(waitsForDisk);
    }

    /// <summary>
    /// Writes the file at the end of the game. A failure may only mean that another program has the file open, and nobody
    /// tries again later: so this method does, for a short while.
    /// </summary>
    private bool WriteFileAtLast()
    {
        long start = Stopwatch.GetTimestamp();
        while (!WriteFile())
        {
            if (_jsonPersistor.IsOutOfReach || Stopwatch.GetElapsedTime(start).TotalMilliseconds > SafeFile.PatienceMilliseconds) return false;
            Thread.Sleep(20);
        }
        return true;
    }

    private void GatherPersistedData()
    {
        _data.schemaVersion = JSONDataPersistor.CurrentSchemaVersion;
        _data.levels = [.. _levels.Values.OrderBy(level => level.name, StringComparer.Ordinal)];
        _data.preferences = [.. _preferences.Values];
        _data.inventory = [.. _inventory.Values];
    }
}
