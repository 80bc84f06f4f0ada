namespace Zonkle.Engine.Files;

/// <summary>The folder that outlives the program: saves, caches, preferences and what names this device.</summary>
public sealed class DataFolder
{
    private const string DeviceIdFile = "device.id";

    private readonly string given;
    private string? deviceId;

    internal DataFolder(string given) => this.given = given;

    /// <summary>The folder itself. Without one in the settings it is a new temporary folder, so that a tool or test never touches a player's saves.</summary>
    public string Path => field ??= given.Length > 0
        ? Directory.CreateDirectory(given).FullName
        : Directory.CreateTempSubdirectory("zonkle-data-").FullName;

    /// <summary>A text that stands for this device; made at the first start and kept, even when everything else is wiped.</summary>
    public string DeviceId => deviceId ??= ReadOrMakeDeviceId();

    /// <summary>The folder of a player who starts the game the usual way.</summary>
    public static string OfUser() =>
        System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Zonkle");

    public string PathOf(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>Empties the folder but for the device's id.</summary>
    public void Wipe()
    {
        string id = DeviceId;
        foreach (string folder in Directory.GetDirectories(Path)) Directory.Delete(folder, true);
        foreach (string file in Directory.GetFiles(Path))
            if (file != PathOf(DeviceIdFile)) File.Delete(file);
        deviceId = id;
    }

    private string ReadOrMakeDeviceId()
    {
        string path = PathOf(DeviceIdFile);
        if (File.Exists(path) && File.ReadAllText(path).Trim() is { Length: > 0 } known) return known;
        string id = Guid.NewGuid().ToString("N");
        SafeFile.Write(path, id);
        return id;
    }
}
