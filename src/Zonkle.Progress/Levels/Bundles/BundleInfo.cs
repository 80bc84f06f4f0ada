using System.Globalization;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Levels.Bundles;

/// <summary>One bundle: the files of its three parts, and which of them have arrived.</summary>
public sealed class BundleInfo(string key)
{
    public string key { get; } = key;

    /// <summary>-1 until the tunables name it.</summary>
    public int bundleVersion { get; private set; } = -1;

    /// <summary>Kept for the bundle's makers; the game doesn't check it.</summary>
    public string appMinVersion { get; private set; } = "";

    public string manifestFile { get; private set; } = "";

    public string levelsFile { get; private set; } = "";

    public string metamapFile { get; private set; } = "";

    public BundleManifest? manifest { get; set; }

    public bool levelsAvailable { get; set; }

    public bool metamapAvailable { get; set; }

    /// <summary>Takes over the bundle's entry in the tunables, whole or not at all; true for another version, which must be downloaded.</summary>
    /// <exception cref="FormatException">A field of the entry is missing or of the wrong kind.</exception>
    public bool Update(JsonMap entry)
    {
        (string manifestName, string levelsName, string metamapName) = (Text("manifest"), Text("levels"), Text("metamap"));
        string minVersion = Text("appMinVersion");
        int version = int.Parse(entry.GetText("bundleVersion") ?? throw new FormatException("It has no bundleVersion."), CultureInfo.InvariantCulture);

        (manifestFile, levelsFile, metamapFile, appMinVersion) = (manifestName, levelsName, metamapName, minVersion);
        if (version == bundleVersion) return false;
        bundleVersion = version;
        manifest = null;
        // A bundle without a file of levels only lists some that came with the game.
        levelsAvailable = levelsFile.Length == 0;
        metamapAvailable = false;
        return true;

        string Text(string name) => entry.TryGetValue(name, out object? value) && value is null or string
            ? value as string ?? ""
            : throw new FormatException($"Its {name} is no text.");
    }
}
