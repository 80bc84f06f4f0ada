using System.Text;

namespace Zonkle.Engine.Files;

/// <summary>
/// Text files that a crash or a full disk can't leave half written: the text goes to a temporary file, reaches the
/// disk and then takes the old file's place, which stays as the backup.
/// </summary>
public static class SafeFile
{
    private static readonly UTF8Encoding Encoding = new(encoderShouldEmitUTF8Identifier: false);

    public static void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string temporary = path + ".new";
        using (var stream = new FileStream(temporary, FileMode.Create, FileAccess.Write))
        {
            stream.Write(Encoding.GetBytes(text));
            stream.Flush(flushToDisk: true);
        }
        if (File.Exists(path)) File.Replace(temporary, path, BackupOf(path), ignoreMetadataErrors: true);
        else File.Move(temporary, path);
    }

    /// <summary>Removes the file and its backup; a missing one is no error.</summary>
    public static void Delete(string path)
    {
        // The backup first: alone it would count as a file that a crash took away.
        File.Delete(BackupOf(path));
        File.Delete(path);
    }

    /// <summary>Where the text before the last write lies, if there was one.</summary>
    public static string BackupOf(string path) => path + ".bak";
}
