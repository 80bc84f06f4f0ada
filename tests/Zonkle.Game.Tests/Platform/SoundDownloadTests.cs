/*
 * Follows the download of the sounds from the question on the screen to the scene that comes after
 * it, and checks the unpacking by itself. The archive is a local file given as an address, so no
 * network is needed. GameProgram.Configure sends the game to the download scene first because no
 * sounds are there, and ExpansionFile tells afterwards whether they were found.
 */
using System.IO.Compression;
using Zonkle.Engine.Content;
using Zonkle.Game.Core;
using Zonkle.Game.Platform;

namespace Zonkle.Game.Tests.Platform;

public sealed class SoundDownloadTests : IDisposable
{
    private readonly TestGame game = new(("start", "[]"));

    public SoundDownloadTests() => game.Write("scenes/download.json", File.ReadAllText(Path.Combine(ContentFolder.Find(), "scenes", "download.json")));

    private string SoundFolder => Path.Combine(game.DataFolder, "sound");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// An archive with the mix file is good, one without it is not, and null means that no archive
    /// is there. The game must reach "start" each time.
    /// </summary>
    [Theory]
    [InlineData("mix.json", true)]
    [InlineData("something.txt", false)]
    [InlineData(null, false)]
    public void Missing_sounds_are_fetched_once_and_the_game_begins_with_or_without_them(string? entry, bool isGood)
    {
        string archive = Path.Combine(game.DataFolder, "archive.zip");
        if (entry is not null)
            using (ZipArchive zip = ZipFile.Open(archive, ZipArchiveMode.Create)) zip.CreateEntry(entry);
        ServiceSettings.Set("soundArchive", new Uri(archive).AbsoluteUri);
        GameProgram.Configure(game.Host, "start");
        game.Run(1.5f);
        Assert.Equal("download", game.Host.Scenes.CurrentName);
        DownloadObbExample screen = game.Host.Scenes.FindComponent<DownloadObbExample>()!;
        Assert.Equal((true, "Zonkle needs to download game content. We recommend using a WiFi connection.", "Start Download!"), (screen.question.ActiveInTree, screen.text.Text, screen.buttonText.Text));

        screen.OnStartDownload();
        // The second press must not begin another download.
        screen.OnStartDownload();
        for (int i = 0; i < 500 && game.Host.Scenes.CurrentName == "download"; i++)
        {
            Thread.Sleep(5);
            game.Run(1f / 60f);
        }
        Assert.Equal("start", game.Host.Scenes.CurrentName);
        // Only the good archive leaves a sound folder that is recognised.
        Assert.Equal(isGood ? SoundFolder : null, ExpansionFile.FindSounds(game.Host));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_bad_archive_leaves_the_sounds_that_are_there()
    {
        Directory.CreateDirectory(SoundFolder);
        File.WriteAllText(Path.Combine(SoundFolder, "mix.json"), "old");
        // Three bytes are no zip archive. Unpacking must fail before it touches the folder, so the
        // old file keeps its content.
        Assert.ThrowsAny<InvalidDataException>(() => ExpansionFile.Unpack([1, 2, 3], game.Host.Data));
        Assert.Equal("old", File.ReadAllText(Path.Combine(SoundFolder, "mix.json")));
    }
}
