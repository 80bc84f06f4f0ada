using System.IO.Compression;
using Zonkle.Engine.Files;

namespace Zonkle.Screens;

/// <summary>
/// The game's sounds may come apart from the program, as one archive from an address in services.json. Then they lie in
/// the data folder.
/// </summary>
public static class ExpansionFile
{
    private const string FolderName = "sound";

    /// <summary>The file by which a complete folder of sounds is known.</summary>
    private const string Sign = "mix.json";

    /// <summary>Many times what the game's sounds take. A small archive may unpack to whatever a disk holds.</summary>
    private const long MostBytes = 256 * 1024 * 1024;

    /// <summary>Where the archive can be had; "" for nowhere.</summary>
    public static string Address => ServiceSettings.Get("soundArchive");

    /// <summary>The folder of the sounds, beside the program or fetched; null while they are missing.</summary>
    public static string? FindSounds(EngineHost host)
    {
        foreach (string folder in (ReadOnlySpan<string>)[Path.Combine(host.Content.Folder, FolderName), host.Data.PathOf(FolderName)])
            if (File.Exists(Path.Combine(folder, Sign))) return folder;
        return null;
    }

    /// <summary>Puts the archive's files in the place of those in the data folder, once all of them are there. Runs on any thread.</summary>
    /// <exception cref="InvalidDataException">It is no archive of sounds.</exception>
    public static void Unpack(byte[] archive, DataFolder data)
    {
        string folder = data.PathOf(FolderName), aside = folder + ".new";
        Delete(aside);
        try
        {
            using var zip = new ZipArchive(new MemoryStream(archive));
            if (zip.Entries.Sum(static entry => entry.Length) > MostBytes) throw new InvalidDataException("The archive holds more than sounds.");
            zip.ExtractToDirectory(aside);
            if (!File.Exists(Path.Combine(aside, Sign))) throw new InvalidDataException($"The archive holds no {Sign}.");
            Delete(folder);
            Directory.Move(aside, folder);
        }
        finally
        {
            Delete(aside);
        }

        static void Delete(string folder)
        {
            if (Directory.Exists(folder)) Directory.Delete(folder, true);
        }
    }
}
