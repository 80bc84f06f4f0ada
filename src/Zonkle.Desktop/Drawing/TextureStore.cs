using System.Buffers.Binary;
using Raylib_cs;
using Zonkle.Engine.Graphics;
using Texture = Zonkle.Engine.Graphics.Texture;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// The textures on the graphics device. Files are decoded on other threads from the moment they are asked for. They go
/// to the device one a frame as they get ready, or at once when something draws them.
/// </summary>
internal sealed class TextureStore
{
    private readonly List<Slot> slots = [];

    public Texture Load(string path, TexelArea? area)
    {
        (int width, int height) = area is { } part ? (part.Width, part.Height) : ReadSize(path);
        return Add(new Slot { Decoding = Task.Run(() => Decode(path, area)) }, width, height, false);
    }

    public Func<Texture> Read(byte[] file)
    {
        Image image = Raylib.LoadImageFromMemory(".png", file);
        if (image.Width == 0) throw new InvalidDataException("It is no PNG file.");
        Raylib.ImageAlphaPremultiply(ref image);
        return () =>
        {
            var slot = new Slot { Decoding = Task.FromResult(image) };
            Finish(slot);
            return Add(slot, image.Width, image.Height, false);
        };
    }

    public unsafe Texture Create(int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (pixels.Length != width * height * 4) throw new ArgumentException($"{width} x {height} pixels take {width * height * 4} bytes, not {pixels.Length}.");
        fixed (byte* first = pixels)
            return Add(new Slot { Id = Upload(first, width, height, PixelFormat.UncompressedR8G8B8A8) }, width, height, false);
    }

    public unsafe Texture CreateTarget(int width, int height)
    {
        uint id = Upload(null, width, height, PixelFormat.UncompressedR8G8B8A8);
        uint frame = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(frame, id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(frame)) throw new InvalidOperationException($"The graphics device can't draw into a texture of {width} x {height}.");
        return Add(new Slot { Id = id, Frame = frame }, width, height, true);
    }

    /// <summary>The device's number of a texture, once it is there.</summary>
    public uint IdOf(Texture texture)
    {
        Slot slot = slots[texture.Id];
        if (slot.Decoding is not null) Finish(slot);
        return slot.Id;
    }

    /// <summary>Takes a picture that is decoded to the device before anybody draws it: a large one takes longer than a frame has left in mid-play.</summary>
    public void UploadNext()
    {
        if (slots.Find(static slot => slot.Decoding is { IsCompletedSuccessfully: true }) is { } ready) Finish(ready);
    }

    public uint FrameOf(Texture target) => slots[target.Id].Frame;

    /// <summary>Says whether the texture goes on beyond its rim; the device is told only of changes.</summary>
    public void SetRepeat(Texture texture, bool repeat)
    {
        Slot slot = slots[texture.Id];
        if (slot.Repeats == repeat) return;
        slot.Repeats = repeat;
        int wrap = repeat ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP;
        Rlgl.TextureParameters(slot.Id, Rlgl.TEXTURE_WRAP_S, wrap);
        Rlgl.TextureParameters(slot.Id, Rlgl.TEXTURE_WRAP_T, wrap);
    }

    public void Release(Texture texture)
    {
        Slot slot = slots[texture.Id];
        if (slot.Decoding is { } decoding) decoding.ContinueWith(static done => Raylib.UnloadImage(done.Result), TaskContinuationOptions.OnlyOnRanToCompletion);
        slot.Decoding = null;
        if (slot.Frame != 0) Rlgl.UnloadFramebuffer(slot.Frame);
        if (slot.Id != 0) Rlgl.UnloadTexture(slot.Id);
        (slot.Id, slot.Frame) = (0, 0);
    }

    private static unsafe void Finish(Slot slot)
    {
        Image image = slot.Decoding!.GetAwaiter().GetResult();
        slot.Decoding = null;
        slot.Id = Upload(image.Data, image.Width, image.Height, image.Format);
        Raylib.UnloadImage(image);
    }

    private Texture Add(Slot slot, int width, int height, bool isTarget)
    {
        slots.Add(slot);
        return new Texture(slots.Count - 1, width, height) { IsTarget = isTarget };
    }

    private static unsafe uint Upload(void* pixels, int width, int height, PixelFormat format)
    {
        uint id = Rlgl.LoadTexture(pixels, width, height, format, 1);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_S, Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(id, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
        return id;
    }

    private static Image Decode(string path, TexelArea? area)
    {
        Image image = Raylib.LoadImage(path);
        if (image.Width == 0) throw new InvalidDataException($"'{path}' is no picture that can be read.");
        if (area is { } part) Raylib.ImageCrop(ref image, new Rectangle(part.X, part.Y, part.Width, part.Height));
        return image;
    }

    /// <summary>Width and height stand at the same place in every PNG file.</summary>
    private static (int Width, int Height) ReadSize(string path)
    {
        using FileStream file = File.OpenRead(path);
        Span<byte> head = stackalloc byte[24];
        file.ReadExactly(head);
        return (BinaryPrimitives.ReadInt32BigEndian(head[16..]), BinaryPrimitives.ReadInt32BigEndian(head[20..]));
    }

    private sealed class Slot
    {
        public uint Id;
        public uint Frame;
        public bool Repeats;
        public Task<Image>? Decoding;
    }
}
