using System.Text.RegularExpressions;

namespace Zonkle.Screens.Dialogs;

/// <summary>Marks colours and links in the texts of labels.</summary>
public static class CommonUtils
{
    public static string FormatStringWithColor(string value, string colorValue) => $"[{colorValue}]{value}[-]";

    /// <summary>A localized text whose runs of one colour are links, numbered from 0.</summary>
    public static string FormatStringWithURL(string stringID, string colourCode)
    {
        int links = 0;
        string text = Regex.Replace(DialogManager.Localized(stringID), Regex.Escape($"[{colourCode}]"), colour => $"[url={links++}]{colour.Value}");
        return text.Replace("[-]", "[-][/url]");
    }
}
