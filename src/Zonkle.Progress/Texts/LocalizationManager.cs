/*
 * Looks up texts by key in a dictionary that OnCreate builds from the string table of the chosen
 * locale, with the en-US table filling the gaps. GetLocalizedString then serves lookups from that
 * dictionary and puts in the replacements. The link methods stand apart: they ask the platform for
 * its language on each call and ignore currentLocal.
 */
using System.Text;
using Zonkle.Engine.Logging;

namespace Zonkle.Progress.Texts;

/// <summary>Turns text keys into the player's language. The language is chosen once, at the start.</summary>
public sealed class LocalizationManager : Component
{
    public const string LOCALE_DEFAULT = "en-US";

    /// <summary>
    /// The tokens are matched as plain text, braces and case included. Nothing here fills them in
    /// by itself: a caller passes them as the keys of its replacements.
    /// </summary>
    public const string TOKEN_MASTER_NAME = "{MASTER}";
    public const string TOKEN_MASTER_POWER = "{MASTER_POWER}";
    public const string TOKEN_SCORE = "{SCORE}";
    public const string TOKEN_FRIEND_NAME = "{FRIEND}";
    public const string TOKEN_COUNT = "{COUNT}";
    public const string TOKEN_LEVEL_NAME = "{LEVEL_NAME}";
    public const string TOKEN_LEVEL_NUMBER = "{LEVEL_NUMBER}";
    public const string TOKEN_SHOT_NAME = "{SHOT_NAME}";
    public const string TOKEN_ERROR_CODE = "{ERROR_CODE}";
    public const string TOKEN_ERROR_DESC = "{ERROR_DESC}";
    public const string TOKEN_PRICE = "{PRICE}";
    public const string TOKEN_TEXT = "{TEXT}";
    public const string TOKEN_EVENT = "{EVENT_NAME}";
    public const string TOKEN_TIME = "{TIME}";

    /// <summary>
    /// Consulted only when the exact locale has no table: "es-MX" with the language "Spanish" leads
    /// to "es-ES".
    /// </summary>
    private static readonly Dictionary<string, string> SystemLocales = new()
    {
        ["English"] = "en-US",
        ["Spanish"] = "es-ES",
        ["French"] = "fr-FR",
        ["German"] = "de-DE",
        ["Italian"] = "it-IT",
        ["Portuguese"] = "pt-BR",
    };

    /// <summary>
    /// Shared by all calls of GetLocalizedString, which clears it first, so two threads must not
    /// call that method at once.
    /// </summary>
    private readonly StringBuilder _stringBuilder = new(256);
    private Dictionary<string, string> _stringDictionaries = [];

    /// <summary>The locales that have a string table; the first one fills the gaps of the others.</summary>
    public static IReadOnlyList<string> Locales { get; } = ["en-US", "es-ES", "fr-FR", "de-DE", "it-IT", "pt-BR"];

    /// <summary>
    /// Keeps the chosen locale even if its table was missing and the texts are English.
    /// </summary>
    public string currentLocal { get; private set; } = LOCALE_DEFAULT;

    public static LocalizationManager GetInstance() => AppWide<LocalizationManager>.GetOrCreate("_localizationManager");

    public override void OnCreate()
    {
        currentLocal = ChooseLocale();
        string? table = ReadTable(currentLocal);
        string? english = ReadTable(LOCALE_DEFAULT);
        if (table is null) ZDebug.Log($"Can't locate locale {currentLocal}. Using en-US instead.");
        // With neither table there is nothing to look up, and each key yields the "!!!MISSING: "
        // text.
        table ??= english ?? "";

        Log.WarnListeners("CSV text " + table);
        _stringDictionaries = ProcessCSVText(table);
        // The order matters: TryAdd leaves existing keys alone, so English only fills gaps. For
        // en-US itself this second pass adds nothing.
        foreach ((string key, string text) in ProcessCSVText(english ?? "")) _stringDictionaries.TryAdd(key, text);
        Log.Plain($"Loaded string table with {_stringDictionaries.Count} records.");
    }

    /// <summary>The text of a key. Each replacement's key is replaced by its value, one after another.</summary>
    public string GetLocalizedString(string key, IEnumerable<KeyValuePair<string, string>>? replacements = null)
    {
        if (!_stringDictionaries.TryGetValue(key, out string? text))
        {
            Log.Warning("Missing String " + key);
            return "!!!MISSING: " + key;
        }
        if (replacements is null) return text;
        _stringBuilder.Clear().Append(text);
        // A later token is also replaced inside a value put in earlier, so the order of the
        // replacements can change the result.
        foreach ((string token, string value) in replacements) _stringBuilder.Replace(token, value);
        return _stringBuilder.ToString();
    }

    /// <summary>A time span as timers show it, from its largest unit down to the seconds.</summary>
    public string GetTimeString(TimeSpan timeSpan)
    {
        // Smaller units are shown even at 0, and fractions of a second are dropped: 3605.9 seconds
        // gives "1h 0m 5s".
        if (timeSpan.Days > 0) return $"{timeSpan.Days}d {timeSpan.Hours}h {timeSpan.Minutes}m {timeSpan.Seconds}s";
        if (timeSpan.Hours > 0) return $"{timeSpan.Hours}h {timeSpan.Minutes}m {timeSpan.Seconds}s";
        if (timeSpan.Minutes > 0) return $"{timeSpan.Minutes}m {timeSpan.Seconds}s";
        return $"{timeSpan.Seconds}s";
    }

    // Links follow the system's language, not the chosen table: the pages behind them have their own translations.

    public string GetTwoLetterLocale() => ByLanguage("es", "fr", "it", "de", "pt", "en");

    /// <summary>
    /// The address is a format string: {0} takes the code, and any literal brace must be doubled or
    /// Format throws.
    /// </summary>
    public string FormatURLWithTwoLetterLocale(string urlToProcess) =>
        string.Format(urlToProcess, ByLanguage("es-es", "fr-fr", "it-it", "de-de", "pt-br", "en-us"));

    /// <summary>
    /// The codes differ between the link methods: Portuguese is "br" here but "pt-br" for help
    /// links, and other languages get "en-gb" rather than "en-us".
    /// </summary>
    public string FormatTOSLinkForLocale(string urlToProcess) =>
        string.Format(urlToProcess, ByLanguage("es", "fr", "it", "de", "br", "en-gb"));

    public string FormatHelpLinkForLocale(string urlToProcess) =>
        string.Format(urlToProcess, ByLanguage("es", "fr", "it", "de", "pt-br", "en-gb"));

    /// <summary>The texts of a table by key. In each line the text stands before its key; the first of two equal keys counts.</summary>
    public static Dictionary<string, string> ProcessCSVText(string csvText)
    {
        var texts = new Dictionary<string, string>();
        // The line "Hello,GREETING" stores "Hello" under "GREETING"; further columns are ignored.
        // The length test also skips a line such as "Hello" ending in a carriage return, which the
        // splitter turns into a text and an empty key.
        foreach (List<string> row in CSVReader.SplitCsvGrid(csvText))
            if (row.Count > 1 && row[1].Length > 0) texts.TryAdd(row[1], row[0]);
        return texts;
    }

    private static string ChooseLocale()
    {
        // The exact locale wins, then the language's usual locale, then en-US with an error in the
        // log.
        string locale = Platform.GetCurrentLocale();
        if (Locales.Contains(locale)) return locale;
        string language = Platform.GetCurrentLanguage();
        if (SystemLocales.TryGetValue(language, out string? known)) return known;
        Log.Error("No support for language " + language);
        return LOCALE_DEFAULT;
    }

    /// <summary>
    /// Names are compared exactly, and any language not listed takes the last argument.
    /// </summary>
    private static string ByLanguage(string spanish, string french, string italian, string german, string portuguese, string other) =>
        Platform.GetCurrentLanguage() switch
        {
            "Spanish" => spanish,
            "French" => french,
            "Italian" => italian,
            "German" => german,
            "Portuguese" => portuguese,
            _ => other,
        };

    /// <summary>
    /// Null stands for a missing table, which OnCreate replaces with English or an empty text.
    /// </summary>
    private string? ReadTable(string locale) => Host.Content.ReadText($"texts/{locale}.csv");
}
