using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.InteropServices;
using SDL;
using Zonkle.Engine.Graphics;
using static SDL.SDL3;
using Texture = Zonkle.Engine.Graphics.Texture;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// The textures on the graphics device. Files are decoded on other threads from the moment they are asked for. They go
/// to the device one a frame as they get ready, or at once when something draws them.
/// </summary>
internal sealed unsafe class TextureStore(Gl gl)
{
    /// <summary>The most texels along a side of a picture that a server sent, such as an advertisement.</summary>
    private const int LongestSide = 4096;

    /// <summary>
    /// The most texels of such a picture: enough to fill the largest screens. They take 32 MB, and 64 MB while the
    /// picture is read.
    /// </summary>
    private const int MostTexels = 8 << 20;

    /// <summary>The first bytes of a PNG file, up to and including its width and height.</summary>
    private const int HeadBytes = 24;

    private readonly List<Slot> _slots = [];

    /// <summary>
    /// glibc, the C library of most Linux systems, would keep as much freed memory as the largest picture took, once
    /// for each thread that decodes. With these limits it returns the memory of pictures to the system, and keeps only
    /// small pieces, which every frame needs again.
    /// </summary>
    static TextureStore()
    {
        const int TrimThreshold = -1, MapThreshold = -3, Megabyte = 1 << 20;
        if (!NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint found)) return;
        var set = (delegate* unmanaged<int, int, int>)found;
        set(MapThreshold, 4 * Megabyte);
        set(TrimThreshold, 8 * Megabyte);
    }

    public Texture Load(string path, TexelArea? area)
    {
        (int width, int height) = area is { } part ? (part.Width, part.Height) : ReadSize(path);
        return Add(new Slot { Decoding = Task.Run(() => Decode(path)), Area = area }, width, height);
    }

    public Func<Texture> Read(byte[] file)
    {
        (int width, int height) = ReadSize(file);
        if (width is < 1 or > LongestSide || height is < 1 or > LongestSide || width * height > MostTexels) throw new InvalidDataException($"{width} x {height} is no size for a picture.");
        if (HoldsTooMuch(file)) throw new InvalidDataException("It holds more than a picture.");
        fixed (byte* first = file)
        {
            SDL_Surface* read = SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)first, (nuint)file.Length), true);
            if (read == null) throw new InvalidDataException("It is no PNG file.");
            SDL_Surface* picture = SDL_ConvertSurface(read, SDL_PIXELFORMAT_RGBA32);
            SDL_DestroySurface(read);
            SDL_PremultiplySurfaceAlpha(picture, false);
            var slot = new Slot { Decoding = Task.FromResult((nint)picture) };
            return () =>
            {
                Finish(slot);
                return Add(slot, width, height);
            };
        }
    }

    public Texture Create(int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (pixels.Length != width * height * 4) throw new ArgumentException($"{width} x {height} pixels take {width * height * 4} bytes, not {pixels.Length}.");
        fixed (byte* first = pixels)
            return Add(new Slot { Id = Upload(first, width, height) }, width, height);
    }

    public Texture CreateTarget(int width, int height)
    {
        uint id = Upload(null, width, height);
        uint frame = Gl.Make(gl.GenFramebuffers);
        gl.BindFramebuffer(Gl.Framebuffer, frame);
        gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, Gl.Texture2D, id, 0);
        if (gl.CheckFramebufferStatus(Gl.Framebuffer) != Gl.FramebufferComplete) throw new InvalidOperationException($"The graphics device can't draw into a texture of {width} x {height}.");
        gl.BindFramebuffer(Gl.Framebuffer, 0);
        return Add(new Slot { Id = id, Frame = frame }, width, height);
    }

    /// <summary>The number by which the device knows a texture. One that is still being decoded is waited for.</summary>
    public uint IdOf(Texture texture)
    {
        Slot slot = _slots[texture.Id];
        if (slot.Decoding is not null) Finish(slot);
        return slot.Id;
    }

    /// <summary>Hands one decoded picture over to the device before anybody draws it: a large one takes longer than a frame of play has left.</summary>
    public void UploadNext()
    {
        if (_slots.Find(static slot => slot.Decoding is { IsCompletedSuccessfully: true }) is { } ready) Finish(ready);
    }

    public uint FrameOf(Texture target) => _slots[target.Id].Frame;

    /// <summary>Whether the texture repeats beyond its rim. The device is told only when that changes.</summary>
    public void SetRepeat(Texture texture, bool repeat)
    {
        Slot slot = _slots[texture.Id];
        if (slot.Repeats == repeat) return;
        slot.Repeats = repeat;
        gl.BindTexture(Gl.Texture2D, slot.Id);
        SetWrap(repeat ? Gl.Repeat : Gl.ClampToEdge);
    }

    public void Release(Texture texture)
    {
        Slot slot = _slots[texture.Id];
        if (slot.Decoding is { } decoding) decoding.ContinueWith(static done => SDL_DestroySurface((SDL_Surface*)done.Result), TaskContinuationOptions.OnlyOnRanToCompletion);
        slot.Decoding = null;
        if (slot.Frame != 0) Gl.Delete(gl.DeleteFramebuffers, slot.Frame);
        if (slot.Id != 0) Gl.Delete(gl.DeleteTextures, slot.Id);
        (slot.Id, slot.Frame) = (0, 0);
    }

    private void Finish(Slot slot)
    {
        var picture = (SDL_Surface*)slot.Decoding!.GetAwaiter().GetResult();
        slot.Decoding = null;
        // Letters, as distance fields, have one byte a texel; pictures have four.
        int bytes = picture->format == SDL_PixelFormat.SDL_PIXELFORMAT_INDEX8 ? 1 : 4;
        TexelArea area = slot.Area ?? new TexelArea(0, 0, picture->w, picture->h);
        gl.PixelStorei(Gl.UnpackRowLength, picture->pitch / bytes);
        slot.Id = Upload((byte*)picture->pixels + area.Y * picture->pitch + area.X * bytes, area.Width, area.Height, bytes == 1);
        gl.PixelStorei(Gl.UnpackRowLength, 0);
        SDL_DestroySurface(picture);
    }

    private Texture Add(Slot slot, int width, int height)
    {
        _slots.Add(slot);
        return new Texture(_slots.Count - 1, width, height);
    }

    private uint Upload(byte* pixels, int width, int height, bool isField = false)
    {
        uint id = Gl.Make(gl.GenTextures);
        gl.BindTexture(Gl.Texture2D, id);
        gl.TexImage2D(Gl.Texture2D, 0, isField ? Gl.R8 : Gl.Rgba8, width, height, 0, isField ? Gl.Red : Gl.Rgba, Gl.UnsignedByte, pixels);
        gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        SetWrap(Gl.ClampToEdge);
        return id;
    }

    private void SetWrap(int wrap)
    {
        gl.TexParameteri(Gl.Texture2D, Gl.WrapS, wrap);
        gl.TexParameteri(Gl.Texture2D, Gl.WrapT, wrap);
    }

    private static nint Decode(string path)
    {
        SDL_Surface* picture = SDL_LoadPNG(path);
        return picture != null ? (nint)picture : throw new InvalidDataException($"'{path}' is no picture that can be read: {SDL_GetError()}");
    }

    private static (int Width, int Height) ReadSize(string path)
    {
        using FileStream file = File.OpenRead(path);
        Span<byte> head = stackalloc byte[HeadBytes];
        file.ReadExactly(head);
        return ReadSize(head);
    }

    /// <summary>Width and height stand at the same place in every PNG file.</summary>
    private static (int Width, int Height) ReadSize(ReadOnlySpan<byte> file) =>
        file.Length >= HeadBytes && file[12..16].SequenceEqual("IHDR"u8) ? (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]))
        : throw new InvalidDataException("It is no PNG file.");

    /// <summary>A small file may unpack to gigabytes, whatever width and height it claims.</summary>
    private static bool HoldsTooMuch(byte[] file)
    {
        using var packed = new MemoryStream();
        for (int at = 8; at + 12 <= file.Length;)
        {
            int length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));
            if (length < 0 || length > file.Length - at - 12) break;
            if (file.AsSpan(at + 4, 4).SequenceEqual("IDAT"u8)) packed.Write(file, at + 8, length);
            at += length + 12;
        }
        packed.Position = 0;
        using var texels = new ZLibStream(packed, CompressionMode.Decompress);
        byte[] part = new byte[1 << 16];
        // In a PNG file each row begins with one more byte, the number of its filter.
        int left = MostTexels * 4 + LongestSide;
        for (int read; left >= 0 && (read = texels.Read(part)) > 0;) left -= read;
        return left < 0;
    }

    private sealed class Slot
    {
        public uint Id;
        public uint Frame;
        public bool Repeats;
        public Task<nint>? Decoding;
        public TexelArea? Area;
    }
}
