namespace Zonkle.Progress.Save;

/// <summary>What others may hear of the save data, from its very first load on.</summary>
public sealed partial class PersistedDataManager
{
    /// <summary>What went wrong while data were taken over.</summary>
    public enum LoadProblem { Migration, OnlineLoading, OnlineMigration }

    private static readonly PerHost<Action<PersistedDataManager>?> Created = new();

    /// <summary>The owner is there, and loads the data next.</summary>
    public static event Action<PersistedDataManager>? OnCreated
    {
        add => Created.Value += value;
        remove => Created.Value -= value;
    }

    /// <summary>The file was loaded, or a new player begins.</summary>
    public event Action? OnLoaded;

    /// <summary>The data have the current layout.</summary>
    public event Action<MIGRATION_STATUS>? OnMigrated;

    /// <summary>Data of the given version could not be taken over.</summary>
    public event Action<LoadProblem, int>? OnLoadFailed;

    /// <summary>Another account takes the place of a social one (the first text) or of an Apple one (the second); the other text is "".</summary>
    public event Action<string, string>? OnAccountChanging;

    /// <summary>Progress from here and from the service becomes one: the highest level played on either side.</summary>
    public event Action<int, int>? OnPlayersMerged;

    internal void TellMerge(int levelHere, int levelOnServer) => OnPlayersMerged.Raise(levelHere, levelOnServer);
}
