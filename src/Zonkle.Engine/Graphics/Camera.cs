using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Graphics;

/// <summary>
/// An orthographic view onto the scene. Wider or taller windows show more of it. Screen points are pixels of the
/// frame buffer, viewport points run from 0 to 1; both have y up.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>The tag of the scene's main camera.</summary>
    public const string MainTag = "MainCamera";

    private Painter _painter = null!;

    /// <summary>Half the height of the view in world units.</summary>
    [Within(0.01, 1000)]
    public float Size { get; set; } = 10f;

    /// <summary>The view never becomes narrower than this many units: its height grows instead. 0 for no limit, as a camera that zooms in needs.</summary>
    public float MinWidth { get; set; }

    /// <summary>Cameras of higher depth draw above the others.</summary>
    public float Depth { get; set; }

    /// <summary>One bit for each layer of nodes that it draws.</summary>
    public int LayerMask { get; set; } = -1;

    /// <summary>The colour that the view is filled with first; null draws over what is there.</summary>
    public Color? ClearColor { get; set; }

    /// <summary>The part of the target that is drawn to.</summary>
    public Vector2 ViewportMin { get; set; }

    public Vector2 ViewportMax { get; set; } = Vector2.One;

    /// <summary>A texture to draw into instead of the window.</summary>
    public Texture? Target { get; set; }

    /// <summary>Draws into a new texture, which sprites and meshes show by this name; "" draws to <see cref="Target"/>.</summary>
    public string TextureName { get; set; } = "";

    /// <summary>Width and height of that texture in pixels.</summary>
    public Vector2 TextureSize { get; set; } = new(256f, 256f);

    /// <summary>1 leaves the colours as they are, 0 makes them grey.</summary>
    public float Saturation { get; set; } = 1f;

    public bool SaturationEnabled { get; set; } = true;

    /// <summary>Width over height of the view.</summary>
    public float Aspect => PixelSize is { Y: > 0f } size ? size.X / size.Y : 1f;

    /// <summary>Half the width and half the height of what is shown, in world units.</summary>
    public Vector2 HalfExtent
    {
        get
        {
            float aspect = Aspect;
            float half = MathF.Max(Size, MinWidth * 0.5f / aspect);
            return new Vector2(half * aspect, half);
        }
    }

    /// <summary>What it shows of the world.</summary>
    public Bounds VisibleBounds
    {
        get
        {
            Vector2 half = HalfExtent;
            return new Bounds(-half, half).Transformed(Pose);
        }
    }

    /// <summary>From the world to -1..1 in both directions.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            Vector2 half = HalfExtent;
            Matrix4x4.Invert(Pose, out Matrix4x4 toView);
            return toView * Matrix4x4.CreateScale(1f / half.X, 1f / half.Y, 0f);
        }
    }

    public override void OnCreate()
    {
        _painter = Host.Service<Painter>();
        if (TextureName == "") return;
        Target = Host.Display.CreateTarget((int)TextureSize.X, (int)TextureSize.Y);
        Host.Service<SpriteLibrary>().Add(TextureName, Target);
    }

    public override void OnEnable() => _painter.Add(this);

    public override void OnDisable() => _painter.Remove(this);

    public override void OnDestroy()
    {
        if (TextureName == "" || Target is null) return;
        Host.Service<SpriteLibrary>().Remove(TextureName);
        Host.Display.Release(Target);
    }

    public Vector2 WorldToViewport(Vector3 world)
    {
        Vector3 clip = Vector3.Transform(world, Projection);
        return new Vector2(clip.X + 1f, clip.Y + 1f) * 0.5f;
    }

    /// <summary>The point of the world below a point of the view, at the world's z 0.</summary>
    public Vector3 ViewportToWorld(Vector2 viewport)
    {
        Vector2 offset = (viewport * 2f - Vector2.One) * HalfExtent;
        return new Vector3(Vector2.Transform(offset, Pose), 0f);
    }

    public Vector2 WorldToScreen(Vector3 world) => ViewportToScreen(WorldToViewport(world));

    public Vector3 ScreenToWorld(Vector2 screen) => ViewportToWorld(ScreenToViewport(screen));

    public Vector2 ViewportToScreen(Vector2 viewport) => (ViewportMin + viewport * (ViewportMax - ViewportMin)) * TargetSize;

    public Vector2 ScreenToViewport(Vector2 screen) => (screen / TargetSize - ViewportMin) / (ViewportMax - ViewportMin);

    /// <summary>Whether the camera draws nodes of a layer.</summary>
    public bool Shows(int layer) => (LayerMask & (1 << layer)) != 0;

    private Vector2 TargetSize => Target is { } target
        ? new Vector2(target.Width, target.Height)
        : new Vector2(Host.Display.Width, Host.Display.Height);

    private Vector2 PixelSize => TargetSize * (ViewportMax - ViewportMin);

    /// <summary>Place and turn in the plane; a camera's scale means nothing.</summary>
    private Matrix4x4 Pose
    {
        get
        {
            Vector3 position = Node.Position;
            float angle = Node.Angle;
            Matrix4x4 pose = angle == 0f ? Matrix4x4.Identity : Matrix4x4.CreateRotationZ(angle * MathF.PI / 180f);
            pose.M41 = position.X;
            pose.M42 = position.Y;
            return pose;
        }
    }
}
