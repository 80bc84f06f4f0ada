using System.Globalization;

namespace Zonkle.Progress.Save;

/// <summary>
/// A small record that is saved as one line of text, its fields joined by '|'. A line with too few fields leaves the
/// record as it was; a field that can't be read throws a <see cref="FormatException"/>.
/// </summary>
public abstract class StringConstructable
{
    public abstract override string ToString();

    public virtual void ConstructFromString(string data) { }

    protected static string Join(params ReadOnlySpan<object?> fields)
    {
        var texts = new string?[fields.Length];
        for (int i = 0; i < fields.Length; i++) texts[i] = Convert.ToString(fields[i], CultureInfo.InvariantCulture);
        return string.Join('|', texts);
    }

    protected static bool Flag(string text) => bool.Parse(text);

    protected static int Number(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);

    /// <summary>A number; 0 for a text that isn't one.</summary>
    protected static int NumberOrZero(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
