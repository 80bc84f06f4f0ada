using Zonkle.Services.Local;

namespace Zonkle.Services.Tests.Local;

public sealed class LocalDeepLinksTests
{
    [Fact]
    public void Several_starts_at_once_all_reach_the_game_that_runs()
    {
        // There a file that is just being replaced can't be replaced again; one call of several is enough.
        if (OperatingSystem.IsWindows()) return;
        DirectoryInfo saves = Directory.CreateTempSubdirectory("zonkle-link-");
        bool[] reached = new bool[50];
        Parallel.For(0, reached.Length, i => reached[i] = LocalDeepLinks.Leave(saves.FullName, ""));

        Assert.DoesNotContain(false, reached);
        Assert.Equal("link.txt", Assert.Single(saves.GetFiles()).Name);
        saves.Delete(true);
    }
}
