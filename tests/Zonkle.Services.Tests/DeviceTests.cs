/*
 * Checks what Device tells the game about the machine it runs on, and which log lines are written.
 * Each test case gets services of its own, started with the test class and disposed with it;
 * calling Start again stands for the next run of the game. The locale is chosen by giving Device a
 * platform that has it set.
 */
using Zonkle.Engine.Logging;

namespace Zonkle.Services.Tests;

public sealed class DeviceTests : IDisposable
{
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    [Fact]
    public void Registry_values_outlive_the_run()
    {
        // Nothing is stored yet, so the fallback comes back. Later an empty text is stored, and it
        // must count as a value: getting "3" again would mean it was taken for a missing one.
        Assert.Equal("3", Device.ReadDataFromRegistry("AdsTurnCap", "3"));
        Device.WriteDataToRegistry("AdsTurnCap", "");
        _services.Start();
        Assert.Equal("", Device.ReadDataFromRegistry("AdsTurnCap", "3"));
    }

    /// <summary>
    /// A language without a name of its own here, such as nds or zh, comes back as its code, with
    /// commas in the number. The country is the region, not the script (TW, not Hant), and is empty
    /// if the locale has none. The region also changes the grouping: es has dots, es-MX commas.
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
        Device.Use(new DesktopPlatform(_services.Host) { Locale = locale });
        Assert.Equal((language, number, country), (Device.GetCurrentLanguage(), Device.FormatNumber(1234567), Device.GetCountryShortCode()));
    }

    [Fact]
    public void Informational_lines_show_only_in_development()
    {
        // The switch is static and outlives this test, so it is put back, and before the
        // assertion, since a failure there would skip it.
        bool verbose = ZDebug.IsVerbose;
        ZDebug.IsVerbose = false;
        ZDebug.Log("unseen");
        ZDebug.Assert(false, "unseen");
        ZDebug.LogError("seen");
        ZDebug.IsVerbose = true;
        ZDebug.Log("seen too");
        ZDebug.IsVerbose = verbose;
        Assert.Equal([(LogKind.Error, "seen"), (LogKind.Plain, "seen too")], _services.Written.Select(entry => (entry.Kind, entry.Text)));
    }
}
