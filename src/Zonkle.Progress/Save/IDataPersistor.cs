namespace Zonkle.Progress.Save;

/// <summary>A place on disk for the player's save data.</summary>
public interface IDataPersistor
{
    /// <summary>Whether the data now is on disk.</summary>
    bool Save();

    /// <summary>Whether there was data that could be read.</summary>
    bool Load();

    void Delete();
}
