using System.Numerics;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Graphics;

public enum SpriteMode { Simple, Sliced, Tiled }

/// <summary>From where the visible part of a sprite grows.</summary>
public enum FillDirection { FromLeft, FromRight, FromBottom, FromTop }

/// <summary>Draws a sprite of the atlas at its node.</summary>
public class SpriteRenderer : Renderer, IColored
{
    private Sprite? _found;

    /// <summary>The sprite's name; "" draws nothing.</summary>
    public string Sprite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _found = null;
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
    public Sprite? Picture => Sprite == "" ? null : _found ??= Host.Service<SpriteLibrary>().Get(Sprite);

    /// <summary>The sprite's whole rectangle in units of the node.</summary>
    public Bounds LocalBounds => Picture is { } sprite ? Mirrored(FrameOf(sprite)) : default;

    /// <summary>The sprite's whole rectangle in the world.</summary>
    public Bounds DrawnBounds => LocalBounds.Transformed(Node.ToWorld);

    public override Bounds? WorldBounds =>
        Picture is { } sprite ? SpriteShape.DrawnPart(sprite, FrameOf(sprite), Mode, UnitScale).Transformed(Pose) : null;

    /// <summary>Units of the node to a unit of the sprite's own measures.</summary>
    protected virtual float UnitScale => 1f;

    /// <summary>Asks for the texture at once: what a scene keeps hidden for later must not hold up a frame of play.</summary>
    public override void OnCreate() => _ = Picture?.Texture;

    public override void Emit(DrawList list)
    {
        if (Picture is not { } sprite || Fill <= 0f) return;
        Color color = Color.Faded(GroupAlpha);
        if (color.A == 0) return;
        var shape = new SpriteShape(sprite, FrameOf(sprite), Mode, UnitScale, Fill, FillDirection, TextureOffset);
        // PERF: a software device fills a screen 15 % faster when it needn't read what is below.
        Blend blend = Blend == Blend.Alpha && color.A == 255 && sprite.Source.IsOpaque ? Blend.Opaque : Blend;
        shape.Emit(list, new DrawState(sprite.Texture, blend, Clip), Pose, color);
    }

    /// <summary>Where the whole sprite lies, before scale and flips.</summary>
    protected virtual Bounds FrameOf(Sprite sprite)
    {
        Bounds whole = sprite.Whole;
        var scale = new Vector2(Size.X > 0f ? Size.X / whole.Size.X : UnitScale, Size.Y > 0f ? Size.Y / whole.Size.Y : UnitScale);
        return new Bounds(whole.Min * scale, whole.Max * scale);
    }

    private Vector3 Stretch => new(FlipX ? -Scale.X : Scale.X, FlipY ? -Scale.Y : Scale.Y, 1f);

    private Matrix4x4 Pose => Stretch == Vector3.One ? Node.ToWorld : Matrix4x4.CreateScale(Stretch) * Node.ToWorld;

    private Bounds Mirrored(Bounds frame) => Stretch == Vector3.One ? frame : frame.Transformed(Matrix4x4.CreateScale(Stretch));
}
