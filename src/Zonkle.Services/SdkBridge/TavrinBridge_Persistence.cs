namespace Zonkle.Services.SdkBridge;

/// <summary>A store of texts by name, which the platform's library keeps from run to run.</summary>
public sealed class TavrinBridge_Persistence(nint handle) : OwningHandle(handle)
{
    public enum Storage { STORAGE_DOCUMENT = 0, STORAGE_CACHE = 1, STORAGE_TEMP = 2 }

    public enum MergePolicy { MERGE_OVERWRITE = 0, MERGE_SOURCE_FIRST = 1, MERGE_TARGET_FIRST = 2 }

    public enum RemoteSynchronization { REMOTE_LOCAL = 0, REMOTE_ICLOUD = 1, REMOTE_VAULT_SERVICE = 2 }

    protected override string ReleaseEntry => "TavrinBridge_PersistenceWrapper_Dispose";

    public string? GetIdentifier() => Ask<string?>("getIdentifier");

    public Storage GetStorage() => Ask<Storage>("getStorage");

    public bool GetEncryption() => Ask<bool>("getEncryption");

    public void SetEncryption(bool encryption) => Tell("setEncryption", encryption);

    public void SetValue(string key, string? value) => Tell("setValue", key, value);

    /// <summary>Null for what was never set.</summary>
    public string? GetStringValue(string key) => Ask<string?>("getStringValue", key);

    public void AddEntries(IReadOnlyDictionary<string, string?> dictionary) => Tell("addEntries", dictionary);

    public void Clean() => Tell("clean");

    public void Synchronize() => Tell("synchronize");
}

/// <summary>Opens the stores of the platform's library.</summary>
public sealed class TavrinBridge_PersistenceService : SdkComponent<TavrinBridge_PersistenceService>
{
    /// <summary>The game's own store of a kind.</summary>
    public static TavrinBridge_Persistence GetAppPersistence(TavrinBridge_Persistence.Storage storage) => Ask<TavrinBridge_Persistence>("getAppPersistence", storage);

    public TavrinBridge_Persistence GetPersistence(string identifier, TavrinBridge_Persistence.Storage storage) =>
        Ask<TavrinBridge_Persistence>("getPersistence", identifier, storage);

    public static TavrinBridge_Persistence GetPersistenceForTavrinComponent(string componentId, TavrinBridge_Persistence.Storage storage) =>
        Ask<TavrinBridge_Persistence>("getPersistenceForTavrinComponent", componentId, storage);

    public void MigratePersistence(
        string sourcePersistenceId, TavrinBridge_Persistence.Storage storage, string targetPersistenceId, TavrinBridge_Persistence.MergePolicy mergePolicy) =>
        Tell("migratePersistence", sourcePersistenceId, storage, targetPersistenceId, mergePolicy);

    public void WipeAllDataAndForceTerminate() => Tell("wipeAllDataAndForceTerminate");
}
