using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Zonkle.Services;

/// <summary>What the computer is. Where the system doesn't tell, its architecture stands for it.</summary>
public static class Hardware
{
    /// <summary>The maker's name for this kind of computer.</summary>
    public static string Model { get; } = Read("/sys/class/dmi/id/product_name", "", @"BIOS", "SystemProductName");

    public static string Processor { get; } = Read("/proc/cpuinfo", "model name", @"CentralProcessor\0", "ProcessorNameString");

    /// <summary>
    /// Reads a line of a file on Linux, where a name and a colon may stand before the text, or a value of the registry
    /// on Windows.
    /// </summary>
    private static string Read(string path, string lineName, string registryKey, string registryName)
    {
        string? text = null;
        try
        {
            if (OperatingSystem.IsWindows())
                text = Registry.GetValue($@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\{registryKey}", registryName, null) as string;
            else if (File.Exists(path))
                text = File.ReadLines(path).FirstOrDefault(line => line.StartsWith(lineName, StringComparison.Ordinal))?[lineName.Length..].TrimStart('\t', ' ', ':');
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Some systems keep it to themselves.
        }
        return string.IsNullOrWhiteSpace(text) ? $"{RuntimeInformation.OSArchitecture}" : text.Trim();
    }
}
