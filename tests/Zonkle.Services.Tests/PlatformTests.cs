/*
 * Checks what Platform and its neighbours give the game: stored values, texts that follow the
 * locale, log lines, web pages and the player's id. Each test case has its own services, whose
 * display notes the addresses it is asked to open. A second Start plays the next run on the same
 * data, which shows what is really kept.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Logging;

namespace Zonkle.Services.Tests;

public sealed class PlatformTests : IDisposable
{
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    [Fact]
    public void Registry_values_outlive_the_run()
    {
        Assert.Equal("3", Platform.ReadDataFromRegistry("AdsTurnCap", "3"));
        // Storing an empty text isn't the same as storing nothing: after the restart it must win
        // over the fallback "3".
        Platform.WriteDataToRegistry("AdsTurnCap", "");
        _services.Start();
        Assert.Equal("", Platform.ReadDataFromRegistry("AdsTurnCap", "3"));
    }

    /// <summary>
    /// The cases cover a locale without a region (es, empty country), one with a script in the
    /// middle (zh-Hant-TW), languages known by their code alone (nds, zh), and separators that
    /// differ within a language: de has dots, de-CH has ’. The French spaces are non-breaking,
    /// U+00A0.
    /// </summary>
    [Theory]
    [InlineData("en-US", "English", "1,234,567", "US")]
    [InlineData("de-DE", "German", "1.234.567", "DE")]
    [InlineData("fr-CA", "French", "1\u00A0234\u00A0567", "CA")]
    [InlineData("nds-DE", "nds", "1,234,567", "DE")]
    [InlineData("zh-Hant-TW", "zh", "1,234,567", "TW")]
    [InlineData("es", "Spanish", "1.234.567", "")]
    [InlineData("es-MX", "Spanish", "1,234,567", "MX")]
    [InlineData("de-CH", "German", "1’234’567", "CH")]
    public void Numbers_languages_and_countries_follow_the_locale(string locale, string language, string number, string country)
    {
        Platform.Use(new DesktopPlatform(_services.Host) { Locale = locale });
        Assert.Equal((language, number, country), (Platform.GetCurrentLanguage(), Platform.FormatNumber(1234567), Platform.GetCountryShortCode()));
    }

    [Fact]
    public void Informational_lines_show_only_in_development()
    {
        // Other tests see the same static switch. Restoring it ahead of the assertion keeps a
        // failure here from changing what they log.
        bool verbose = ZDebug.IsVerbose;
        ZDebug.IsVerbose = false;
        ZDebug.Log("unseen");
        // A failed assertion counts as informational here: with the switch off it writes nothing
        // and doesn't throw.
        ZDebug.Assert(false, "unseen");
        ZDebug.LogError("seen");
        ZDebug.IsVerbose = true;
        ZDebug.Log("seen too");
        ZDebug.IsVerbose = verbose;
        Assert.Equal([(LogKind.Error, "seen"), (LogKind.Plain, "seen too")], _services.Written.Select(entry => (entry.Kind, entry.Text)));
    }

    [Theory]
    [InlineData("https://zonkle.example/news", 1)]
    [InlineData("file:///bin/sh", 0)]
    public void An_object_may_open_a_web_page_and_nothing_else(string address, int opened)
    {
        // The address is set in the callback of Add, and no further call follows: the component
        // must have opened the page by the time Add returns. The file address must leave the list
        // empty.
        _services.Host.Scenes.Create("news").Add<GotoWebsiteOnActivate>(made => made.url = address);
        Assert.Equal(opened, ((SilentDisplay)_services.Host.Display).OpenedAddresses.Count);
    }

    [Fact]
    public void The_player_is_a_salted_digest_of_the_device()
    {
        // The well-known MD5 value for "abc" fixes the form of the text as well: 32 hexadecimal
        // digits in lower case.
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", ZonkleUtil.Md5Sum("abc"));
        string player = ZonkleUtil.Instance.EncryptedPlayerId;
        // The id hangs on the device's id and the fixed ending alone. Changing either one, or the
        // order they are joined in, would make the same player a stranger.
        Assert.Equal(ZonkleUtil.Md5Sum(_services.Host.Data.DeviceId + "-marvo-tinsel"), player);
        _services.Start();
        Assert.Equal(player, ZonkleUtil.Instance.EncryptedPlayerId);
    }
}
