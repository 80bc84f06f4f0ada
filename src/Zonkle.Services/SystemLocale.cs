using System.Runtime.InteropServices;

namespace Zonkle.Services;

/// <summary>Finds the language and region of the system: the program itself runs with invariant culture data.</summary>
internal static partial class SystemLocale
{
    private const string Default = "en-US";

    public static string Read()
    {
        if (OperatingSystem.IsWindows())
        {
            char[] name = new char[85];
            int length = GetUserDefaultLocaleName(name, name.Length);
            return length > 1 ? new string(name, 0, length - 1) : Default;
        }
        foreach (string variable in (ReadOnlySpan<string>)["LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } value) return FromPosix(value);
        return Default;
    }

    /// <summary>"fr_FR.UTF-8" and "fr_FR@euro" give "fr-FR"; "C" and "POSIX" the default.</summary>
    internal static string FromPosix(string name)
    {
        string locale = name.Split('.', '@')[0].Replace('_', '-');
        return locale is "C" or "POSIX" or "" ? Default : locale;
    }

    [DllImport("kernel32.dll", CharSet = CharSet.Unicode)]
    private static extern int GetUserDefaultLocaleName([Out] char[] name, int length);
}
