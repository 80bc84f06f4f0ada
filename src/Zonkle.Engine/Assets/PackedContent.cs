namespace Zonkle.Engine.Assets;

/// <summary>Finds what the build packed: in the content folder of an installed game, beside the program while developing.</summary>
internal static class PackedContent
{
    /// <summary>The path of a packed file, or null when the art wasn't packed (the engine's own tests run without it).</summary>
    public static string? Find(EngineHost host, string fileName)
    {
        foreach (string folder in (ReadOnlySpan<string>)[host.Content.Folder, Path.Combine(AppContext.BaseDirectory, "content")])
        {
            string path = Path.Combine(folder, fileName);
            if (File.Exists(path)) return path;
        }
        return null;
    }
}
