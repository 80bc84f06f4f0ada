/*
 * Holds the OpenGL functions as unmanaged function pointers, together with the constants passed to
 * them. The constructor walks the instance fields by reflection and looks each one up by its name,
 * so declaring a field is all it takes to load another function. Calls go straight through the
 * pointers, without checks or marshalling: the signatures must match OpenGL's exactly, and the
 * caller keeps pointers valid during a call. Make and Delete wrap the functions that take a count
 * and an array, for the common case of a single object.
 */
using System.Reflection;
using static SDL.SDL3;

namespace Zonkle.Desktop.Drawing;

/// <summary>What the game calls of OpenGL 3.3, under its own names without the "gl". The device of the current window answers.</summary>
internal sealed unsafe class Gl
{
    public const uint ArrayBuffer = 0x8892, ElementArrayBuffer = 0x8893, DynamicDraw = 0x88E8;
    public const uint Blend = 0x0BE2, ScissorTest = 0x0C11, ColorBufferBit = 0x4000, Triangles = 4;
    public const uint One = 1, DstColor = 0x0306, OneMinusSrcAlpha = 0x0303;
    public const uint UnsignedByte = 0x1401, UnsignedShort = 0x1403, Float = 0x1406;
    public const uint Framebuffer = 0x8D40, ColorAttachment0 = 0x8CE0, FramebufferComplete = 0x8CD5;
    public const uint Texture2D = 0x0DE1, MinFilter = 0x2801, MagFilter = 0x2800, WrapS = 0x2802, WrapT = 0x2803, UnpackRowLength = 0x0CF2;
    /// <summary>
    /// These are int, unlike the others, because TexParameteri and TexImage2D take them as signed
    /// values.
    /// </summary>
    public const int Linear = 0x2601, Repeat = 0x2901, ClampToEdge = 0x812F, R8 = 0x8229, Rgba8 = 0x8058;
    public const uint Red = 0x1903, Rgba = 0x1908;
    public const uint VertexShader = 0x8B31, FragmentShader = 0x8B30, LinkStatus = 0x8B82, Vendor = 0x1F00, Renderer = 0x1F01;

    public readonly delegate* unmanaged<uint, uint, void> AttachShader;
    public readonly delegate* unmanaged<uint, uint, void> BindBuffer;
    public readonly delegate* unmanaged<uint, uint, void> BindFramebuffer;
    public readonly delegate* unmanaged<uint, uint, void> BindTexture;
    public readonly delegate* unmanaged<uint, void> BindVertexArray;
    public readonly delegate* unmanaged<uint, uint, void> BlendFunc;
    /// <summary>
    /// The size is in bytes. A null pointer reserves the memory without filling it.
    /// </summary>
    public readonly delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public readonly delegate* unmanaged<uint, nint, nint, void*, void> BufferSubData;
    public readonly delegate* unmanaged<uint, uint> CheckFramebufferStatus;
    public readonly delegate* unmanaged<uint, void> Clear;
    public readonly delegate* unmanaged<float, float, float, float, void> ClearColor;
    public readonly delegate* unmanaged<uint, void> CompileShader;
    public readonly delegate* unmanaged<uint> CreateProgram;
    public readonly delegate* unmanaged<uint, uint> CreateShader;
    public readonly delegate* unmanaged<int, uint*, void> DeleteFramebuffers;
    public readonly delegate* unmanaged<uint, void> DeleteShader;
    public readonly delegate* unmanaged<int, uint*, void> DeleteTextures;
    public readonly delegate* unmanaged<uint, void> Disable;
    /// <summary>
    /// The last value is an offset in bytes into the bound element buffer, not a count of indices.
    /// </summary>
    public readonly delegate* unmanaged<uint, int, uint, nint, void> DrawElements;
    public readonly delegate* unmanaged<uint, void> Enable;
    public readonly delegate* unmanaged<uint, void> EnableVertexAttribArray;
    public readonly delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public readonly delegate* unmanaged<int, uint*, void> GenBuffers;
    public readonly delegate* unmanaged<int, uint*, void> GenFramebuffers;
    public readonly delegate* unmanaged<int, uint*, void> GenTextures;
    public readonly delegate* unmanaged<int, uint*, void> GenVertexArrays;
    public readonly delegate* unmanaged<uint, uint, int*, void> GetProgramiv;
    /// <summary>
    /// Returns a pointer to zero-terminated text that belongs to the device; it is read, not freed.
    /// </summary>
    public readonly delegate* unmanaged<uint, nint> GetString;
    public readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public readonly delegate* unmanaged<uint, void> LinkProgram;
    public readonly delegate* unmanaged<uint, int, void> PixelStorei;
    public readonly delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public readonly delegate* unmanaged<int, int, int, int, void> Scissor;
    public readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D;
    public readonly delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public readonly delegate* unmanaged<int, float, void> Uniform1f;
    public readonly delegate* unmanaged<int, float, float, float, float, void> Uniform4f;
    public readonly delegate* unmanaged<uint, void> UseProgram;
    /// <summary>
    /// The byte is OpenGL's boolean, 0 or 1. The last value is an offset in bytes into the buffer
    /// bound to ArrayBuffer at the time of the call.
    /// </summary>
    public readonly delegate* unmanaged<uint, int, uint, byte, int, nint, void> VertexAttribPointer;
    public readonly delegate* unmanaged<int, int, int, int, void> Viewport;

    /// <summary>
    /// A context must be current on this thread beforehand, since the functions are asked of it.
    /// </summary>
    public Gl()
    {
        // Constants are static members, so asking for instance fields leaves them out. Any other
        // public instance field added here would be taken for an OpenGL function as well.
        foreach (FieldInfo function in typeof(Gl).GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            nint found = SDL_GL_GetProcAddress("gl" + function.Name);
            // Reflection accepts a plain nint for a function pointer and may write readonly fields
            // of an instance. A missing function stops the start with its name, instead of a later
            // call through a null pointer.
            function.SetValue(this, found != 0 ? found : throw new EntryPointNotFoundException($"The graphics device lacks OpenGL's {function.Name}."));
        }
    }

    /// <summary>Makes one texture, buffer or the like.</summary>
    public static uint Make(delegate* unmanaged<int, uint*, void> makeMany)
    {
        // A local lies on the stack, so its address can be handed over without pinning.
        uint id;
        makeMany(1, &id);
        return id;
    }

    /// <summary>
    /// The parameter is a copy on the stack and serves as an array of one. The caller's own
    /// variable keeps the old number.
    /// </summary>
    public static void Delete(delegate* unmanaged<int, uint*, void> deleteMany, uint id) => deleteMany(1, &id);
}
