using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>How a mesh is drawn. Meshes that are given the same material share its changes; give one a copy to change it alone.</summary>
public sealed record Material
{
    /// <summary>The sprite that covers texture coordinates 0 to 1; "" for plain colour.</summary>
    public string Texture { get; set; } = "";

    /// <summary>Repeats the texture beyond 0 to 1.</summary>
    public bool Repeat { get; set; }

    /// <summary>Added to the texture coordinates ("_MainTex").</summary>
    public Vector2 TextureOffset { get; set; }

    /// <summary>Multiplied with the colours of the corners ("_TintColor").</summary>
    public Color Tint { get; set; } = Color.White;

    public Blend Blend { get; set; }

    public int Queue { get; set; } = Renderer.DefaultQueue;
}
