/*
 * Checks that a service's stored values survive a time when their file can't be opened. What the
 * game sets meanwhile must neither get lost nor replace what the file already held.
 */
using Zonkle.Engine.Json;
using Zonkle.Services.Local;

namespace Zonkle.Services.Tests.Local;

public sealed class LocalServiceTests : IDisposable
{
    private readonly TestServices _run = new();

    public void Dispose() => _run.Dispose();

    /// <summary>A virus scanner or a cloud folder looks at the file just when the game starts.</summary>
    [Fact]
    public void A_file_that_was_held_at_the_start_keeps_what_it_had()
    {
        string file = Path.Combine(_run.DataFolder, "services", "answers.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, """{ "old": "known" }""");
        var service = new LocalService("answers");
        // Sharing nothing makes other attempts to open the file fail. The service then shows no
        // values, takes new ones, and answers false when asked to save them.
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Empty(service.Kept);
            service.Kept["new"] = "said meanwhile";
            Assert.False(service.Keep());
        }
        // With the file free again, saving must bring together both sides: the old entry, which
        // the service couldn't read at first, and the new one.
        Assert.True(service.Keep());
        Assert.True(JsonText.TryParseMap(File.ReadAllText(file), out JsonMap? kept));
        Assert.Equal(("known", "said meanwhile"), (kept.GetText("old"), kept.GetText("new")));
    }
}
