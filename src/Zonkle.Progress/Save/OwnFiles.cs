using Zonkle.Engine.Files;

namespace Zonkle.Progress.Save;

/// <summary>What the game writes into the player's folder, downloaded sounds aside. When he deletes his account, all of it goes, and nothing else.</summary>
public static class OwnFiles
{
    /// <summary>
    /// A file that says that the player is gone: whatever is still written until the program ends is deleted at the
    /// next start at the latest.
    /// </summary>
    private const string MarkName = "deleted";

    /// <summary>The copies that the service last got from here, and their change numbers.</summary>
    private static readonly string[] LastSaves = ["*changenumber*", "*lastsave.txt*", "*sent.txt*"];

    private static readonly string[] Names =
    [
        .. LastSaves, "persistedData.*", "registry.json*", "*Storage*.json*", "device.id*", "deletedAccountInfo.txt*",
        "latestTunable*", "messageLimitData.xml*", "metrics_*.bin*", "link.txt*", "services", "protected", "crashes", "zonkleMobileCache",
    ];

    /// <param name="isLast">True when the game writes nothing any more, so that the mark can go, too.</param>
    public static void Erase(DataFolder folder, bool isLast)
    {
        string mark = folder.PathOf(MarkName);
        Try(() => File.WriteAllText(mark, ""));
        Erase(folder, Names);
        if (isLast) Try(() => File.Delete(mark));
    }

    /// <summary>Called when the save file is lost. If these files stayed, the service would take whatever is sent from now on for newer than what it has.</summary>
    public static void ForgetLastSaves(DataFolder folder) => Erase(folder, LastSaves);

    /// <summary>Something was sent to the service from here.</summary>
    public static bool HasLastSaves(DataFolder folder) => LastSaves.Any(name => Directory.EnumerateFiles(folder.Path, name).Any());

    /// <summary>
    /// At the start, before anything is read: deletes what the last run has left of a player who is gone, if it was
    /// ended too early.
    /// </summary>
    public static void FinishErasing(DataFolder folder)
    {
        if (File.Exists(folder.PathOf(MarkName))) Erase(folder, isLast: true);
    }

    private static void Erase(DataFolder folder, string[] names)
    {
        foreach (string entry in names.SelectMany(name => Directory.GetFileSystemEntries(folder.Path, name)))
        {
            Try(() =>
            {
                if (Directory.Exists(entry)) Directory.Delete(entry, recursive: true);
                else File.Delete(entry);
            });
        }
    }

    private static void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"Something of the player can't be deleted: {exception.Message}");
        }
    }
}
