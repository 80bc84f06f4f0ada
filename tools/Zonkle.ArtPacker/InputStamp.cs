using System.Security.Cryptography;
using System.Text;

namespace Zonkle.ArtPacker;

/// <summary>Remembers from which inputs the output was made. Contents count, since a checkout touches every file's time.</summary>
internal sealed class InputStamp(string root, string output)
{
    private static readonly string[] Inputs = ["content/art", "content/fonts", "tools/Zonkle.ArtPacker", "src/Zonkle.Engine/Assets"];
    private static readonly string[] Kinds = [".svg", ".json", ".ttf", ".cs"];

    private readonly string file = Path.Combine(output, "inputs.txt");
    private readonly string current = Hash(root);

    public bool IsCurrent => File.Exists(file) && File.ReadAllText(file) == current;

    public void Clear() => File.Delete(file);

    public void Write() => File.WriteAllText(file, current);

    private static string Hash(string root)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var directory in Inputs)
            foreach (var file in Directory.GetFiles(Path.Combine(root, directory)).Where(f => Kinds.Contains(Path.GetExtension(f))).Order(StringComparer.Ordinal))
            {
                hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
                hash.AppendData(SHA256.HashData(File.ReadAllBytes(file)));
            }
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}
