namespace Zonkle.ArtPacker;

/// <summary>Two builds of the same clone never pack at once: the second waits, and then finds everything done.</summary>
internal static class PackingLock
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    public static IDisposable Take(string directory)
    {
        var file = Path.Combine(directory, ".lock");
        var end = DateTime.UtcNow + Patience;
        while (true)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (DateTime.UtcNow < end)
            {
                Thread.Sleep(100);
            }
        }
    }
}
