using System.Numerics;
using System.Text;
using Raylib_cs;
using Zonkle.Engine.Graphics;

namespace Zonkle.Desktop.Drawing;

/// <summary>
/// The one shader, built for pictures or for letters. Textures and results are premultiplied with alpha.
/// PERF: letters as a branch for every pixel made a full screen of pictures 20 % slower on a software device.
/// </summary>
internal sealed unsafe class ShaderProgram
{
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

    private const string PixelSource = """
        in vec2 at;
        in vec4 tint;
        in vec2 edge;
        uniform sampler2D picture;
        uniform float saturation;
        out vec4 result;
        void main()
        {
            vec4 color = texture(picture, at);
        #ifdef LETTERS
            float blur = fwidth(color.r) * 0.7 + edge.y;
            color = vec4(smoothstep(edge.x - blur, edge.x + blur, color.r));
        #endif
            color *= tint;
            if (saturation != 1.0) color.rgb = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, saturation);
            result = color;
        }
        """;

    private readonly uint id;
    private readonly int horizontal;
    private readonly int vertical;
    private readonly int saturation;

    public ShaderProgram(bool forLetters)
    {
        id = Raylib.LoadShaderFromMemory(VertexSource, $"#version 330\n{(forLetters ? "#define LETTERS\n" : "")}{PixelSource}").Id;
        horizontal = Find("horizontal");
        vertical = Find("vertical");
        saturation = Find("saturation");
    }

    public void Use(in View view)
    {
        Rlgl.EnableShader(id);
        // A texture's first row is its upper one, the device's the lower one: targets are drawn upside down.
        float up = view.Target is null ? 1f : -1f;
        Matrix4x4 toClip = view.Projection;
        Set(horizontal, new Vector4(toClip.M11, toClip.M21, toClip.M41, 0f));
        Set(vertical, new Vector4(toClip.M12, toClip.M22, toClip.M42, 0f) * up);
        float colors = view.Saturation;
        Rlgl.SetUniform(saturation, &colors, (int)ShaderUniformDataType.Float, 1);
    }

    private static void Set(int location, Vector4 value) => Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Vec4, 1);

    private int Find(string name)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0')) return Rlgl.GetLocationUniform(id, (sbyte*)text);
    }
}
