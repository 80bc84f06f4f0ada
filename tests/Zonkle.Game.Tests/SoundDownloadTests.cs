/*
 * Checks how the archive of sounds is fetched and unpacked into the sound folder of the game's
 * data. The first test goes the whole way: GameProgram.Configure leads to the download screen, its
 * button starts the download, and the start scene follows. The second hands bytes straight to
 * ExpansionFile.Unpack and looks at what is left on disk.
 */
using System.IO.Compression;
using Zonkle.Engine.Content;
using Zonkle.Screens;

namespace Zonkle.Game.Tests;

public sealed class SoundDownloadTests : IDisposable
{
    private readonly TestGame _game = new(("start", "[]"));

    /// <summary>
    /// Adds the real download screen to the game, whose only scene of its own is an empty start.
    /// </summary>
    public SoundDownloadTests() => _game.Write("scenes/download.json", File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes", "download.json")));

    private string SoundFolder => Path.Combine(_game.DataFolder, "sound");

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("mix.json", true)]
    [InlineData("something.txt", false)]
    [InlineData(null, false)]
    public void Missing_sounds_are_fetched_once_and_the_game_begins_with_or_without_them(string? entry, bool isGood)
    {
        string archive = Path.Combine(_game.DataFolder, "archive.zip");
        // Without an entry no archive is written, so the download itself fails; with something.txt
        // it succeeds but brings no mix.json.
        if (entry is not null)
            using (ZipArchive zip = ZipFile.Open(archive, ZipArchiveMode.Create)) zip.CreateEntry(entry);
        // A file address, so the test needs no network.
        ServiceSettings.Set("soundArchive", new Uri(archive).AbsoluteUri);
        GameProgram.Configure(_game.Host, "start");
        _game.Run(1.5f);
        Assert.Equal("download", _game.Host.Scenes.CurrentName);
        DownloadObbExample screen = _game.Host.Scenes.FindComponent<DownloadObbExample>()!;
        Assert.Equal((true, "Zonkle needs to download game content. We recommend using a WiFi connection.", "Start Download!"), (screen.question.ActiveInTree, screen.text.Text, screen.buttonText.Text));

        screen.OnStartDownload();
        // The second press comes before the first has finished and must not change the outcome.
        screen.OnStartDownload();
        // The download runs in real time beside the game, hence the sleep. The loop gives up after
        // 500 rounds, at least 2.5 seconds, and the check of the scene then fails.
        for (int i = 0; i < 500 && _game.Host.Scenes.CurrentName == "download"; i++)
        {
            Thread.Sleep(5);
            _game.Run(1f / 60f);
        }
        Assert.Equal("start", _game.Host.Scenes.CurrentName);
        Assert.Equal(isGood ? SoundFolder : null, ExpansionFile.FindSounds(_game.Host));
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData(null, 0)]
    [InlineData("something.txt", 1)]
    [InlineData("mix.json", 257)]
    public void A_bad_archive_leaves_the_sounds_that_are_there_and_nothing_else(string? entry, int megabytes)
    {
        Directory.CreateDirectory(SoundFolder);
        File.WriteAllText(Path.Combine(SoundFolder, "mix.json"), "old");
        using var archive = new MemoryStream();
        if (entry is not null)
        {
            // The zip writes its directory when it is disposed, so this block must end before the
            // bytes are taken. Without an entry the archive stays empty and is no zip at all.
            using var zip = new ZipArchive(archive, ZipArchiveMode.Create, leaveOpen: true);
            using Stream file = zip.CreateEntry(entry, CompressionLevel.Fastest).Open();
            // The zeros shrink to a small archive. The last case has the right name, so it can be
            // refused only for its unpacked size.
            for (byte[] zeros = new byte[1024 * 1024]; megabytes > 0; megabytes--) file.Write(zeros);
        }
        Assert.ThrowsAny<InvalidDataException>(() => ExpansionFile.Unpack(archive.ToArray(), _game.Host.Data));
        Assert.Equal("old", File.ReadAllText(Path.Combine(SoundFolder, "mix.json")));
        // No half-filled folder may remain beside the old sounds.
        Assert.False(Directory.Exists(SoundFolder + ".new"));
    }
}
