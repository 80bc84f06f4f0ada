/*
 * Holds the sources of both shader stages as text, in a form where a single program serves
 * pictures and letters by testing edge.x for every pixel.
 */
namespace Zonkle.Desktop.Drawing;

/// <summary>The one shader. Textures and results are premultiplied with alpha.</summary>
internal static class Shaders
{
    /// <summary>
    /// The outputs at, tint and edge must keep the names and types that Picture declares as inputs,
    /// or the program won't link.
    /// </summary>
    public const string Vertex = """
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
    /// An edge.x of zero means a picture. Above that, red is a distance: with edge.x 0.5 and blur
    /// 0.1, 0.4 gives 0, 0.5 gives half coverage and 0.6 gives 1.
    /// </summary>
    public const string Picture = """
        #version 330
        in vec2 at;
        in vec4 tint;
        in vec2 edge;
        uniform sampler2D picture;
        uniform float saturation;
        out vec4 result;
        void main()
        {
            vec4 color = texture(picture, at);
            if (edge.x > 0.0)
            {
                float blur = fwidth(color.r) * 0.7 + edge.y;
                color = vec4(smoothstep(edge.x - blur, edge.x + blur, color.r));
            }
            color *= tint;
            if (saturation != 1.0) color.rgb = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, saturation);
            result = color;
        }
        """;
}
