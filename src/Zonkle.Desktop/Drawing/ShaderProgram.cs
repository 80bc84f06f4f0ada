/*
 * Builds one variant of the shader on the graphics device and sets it up for a view. The
 * constructor compiles both stages, links them and looks up the uniforms; the word it gets as kind
 * becomes a #define that selects the branches of the pixel source. Use must run again whenever
 * another program was bound or the view changes, as the projection and saturation are stored in
 * the program.
 */
using System.Numerics;
using System.Text;
using Zonkle.Engine.Graphics;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// The one shader, built for pictures, for small pictures or for letters. Textures and results are premultiplied with alpha.
/// PERF: letters as a branch for every pixel made a full screen of pictures 20 % slower on a software device. The samples
/// of small pictures would make it twice as slow.
/// </summary>
internal sealed unsafe class ShaderProgram
{
    /// <summary>
    /// Each dot product gives one coordinate from a row of three factors, so no whole matrix is
    /// needed. The tint is multiplied by its alpha here to match the premultiplied textures.
    /// </summary>
    private const string VertexSource = """
        #version 330
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 texturePoint;
        layout(location = 2) in vec4 color;
        layout(location = 3) in vec2 rim;
        uniform vec4 horizontal;
        uniform vec4 vertical;
        out vec2 at;
        out vec4 tint;
        out vec2 edge;
        void main()
        {
            at = texturePoint;
            tint = vec4(color.rgb * color.a, color.a);
            edge = rim;
            vec3 place = vec3(position, 1.0);
            gl_Position = vec4(dot(horizontal.xyz, place), dot(vertical.xyz, place), 0.0, 1.0);
        }
        """;

    /// <summary>
    /// Has no #version line, because the constructor must put that first, before the #define. For
    /// small pictures the samples move apart gradually: at 2 texels a pixel 2 * 0.5 - 1 = 0 and all
    /// four coincide, at 2.25 the factor is 0.125, and from 2.5 on it stays at 0.25. For letters
    /// the red channel is a distance, which smoothstep turns into coverage around edge.x.
    /// </summary>
    private const string PixelSource = """
        in vec2 at;
        in vec4 tint;
        in vec2 edge;
        uniform sampler2D picture;
        uniform float saturation;
        out vec4 result;
        void main()
        {
        #ifdef SMALL_PICTURES
            // One sample blends two texels each way and would pass over the others. Four spread over the pixel, little by
            // little, so that a shrinking picture doesn't change all at once.
            vec2 size = vec2(textureSize(picture, 0));
            vec2 across = dFdx(at);
            vec2 down = dFdy(at);
            across *= clamp(length(across * size) * 0.5 - 1.0, 0.0, 0.25);
            down *= clamp(length(down * size) * 0.5 - 1.0, 0.0, 0.25);
            vec4 color = (texture(picture, at + across + down) + texture(picture, at + across - down)
                + texture(picture, at - across + down) + texture(picture, at - across - down)) * 0.25;
        #else
            vec4 color = texture(picture, at);
        #endif
        #ifdef LETTERS
            float blur = fwidth(color.r) * 0.7 + edge.y;
            color = vec4(smoothstep(edge.x - blur, edge.x + blur, color.r));
        #endif
            color *= tint;
            if (saturation != 1.0) color.rgb = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, saturation);
            result = color;
        }
        """;

    private readonly Gl _gl;
    private readonly uint _id;
    private readonly int _horizontal;
    private readonly int _vertical;
    private readonly int _saturation;

    public ShaderProgram(Gl gl, string kind)
    {
        _gl = gl;
        _id = _gl.CreateProgram();
        Attach(Gl.VertexShader, VertexSource);
        Attach(Gl.FragmentShader, $"#version 330\n#define {kind}\n{PixelSource}");
        _gl.LinkProgram(_id);
        int isLinked;
        _gl.GetProgramiv(_id, Gl.LinkStatus, &isLinked);
        // Errors of compiling aren't asked for in Attach; a stage that failed to compile makes
        // linking fail and shows up here.
        if (isLinked == 0) throw new InvalidOperationException("The graphics device refuses the shader.");
        // Locations are known only after linking.
        _horizontal = Find("horizontal"u8);
        _vertical = Find("vertical"u8);
        _saturation = Find("saturation"u8);
    }

    public void Use(in View view)
    {
        _gl.UseProgram(_id);
        // A texture's first row is its upper one, the device's the lower one: targets are drawn upside down.
        float up = view.Target is null ? 1f : -1f;
        Matrix4x4 toClip = view.Projection;
        // Vectors are rows in Matrix4x4, so x becomes x * M11 + y * M21 + M41. With M11 = 0.0025,
        // M21 = 0 and M41 = -1, x = 600 lands at 0.5. The shader ignores the fourth number.
        _gl.Uniform4f(_horizontal, toClip.M11, toClip.M21, toClip.M41, 0f);
        _gl.Uniform4f(_vertical, toClip.M12 * up, toClip.M22 * up, toClip.M42 * up, 0f);
        _gl.Uniform1f(_saturation, view.Saturation);
    }

    private void Attach(uint type, string source)
    {
        uint shader = _gl.CreateShader(type);
        // No lengths are passed, so the device reads up to the zero added here. The source must be
        // ASCII, as other characters would turn into question marks.
        fixed (byte* text = Encoding.ASCII.GetBytes(source + '\0')) _gl.ShaderSource(shader, 1, &text, null);
        _gl.CompileShader(shader);
        _gl.AttachShader(_id, shader);
        // Only marks the shader for deletion; it lives on while it is attached to the program.
        _gl.DeleteShader(shader);
    }

    /// <summary>
    /// The name must be followed by a zero byte, which u8 literals have behind their end. A uniform
    /// that the shader doesn't use gives -1, and the device ignores values set there.
    /// </summary>
    private int Find(ReadOnlySpan<byte> name)
    {
        fixed (byte* text = name) return _gl.GetUniformLocation(_id, text);
    }
}
