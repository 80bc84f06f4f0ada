namespace Zonkle.Desktop;

/// <summary>Keeps a second program off the same saves: each would write over what the other one saved.</summary>
internal static class FolderClaim
{
    /// <summary>Held until the program ends, however it ends.</summary>
    private static FileStream? _claim;

    /// <summary>False while another program has the folder.</summary>
    public static bool Take(string folder)
    {
        string path = Path.Combine(folder, "in-use");
        try
        {
            Directory.CreateDirectory(folder);
            _claim = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            return false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Where nothing can be written there is nothing to lose.
        }
        return true;
    }
}
