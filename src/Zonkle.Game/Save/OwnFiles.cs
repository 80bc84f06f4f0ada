using Zonkle.Engine.Files;

namespace Zonkle.Game.Save;

/// <summary>What the game writes into the player's folder. All of it goes with his account, and nothing else.</summary>
public static class OwnFiles
{
    /// <summary>Says that the player is gone: whatever is still written until the end goes at the next start at the latest.</summary>
    private const string MarkName = "deleted";

    private static readonly string[] Names =
    [
        "persistedData.*", "*changenumber*", "*lastsave.txt*", "*sent.txt*", "registry.json*", "*Storage*.json*", "device.id*", "deletedAccountInfo.txt*",
        "latestTunable*", "messageLimitData.xml*", "metrics_*.bin*", "link.txt*", "services", "protected", "crashes", "zonkleMobileCache",
    ];

    /// <param name="isLast">Nothing is written any more.</param>
    public static void Erase(DataFolder folder, bool isLast)
    {
        string mark = folder.PathOf(MarkName);
        Try(() => File.WriteAllText(mark, ""));
        foreach (string entry in Names.SelectMany(name => Directory.GetFileSystemEntries(folder.Path, name)))
        {
            Try(() =>
            {
                if (Directory.Exists(entry)) Directory.Delete(entry, recursive: true);
                else File.Delete(entry);
            });
        }
        if (isLast) Try(() => File.Delete(mark));
    }

    /// <summary>At the start, before anything is read: takes away what a program that was ended left of a player who is gone.</summary>
    public static void FinishErasing(DataFolder folder)
    {
        if (File.Exists(folder.PathOf(MarkName))) Erase(folder, isLast: true);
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
