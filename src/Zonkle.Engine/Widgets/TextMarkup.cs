/*
 * Splits a marked-up text into its plain letters and a list of runs, each holding the colour and
 * link in force from its start. Read must come first, and ColorOf and LinkOf then answer for the
 * last text read, by position in the text it returned. For "a[ff0000]b[-]c" it returns "abc", with
 * runs starting at 1 (coloured) and 2 (plain).
 */
using System.Text;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Widgets;

/// <summary>Takes colour tags and links out of a text and remembers which letters they hold.</summary>
internal sealed class TextMarkup
{
    private readonly List<Run> _runs = [];

    /// <summary>Letters from Start up to the next run's.</summary>
    private readonly record struct Run(int Start, Color? Color, string? Link);

    /// <summary>The text without its tags. Brackets that are none stay.</summary>
    public string Read(string text)
    {
        _runs.Clear();
        if (!text.Contains('[')) return text;

        var letters = new StringBuilder(text.Length);
        var colors = new Stack<Color>();
        string? link = null;
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '[' ? text.IndexOf(']', i) : -1;
            // Only the bracket itself is kept as a letter, so a real tag inside a false one is
            // still found, as in "[a[-]".
            if (end < 0 || !ReadTag(text[(i + 1)..end], colors, ref link))
            {
                letters.Append(text[i]);
                continue;
            }
            _runs.Add(new Run(letters.Length, colors.TryPeek(out Color color) ? color : null, link));
            i = end;
        }
        return letters.ToString();
    }

    public Color? ColorOf(int letter) => RunOf(letter).Color;

    public string? LinkOf(int letter) => RunOf(letter).Link;

    private static bool ReadTag(string tag, Stack<Color> colors, ref string? link)
    {
        // With no colour open this does nothing, yet the tag is still removed.
        if (tag == "-") colors.TryPop(out _);
        else if (tag == "/url") link = null;
        else if (tag.StartsWith("url=", StringComparison.Ordinal)) link = tag[4..];
        else if (tag.Length == 6 && Color.TryParse("#" + tag, out Color color)) colors.Push(color);
        else return false;
        return true;
    }

    private Run RunOf(int letter)
    {
        // Searched from the back, since of several runs with the same start the last one holds the
        // final state. Letters before the first run have neither colour nor link.
        for (int i = _runs.Count - 1; i >= 0; i--)
            if (_runs[i].Start <= letter) return _runs[i];
        return default;
    }
}
