namespace Zonkle.Engine.Content;

/// <summary>Finds the game's content: beside the program when installed, above it while developing, among its app's resources on macOS.</summary>
public static class ContentFolder
{
    public static string Find()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            foreach (string place in (ReadOnlySpan<string>)["content", "Resources/content"])
            {
                string content = Path.Combine(folder.FullName, place);
                if (Directory.Exists(Path.Combine(content, "scenes"))) return content;
            }
        }
        throw new DirectoryNotFoundException($"No folder 'content' with scenes lies beside or above '{AppContext.BaseDirectory}'.");
    }
}
