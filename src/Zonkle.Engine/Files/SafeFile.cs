using System.Diagnostics;
using System.Text;

namespace Zonkle.Engine.Files;

/// <summary>
/// Text files that a crash or a full disk can't leave half written: the text goes to a temporary file, reaches the disk
/// and then replaces the old file, which stays as the backup.
/// </summary>
public static class SafeFile
{
    /// <summary>How long a virus scanner or a backup may hold a file before it counts as out of reach.</summary>
    public const int PatienceMilliseconds = 1000;

    private static readonly UTF8Encoding Encoding = new(encoderShouldEmitUTF8Identifier: false);

    /// <param name="waitsForDisk">
    /// False for a caller that can't wait: the system brings the text to the disk within seconds. Until then a power cut
    /// can still take it and leave the backup; a crash of the program can't.
    /// </param>
    public static void Write(string path, string text, bool waitsForDisk = true)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string temporary = path + ".new";
        using (var stream = new FileStream(temporary, FileMode.Create, FileAccess.Write))
        {
            stream.Write(Encoding.GetBytes(text));
            stream.Flush(flushToDisk: waitsForDisk);
        }
        if (File.Exists(path)) File.Replace(temporary, path, BackupOf(path), ignoreMetadataErrors: true);
        else File.Move(temporary, path);
    }

    /// <summary>
    /// The file's text, or null when there is no file. While another program holds the file, reading is tried again for
    /// a while. An exception after that says nothing against the text, which may be the best there is.
    /// </summary>
    /// <exception cref="IOException">The file can't be opened now.</exception>
    /// <exception cref="UnauthorizedAccessException">The file can't be opened by this user.</exception>
    public static string? Read(string path, int patienceMilliseconds = PatienceMilliseconds)
    {
        for (long start = Stopwatch.GetTimestamp(); ; Thread.Sleep(20))
        {
            try
            {
                return File.Exists(path) ? File.ReadAllText(path) : null;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(start).TotalMilliseconds < patienceMilliseconds)
            {
                // Once more.
            }
        }
    }

    /// <summary>Removes the file and its backup; a missing one is no error.</summary>
    public static void Delete(string path)
    {
        // The backup goes first: left alone, it would look as if a crash had taken the file.
        File.Delete(BackupOf(path));
        File.Delete(path);
    }

    /// <summary>Where the text before the last write lies, if there was one.</summary>
    public static string BackupOf(string path) => path + ".bak";
}
