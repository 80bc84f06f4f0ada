using Zonkle.Engine.Files;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>Changes that belong together, such as a price and what was bought for it.</summary>
public sealed partial class PersistedDataManager
{
    private bool _isChangingTogether;

    /// <summary>
    /// Makes all of the changes or none. Whatever saves meanwhile, the file gets them in one write at the end; after
    /// an exception, which reaches the caller, the data is what it was. A call from within the changes joins them.
    /// </summary>
    /// <param name="waitsForDisk">False in the middle of a flight, which a slow disk would hold up: see <see cref="SafeFile.Write"/>. With online saves it waits all the same.</param>
    /// <returns>Whether the file has them. If not, it gets them as soon as it can be written.</returns>
    public bool ChangeTogether(Action changes, bool waitsForDisk = true)
    {
        if (_isChangingTogether)
        {
            changes();
            return false;
        }
        GatherPersistedData();
        var before = new JsonMap();
        new SaveFileWriter(before).Visit(_data);
        // As a text, since the JSON map shares its lists with the data.
        string text = JsonText.Write(before);
        _isChangingTogether = true;
        try
        {
            changes();
        }
        catch
        {
            Restore(text);
            throw;
        }
        finally
        {
            _isChangingTogether = false;
        }
        ClearCaldenThrottles();
        // An online save notes on disk at once what it has sent. If a power cut left an older save file beside that note, its
        // old values would pass for newer changes, and undo these on the service, too.
        _isFileOld = !WriteFile(waitsForDisk || _privateDataPersistor is not null);
        DoOnlineSave(deleteFlag: false);
        return !_isFileOld;
    }

    private void Restore(string text)
    {
        // The text holds none of these.
        var restored = new PersistedData { playerFBToken = _data.playerFBToken, appleID = _data.appleID, file = _data.file };
        new SaveFileReader((JsonMap)JsonText.Parse(text)!, salvage: false).Visit(restored);
        restored.SyncPersistedLifeData();
        _data = restored;
        CachePersistedData();
    }
}
