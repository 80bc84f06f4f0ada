using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Files;

/// <summary>The folder that outlives the program: saves, caches, preferences and what names this device.</summary>
public sealed class DataFolder
{
    private const string DeviceIdFile = "device.id";

    private readonly string _given;
    private string? _deviceId;
    private string? _makeshiftId;

    internal DataFolder(string given) => _given = given;

    /// <summary>The folder itself. Without one in the settings it is a new temporary folder, so that a tool or test never touches a player's saves.</summary>
    public string Path => field ??= Open();

    /// <summary>A text that stands for this device; made at the first start and kept.</summary>
    public string DeviceId => _deviceId ??= ReadOrMakeDeviceId();

    /// <summary>
    /// False when the id's file can't be used now, and the id is made up for this run: nothing may be filed under it.
    /// </summary>
    public bool IsDeviceKnown => DeviceId != _makeshiftId;

    /// <summary>
    /// The folder of a player who starts the game the usual way. It keeps its name when the game gets another one: whoever
    /// plays already has his progress there.
    /// </summary>
    public static string OfUser() =>
        System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Zonkle");

    public string PathOf(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>A player without a usable folder can still play, but nothing is kept.</summary>
    private string Open()
    {
        try
        {
            if (_given.Length > 0) return Directory.CreateDirectory(_given).FullName;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Nothing will outlive this run: {exception.Message}");
        }
        return Directory.CreateTempSubdirectory("zonkle-data-").FullName;
    }

    private string ReadOrMakeDeviceId()
    {
        string path = PathOf(DeviceIdFile);
        string id = Guid.NewGuid().ToString("N");
        try
        {
            if (SafeFile.Read(path)?.Trim() is { Length: > 0 } known) return known;
            SafeFile.Write(path, id);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The device has another id at the next start: {exception.Message}");
            _makeshiftId = id;
        }
        return id;
    }
}
