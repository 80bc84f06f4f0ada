/*
 * Checks how texts are chosen, parsed and worded: the table that serves a device, the splitting of
 * CSV lines into fields and keys, and the form of timers and links. The constructor writes two
 * small tables as the test's own content and then puts a test device in place of the platform.
 * Tests that depend on the device set its locale or language before they ask for the manager. The
 * parsing tests call static methods and need neither tables nor device.
 */
using Zonkle.Engine.Logging;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Texts;

public sealed class LocalizationManagerTests : IDisposable
{
    private readonly TestDevice _device = new();
    private readonly TestGame _game = new(hasOwnContent: true);

    public LocalizationManagerTests()
    {
        // A row holds the text first and its key second. The French table lacks "Rest", so that
        // key shows the fallback to English.
        _game.Write("texts/en-US.csv", "Hello {FRIEND},Greeting\nOnly English,Rest\n");
        _game.Write("texts/fr-FR.csv", "Salut {FRIEND},Greeting\n");
        Platform.Use(_device);
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("fr-FR", "English", "fr-FR", "Salut Mo")]
    [InlineData("fr-CA", "French", "fr-FR", "Salut Mo")]
    [InlineData("de-DE", "German", "de-DE", "Hello Mo")]
    [InlineData("ja-JP", "Japanese", "en-US", "Hello Mo")]
    public void The_device_chooses_the_table_and_english_fills_its_gaps(string locale, string language, string chosen, string greeting)
    {
        (_device.Locale, _device.Language) = (locale, language);
        // "fr-CA" has no table of its own and is led to "fr-FR" by its language. "de-DE" stays
        // chosen although no German table is written here, so its greeting comes from the English
        // one.
        LocalizationManager texts = LocalizationManager.GetInstance();
        Assert.Equal(chosen, texts.currentLocal);
        Assert.Equal(greeting, texts.GetLocalizedString("Greeting", new Dictionary<string, string> { ["{FRIEND}"] = "Mo" }));
        Assert.Equal("Only English", texts.GetLocalizedString("Rest"));
        Assert.Equal("!!!MISSING: Nope", texts.GetLocalizedString("Nope"));
        // A key that no table has gives a visible marker and a warning, not an exception.
        Assert.Contains(_game.Written, entry => entry is { Kind: LogKind.Warning, Text: "Missing String Nope" });
        Assert.Equal(chosen == "en-US", _game.Written.Any(entry => entry.Text == "No support for language Japanese"));
    }

    /// <summary>
    /// A comma at the end adds no field, but a carriage return there leaves an empty third one. In
    /// quotes, a doubled quote becomes one, and a backslash with an "n" becomes a line break. A
    /// quote that is never closed stays in the text, and the comma behind it still splits. Single()
    /// also proves that the empty line in front makes no row.
    /// </summary>
    [Theory]
    [InlineData("a,b,c", "a|b|c")]
    [InlineData("a,,c", "a||c")]
    [InlineData(",b", "|b")]
    [InlineData("a,b,", "a|b")]
    [InlineData("a,b\r", "a|b|")]
    [InlineData("\"one, \"\"two\"\"\\nthree\",key", "one, \"two\"\nthree|key")]
    [InlineData("\"\",key", "\"|key")]
    [InlineData("\"open,key", "\"open|key")]
    public void Lines_split_into_fields(string line, string fields) =>
        Assert.Equal(fields, string.Join('|', CSVReader.SplitCsvGrid("\n" + line + "\n").Single()));

    /// <summary>
    /// "2,a" loses to "1,a"; the blank line, "alone" and "4," have no key and leave nothing behind.
    /// </summary>
    [Fact]
    public void The_first_of_two_equal_keys_counts_and_lines_without_a_key_are_passed_over() =>
        Assert.Equal([new("a", "1"), new("b", "3")], LocalizationManager.ProcessCSVText("1,a\n\nalone\n2,a\n3,b\n4,\n"));

    /// <summary>
    /// 90061 seconds are 86400 + 3600 + 60 + 1, one of each unit. Zero still shows its seconds, so
    /// the text is not empty.
    /// </summary>
    [Theory]
    [InlineData(0, "0s")]
    [InlineData(61, "1m 1s")]
    [InlineData(3661, "1h 1m 1s")]
    [InlineData(90061, "1d 1h 1m 1s")]
    public void Timers_start_at_their_largest_unit(int seconds, string text) =>
        Assert.Equal(text, LocalizationManager.GetInstance().GetTimeString(TimeSpan.FromSeconds(seconds)));

    /// <summary>
    /// The bare "{0}" as address makes each method return just the code it would insert. These
    /// codes differ by purpose: Portuguese gives "pt", "pt-br" or "br".
    /// </summary>
    [Theory]
    [InlineData("Portuguese", "pt", "pt-br", "br", "pt-br")]
    [InlineData("Italian", "it", "it-it", "it", "it")]
    [InlineData("Japanese", "en", "en-us", "en-gb", "en-gb")]
    public void Links_follow_the_language_of_the_system(string language, string letters, string page, string terms, string help)
    {
        _device.Language = language;
        LocalizationManager texts = LocalizationManager.GetInstance();
        Assert.Equal(
            [letters, page, terms, help],
            [texts.GetTwoLetterLocale(), texts.FormatURLWithTwoLetterLocale("{0}"), texts.FormatTOSLinkForLocale("{0}"), texts.FormatHelpLinkForLocale("{0}")]);
    }

    [Fact]
    public void A_scene_may_bring_texts_but_each_only_once()
    {
        var table = _game.Host.Scenes.Create("texts").Add<LocalizationTable>(static made => made.strings = [new() { Key = "a", Value = "1" }, new() { Key = "b", Value = "2" }]);
        Assert.Equal("2", table.GetStringDictionary()["b"]);
        // Adding a table with a doubled key succeeds; the exception comes when the dictionary is
        // built.
        var doubled = _game.Host.Scenes.Create("texts").Add<LocalizationTable>(static made => made.strings = [new() { Key = "a" }, new() { Key = "a" }]);
        Assert.Throws<ArgumentException>(doubled.GetStringDictionary);
    }
}
