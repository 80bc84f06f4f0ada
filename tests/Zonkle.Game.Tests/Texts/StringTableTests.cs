/*
 * Checks the shipped text tables against the English one, against what the fonts can draw, and
 * against the labels in templates, scenes and levels. The game runs on its real content, so a text
 * added to one language alone fails here. Table reads the raw CSV of a locale and Read parses it
 * into keys and texts; Labels searches the JSON of the content for everything that shows text.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Texts;

/// <summary>The texts that the game ships with.</summary>
public sealed partial class StringTableTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// A locale added to the manager's list becomes a case of both theories by itself.
    /// </summary>
    public static TheoryData<string> Locales => [.. LocalizationManager.Locales];

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(Locales))]
    public void Every_table_has_the_keys_and_placeholders_of_the_english_one(string locale)
    {
        Dictionary<string, string> english = Read(LocalizationManager.LOCALE_DEFAULT), texts = Read(locale);
        Assert.Equal(english.Keys.Order(), texts.Keys.Order());
        // The key stands in both strings so that a failure names the text at fault.
        foreach ((string key, string text) in texts)
            Assert.Equal($"{key} {Placeholders(english[key])}", $"{key} {Placeholders(text)}");
    }

    [Theory]
    [MemberData(nameof(Locales))]
    public void Every_text_can_be_drawn_and_no_key_is_given_twice(string locale)
    {
        Assert.DoesNotContain(Read(locale), entry => entry.Value.Trim().Length == 0 || Undrawable().IsMatch(entry.Value));
        // A row must have exactly a text and a key; an unquoted comma inside a text would make a
        // third field.
        Assert.DoesNotContain(CSVReader.SplitCsvGrid(Table(locale)), row => row.Count != 2);
        // Parsing keeps the first of two equal keys, so a doubled key leaves fewer entries than
        // rows: three rows with one key repeated give two entries.
        Assert.Equal(Read(locale).Count, CSVReader.SplitCsvGrid(Table(locale)).Count);
    }

    /// <summary>They stand behind a space that no line ends in.</summary>
    [Fact]
    public void French_signs_never_begin_a_line() => Assert.DoesNotContain(Read("fr-FR"), static entry => LooseSign().IsMatch(entry.Value));

    /// <summary>
    /// A label fails in three cases: its key is absent from some locale, its text is itself a key,
    /// or its text holds a word. "Play" fails for its two small letters in a row, while "x10"
    /// passes.
    /// </summary>
    [Fact]
    public void Every_label_of_the_content_names_a_text_or_says_no_word()
    {
        HashSet<string> keys = [.. Read(LocalizationManager.LOCALE_DEFAULT).Keys];
        // What remains are the keys that all locales share, so a key known in English alone
        // doesn't count.
        foreach (string locale in LocalizationManager.Locales) keys.IntersectWith(Read(locale).Keys);

        string content = _game.Host.Content.Folder;
        // Three are for developers: two of them show the engine and its widgets by themselves, without the game and its texts.
        var wrong = from folder in (string[])["templates", "scenes", "levels"]
                    from file in Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories)
                    where Path.GetFileName(file) is not ("demo.json" or "kit.json" or "debug-menu.json")
                    from label in Labels(ContentFile.Read("", file).Json)
                    let key = (string?)label["key"]
                    let text = (string?)label["text"] ?? ""
                    where key is not null && !keys.Contains(key) || keys.Contains(text) || Word().IsMatch(text) && text != "Zonkle"
                    select $"{Path.GetRelativePath(content, file)}: {key ?? text}";
        // The query is lazy: the files are read here, while the game and its content still exist.
        Assert.Empty(wrong);
    }

    /// <summary>
    /// A label found under one of the two names is returned and then searched itself, so labels
    /// nested inside it are found too. Plain values and null end the recursion with nothing.
    /// </summary>
    private static IEnumerable<JsonObject> Labels(JsonNode? json) => json switch
    {
        JsonObject fields => fields.SelectMany(static field => field is { Key: nameof(Label) or nameof(TextRenderer), Value: JsonObject label } ? [label, .. Labels(label)] : Labels(field.Value)),
        JsonArray items => items.SelectMany(Labels),
        _ => [],
    };

    private string Table(string locale) => _game.Host.Content.ReadText($"texts/{locale}.csv")!;

    private Dictionary<string, string> Read(string locale) => LocalizationManager.ProcessCSVText(Table(locale));

    /// <summary>
    /// Sorting lets a translation move its placeholders: "{A} {B}" equals "{B} {A}". Their number
    /// still counts, and so does the number of line breaks, which the pattern matches as well.
    /// </summary>
    private static string Placeholders(string text) => string.Join(' ', Placeholder().Matches(text).Select(match => match.Value).Order());

    [GeneratedRegex(@"\{\w+\}|\[[0-9A-F-]+\]|\n")]
    private static partial Regex Placeholder();

    /// <summary>Signs like "x10" and "XXL" read the same everywhere.</summary>
    [GeneratedRegex("[a-z]{2}|_")]
    private static partial Regex Word();

    /// <summary>
    /// Matches an ordinary space, at which a line may break; the no-break spaces U+00A0 and U+202F
    /// pass.
    /// </summary>
    [GeneratedRegex(" [!?:;»]|« ")]
    private static partial Regex LooseSign();

    /// <summary>What the packed fonts have no letter for.</summary>
    [GeneratedRegex(@"[^\n -~\u00A0-\u00FFŒœŸ‘’‚“”„‹›–—…•−™€\u202F]")]
    private static partial Regex Undrawable();
}
