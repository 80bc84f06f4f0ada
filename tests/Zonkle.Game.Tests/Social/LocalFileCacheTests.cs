/*
 * Checks that stored texts stay inside the cache's own folder and are given back only up to a
 * given age, which the test changes by moving the game's clock.
 */
using Zonkle.Live.Social;

namespace Zonkle.Game.Tests.Social;

public sealed class LocalFileCacheTests
{
    [Fact]
    public void The_cache_keeps_young_texts_inside_its_folder()
    {
        using var game = new TestGame();
        game.Now = DateTime.UtcNow;
        LocalFileCache.Store("../friend_data_1", "text");
        Assert.True(LocalFileCache.TryLoad("../friend_data_1", 2400f, out string? text));
        Assert.Equal("text", text);
        // Taken literally, the name would have put the file here, beside the cache folder.
        Assert.Equal(["device.id", "services", "zonkleMobileCache"], Directory.GetFileSystemEntries(game.DataFolder).Select(Path.GetFileName).Order());
        // One second more than the allowed 2400.
        game.Now += TimeSpan.FromSeconds(2401);
        Assert.False(LocalFileCache.TryLoad("../friend_data_1", 2400f, out _));
        // The clock was set back: the text may be of any age.
        game.Now -= TimeSpan.FromDays(1);
        Assert.False(LocalFileCache.TryLoad("../friend_data_1", 2400f, out _));
        Assert.False(LocalFileCache.TryLoad("unknown", 2400f, out _));
        Assert.Empty(game.Written);
    }
}
