/*
 * Enciphers texts with AES-GCM and keeps each in a file of its own, with one shared key file
 * beside them. Write makes the key when no usable one exists, while Read only uses it and answers
 * null if reading or deciphering fails. Both depend on the same file layout: nonce, tag, then
 * ciphertext.
 */
using System.Security.Cryptography;
using System.Text;

namespace Zonkle.Engine.Files;

/// <summary>
/// Keeps secrets such as access tokens out of readable files: each is enciphered under a key that only this user
/// of the machine may read.
/// </summary>
public sealed class ProtectedStore(DataFolder folder)
{
    private const int KeyBytes = 32;

    private string Folder => folder.PathOf("protected");

    private string KeyPath => Path.Combine(Folder, "key");

    /// <summary>The secret under a name, or null when there is none that this device can read.</summary>
    public string? Read(string name)
    {
        string path = PathOf(name);
        if (!File.Exists(path) || !File.Exists(KeyPath)) return null;
        try
        {
            byte[] sealedBytes = File.ReadAllBytes(path);
            int nonce = AesGcm.NonceByteSizes.MaxSize, tag = AesGcm.TagByteSizes.MaxSize;
            // With a 12-byte nonce and a 16-byte tag, a 33-byte file holds 5 bytes of text. A
            // 20-byte file would give -8, and the OverflowException from that ends as null below.
            byte[] plain = new byte[sealedBytes.Length - nonce - tag];
            using var cipher = new AesGcm(File.ReadAllBytes(KeyPath), tag);
            // The tag is checked here, so another key or a changed byte throws instead of yielding
            // garbled text.
            cipher.Decrypt(sealedBytes.AsSpan(0, nonce), sealedBytes.AsSpan(nonce + tag), sealedBytes.AsSpan(nonce, tag), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception exception) when (exception is CryptographicException or ArgumentException or OverflowException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Keeps a secret under a name; null or "" removes it.</summary>
    public void Write(string name, string? secret)
    {
        if (string.IsNullOrEmpty(secret))
        {
            File.Delete(PathOf(name));
            return;
        }
        int nonce = AesGcm.NonceByteSizes.MaxSize, tag = AesGcm.TagByteSizes.MaxSize;
        byte[] plain = Encoding.UTF8.GetBytes(secret);
        byte[] sealedBytes = new byte[nonce + tag + plain.Length];
        // GCM must not meet the same nonce twice under one key, so each write draws a new one,
        // even for an unchanged secret.
        RandomNumberGenerator.Fill(sealedBytes.AsSpan(0, nonce));
        using var cipher = new AesGcm(ReadOrMakeKey(), tag);
        cipher.Encrypt(sealedBytes.AsSpan(0, nonce), plain, sealedBytes.AsSpan(nonce + tag), sealedBytes.AsSpan(nonce, tag));
        WritePrivately(PathOf(name), sealedBytes);
    }

    /// <summary>
    /// Letters and digits alone keep separators and dots out of the path, and the extension keeps a
    /// secret named "key" apart from the key file. Read calls this outside its try, so a bad name
    /// throws there too.
    /// </summary>
    private string PathOf(string name) =>
        name.Length > 0 && name.All(char.IsAsciiLetterOrDigit) ? Path.Combine(Folder, name + ".secret")
        : throw new ArgumentException($"'{name}' can't name a secret: use letters and digits.");

    private byte[] ReadOrMakeKey()
    {
        // A key file of another length is replaced, after which secrets enciphered under an
        // earlier key read as null.
        if (File.Exists(KeyPath) && File.ReadAllBytes(KeyPath) is { Length: KeyBytes } known) return known;
        byte[] key = RandomNumberGenerator.GetBytes(KeyBytes);
        WritePrivately(KeyPath, key);
        return key;
    }

    private void WritePrivately(string path, byte[] bytes)
    {
        Directory.CreateDirectory(Folder);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        // Setting this property throws on Windows, hence the check.
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var stream = new FileStream(path, options);
        stream.Write(bytes);
    }
}
