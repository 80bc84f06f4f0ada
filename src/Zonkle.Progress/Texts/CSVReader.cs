using System.Text.RegularExpressions;

namespace Zonkle.Progress.Texts;

/// <summary>Splits the string tables. Their odd cases are part of the format, so no stock reader will do.</summary>
public static partial class CSVReader
{
    /// <summary>The fields of every line that isn't empty, unfolded: doubled quotes become one, backslash-n a line break.</summary>
    public static List<List<string>> SplitCsvGrid(string csvText)
    {
        var rows = new List<List<string>>();
        foreach (string line in csvText.Split('\n'))
        {
            if (line.Length == 0) continue;
            rows.Add(SplitCsvLine(line).ConvertAll(static field => field.Replace("\"\"", "\"").Replace("\\n", "\n")));
        }
        return rows;
    }

    /// <summary>The fields of one line as they stand: empty ones, quoted ones, plain ones.</summary>
    public static List<string> SplitCsvLine(string line)
    {
        var fields = new List<string>();
        for (Match match = Field().Match(line); match.Success; match = match.NextMatch()) fields.Add(match.Groups["x"].Value);
        return fields;
    }

    [GeneratedRegex("""(((?<x>(?=[,\r\n]+))|"(?<x>([^"]|"")+)"|(?<x>[^,\r\n]+)),?)""", RegexOptions.ExplicitCapture)]
    private static partial Regex Field();
}
