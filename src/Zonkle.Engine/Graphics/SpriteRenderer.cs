using System.Numerics;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Graphics;

public enum SpriteMode { Simple, Sliced, Tiled }

/// <summary>From where the visible part of a sprite grows.</summary>
public enum FillDirection { FromLeft, FromRight, FromBottom, FromTop }

/// <summary>Draws a sprite of the atlas at its node.</summary>
public class SpriteRenderer : Renderer, IColored
{
    private Sprite? found;

    /// <summary>The sprite's name; "" draws nothing.</summary>
    public string Sprite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            found = null;
        }
    } = "";

    /// <summary>Colour and alpha that the picture is multiplied with.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>The alpha of <see cref="Color"/> from 0 to 1.</summary>
    public float Alpha
    {
        get => Color.A / 255f;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>The sprite's own scale, apart from its node's.</summary>
    public Vector3 Scale { get; set; } = Vector3.One;

    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    /// <summary>Width and height in units of the node instead of the sprite's own; 0 keeps that side's own.</summary>
    public Vector2 Size { get; set; }

    /// <summary>Sliced keeps the sprite's borders when it is stretched, tiled repeats it over its size.</summary>
    public SpriteMode Mode { get; set; }

    /// <summary>The part of the sprite that is visible, from 0 to 1.</summary>
    [Within(0, 1)]
    public float Fill { get; set; } = 1f;

    public FillDirection FillDirection { get; set; }

    /// <summary>Moves the picture within its rectangle, in parts of its size; what leaves on one side comes in on the other ("_MainTex").</summary>
    public Vector2 TextureOffset { get; set; }

    public Blend Blend { get; set; }

    /// <summary>The sprite itself, for its place on the atlas; null while there is none.</summary>
    public Sprite? Picture => Sprite == "" ? null : found ??= Host.Service<SpriteLibrary>().Get(Sprite);

    /// <summary>The sprite's whole rectangle in units of the node.</summary>
    public Bounds LocalBounds => Picture is { } sprite ? Stretched(sprite.Whole, sprite) : default;

    /// <summary>The sprite's whole rectangle in the world.</summary>
    public Bounds DrawnBounds => LocalBounds.Transformed(Node.ToWorld);

    public override Bounds? WorldBounds => Picture is { } sprite ? Stretched(sprite.Drawn, sprite).Transformed(Node.ToWorld) : null;

    public override void Emit(DrawList list)
    {
        if (Picture is not { } sprite || Color.A == 0 || Fill <= 0f) return;
        Matrix4x4 toWorld = Node.ToWorld;
        list.Picture(new DrawState(sprite.Texture, Blend), toWorld, Stretched(sprite.Drawn, sprite), sprite.TextureMin, sprite.TextureMax, Color);
    }

    /// <summary>A rectangle of the sprite after size, scale and flips.</summary>
    private Bounds Stretched(Bounds part, Sprite sprite)
    {
        Vector2 scale = new Vector2(Scale.X, Scale.Y) * new Vector2(FlipX ? -1f : 1f, FlipY ? -1f : 1f);
        if (Size.X > 0f) scale.X *= Size.X / sprite.Whole.Size.X;
        if (Size.Y > 0f) scale.Y *= Size.Y / sprite.Whole.Size.Y;
        return new Bounds(part.Min * scale, part.Max * scale);
    }
}
