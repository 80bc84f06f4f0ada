using System.Security.Cryptography;
using System.Text;

namespace Zonkle.ArtPacker;

/// <summary>Tells from which inputs something was made. Contents count, since a checkout touches every file's time.</summary>
internal static class InputStamp
{
    /// <summary>This program, and the form of what it writes.</summary>
    public static string OfProgram(string root) =>
        OfFiles([.. Directory.GetFiles(Path.Combine(root, "tools/Zonkle.ArtPacker"), "*.cs"), .. Directory.GetFiles(Path.Combine(root, "src/Zonkle.Engine/Assets"), "*.cs")]);

    public static string OfFiles(IEnumerable<string> files) =>
        Of(files.Order(StringComparer.Ordinal).SelectMany(file => new[] { Path.GetFileName(file), Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file))) }));

    public static string Of(IEnumerable<string> parts) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', parts))));
}
