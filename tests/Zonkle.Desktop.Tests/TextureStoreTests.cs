/*
 * Checks that the size of a PNG is judged before its pixels are unpacked. The theory builds a
 * small file with MakePng, which wraps each part with Chunk, and lets TextureStore.Read either
 * accept it or refuse it with an InvalidDataException. The pixel bytes are all zero, so even 40 MB
 * of them pack into a small file.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using Zonkle.Desktop.Drawing;

namespace Zonkle.Desktop.Tests;

public sealed class TextureStoreTests
{
    /// <summary>A few kilobytes may unpack to gigabytes, and the head may hide it.</summary>
    [Theory]
    [InlineData(8, 8, 8 * (1 + 8 * 4), null)]
    [InlineData(8, 8, 40 << 20, "more than a picture")]
    [InlineData(4096, 4096, 0, "no size")]
    [InlineData(30_000, 30_000, 0, "no size")]
    public void A_picture_from_outside_is_measured_before_it_is_unpacked(int width, int height, int bytes, string? refusal)
    {
        // An 8 by 8 picture needs 8 * (1 + 8 * 4) = 264 bytes: one filter byte a row and four
        // bytes a pixel.
        Exception? exception = Record.Exception(() => new TextureStore(null!).Read(MakePng(width, height, bytes)));
        if (refusal is null) Assert.Null(exception);
        else Assert.Contains(refusal, Assert.IsType<InvalidDataException>(exception).Message);
    }

    private static byte[] MakePng(int width, int height, int bytes)
    {
        byte[] head = [0, 0, 0, 0, 0, 0, 0, 0, 8, 6, 0, 0, 0];
        BinaryPrimitives.WriteInt32BigEndian(head, width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), height);
        using var packed = new MemoryStream();
        // The packer must be closed before packed is read, as closing writes the end of the
        // stream.
        using (var packer = new ZLibStream(packed, CompressionMode.Compress, leaveOpen: true)) packer.Write(new byte[bytes]);
        return [0x89, .. "PNG\r\n\x1a\n"u8, .. Chunk("IHDR"u8, head), .. Chunk("IDAT"u8, packed.ToArray()), .. Chunk("IEND"u8, [])];
    }

    /// <summary>Nobody looks at the sum at its end.</summary>
    private static byte[] Chunk(ReadOnlySpan<byte> name, byte[] data)
    {
        byte[] length = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(length, data.Length);
        return [.. length, .. name, .. data, 0, 0, 0, 0];
    }
}
