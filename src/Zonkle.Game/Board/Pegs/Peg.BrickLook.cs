namespace Zonkle.Game.Board.Pegs;

/// <summary>How a brick is drawn: a flat sprite or a bent mesh, with its shadow and halo behind it and a highlight on top.</summary>
public sealed partial class Peg
{
    /// <summary>Where the lamp hangs: which long side and which end of a brick have the highlight.</summary>
    private static readonly Vector2 LampForSides = new(-0.6f, 0.8f);

    private static readonly Vector2 LampForEnds = new(-0.8f, 0.6f);

    /// <summary>Size of a brick's picture as a multiple of the brick's own. Its empty rim keeps the edges smooth at any angle.</summary>
    private static readonly Vector2 PictureSize = new(82f / 78f, 34f / 30f);

    private MeshRenderer? _curve;
    private BrickBacking? _backing;
    private SpriteRenderer? _shine;
    private int _shineMoveCount = -1;

    /// <summary>The picture of a brick that lies upside down is turned, so that its mark stands upright and jelly lies on top.</summary>
    private bool IsUpsideDown => Node.Up.Y < -0.1f;

    private void AddBrickParts()
    {
        Node behind = Host.Scenes.Create("Backing", Node);
        behind.LocalPosition = new Vector3(0f, 0f, 0.05f);
        _backing = behind.Add<BrickBacking>();
        _shine = Host.Scenes.Create("Shine", Node).Add<SpriteRenderer>();
        _shine.Sprite = "brick-shine";
    }

    private void DrawCurve(ReadOnlySpan<Section> sections)
    {
        if (_curve is null)
        {
            _curve = Node.Add<MeshRenderer>();
            ApplyVisibility();
        }
        Mesh mesh = _curve.Mesh;
        mesh.SetSize(2 * sections.Length, 6 * Segments);
        // On circles and ovals the picture must not be mirrored.
        bool isReversed = RunsLeft(sections) != IsUpsideDown;
        float outside = IsUpsideDown ? 0f : 1f;
        for (int i = 0; i < sections.Length; i++)
        {
            Section section = sections[i];
            Vector3 rim = section.Side * ((PictureSize.Y - 1f) / 2f);
            float along = 0.5f + ((float)(isReversed ? Segments - i : i) / Segments - 0.5f) / PictureSize.X;
            mesh.Vertices[2 * i] = section.Outer + rim;
            mesh.Vertices[2 * i + 1] = section.Inner - rim;
            mesh.TextureCoordinates[2 * i] = new Vector2(along, outside);
            mesh.TextureCoordinates[2 * i + 1] = new Vector2(along, 1f - outside);
        }
        for (int i = 0; i < Segments; i++)
        {
            int corner = 2 * i;
            ReadOnlySpan<int> quad = [corner, corner + 1, corner + 2, corner + 2, corner + 1, corner + 3];
            quad.CopyTo(mesh.Indices[(6 * i)..]);
        }
        DressCurvedBrick();
    }

    /// <summary>Circles and ovals run to the left when seen from their middle.</summary>
    private static bool RunsLeft(ReadOnlySpan<Section> sections)
    {
        Vector3 onward = sections[1].Inner - sections[0].Inner, outward = sections[0].Outer - sections[0].Inner;
        return onward.X * outward.Y - onward.Y * outward.X < 0f;
    }

    private void SetBacking(ReadOnlySpan<Section> sections)
    {
        int last = sections.Length - 1;
        float length = 0f;
        for (int i = 0; i < last; i++) length += Vector3.Distance(sections[i].Middle, sections[i + 1].Middle);
        // The strokes have round ends, which reach as far as the brick does.
        float halfThickness = Vector3.Distance(sections[0].Outer, sections[0].Inner) / 2f;
        float cap = MathF.Min(halfThickness / length, 0.45f);
        float toLeft = RunsLeft(sections) ? -1f : 1f;

        Span<Vector2> line = stackalloc Vector2[sections.Length];
        Span<Vector2> sides = stackalloc Vector2[sections.Length];
        for (int i = 0; i <= last; i++)
        {
            float at = last * (cap + (1f - 2f * cap) * i / last);
            int before = Math.Min((int)at, last - 1);
            Vector3 middle = Vector3.Lerp(sections[before].Middle, sections[before + 1].Middle, at - before);
            Vector3 side = Vector3.Lerp(sections[before].Side, sections[before + 1].Side, at - before) * toLeft;
            line[i] = new Vector2(middle.X, middle.Y);
            sides[i] = Vector2.Normalize(new Vector2(side.X, side.Y));
        }
        _backing!.SetShape(line, sides, halfThickness);
        _shineMoveCount = -1;
    }

    /// <summary>Keeps the highlight of a bare brick in the upper left, however the brick is turned. One with a mark has none: the two would run together.</summary>
    private void PlaceShine()
    {
        _shine!.Visible = IsVisible && !isIndestructible && !IsArmored && _backing!.Halo is null
            && _type is not (Type.Red or Type.Green or Type.Purple);
        if (!_shine.Visible || Node.MoveCount == _shineMoveCount) return;
        _shineMoveCount = Node.MoveCount;
        (_, Vector2 left) = _backing!.PlaceAt(0.5f, 0f);
        float along = Facing(new Vector2(left.Y, -left.X), LampForEnds);
        (Vector2 place, Vector2 side) = _backing.PlaceAt(0.5f + 0.36f * along, 0.4f * Facing(left, LampForSides));
        _shine.Node.LocalPosition = new Vector3(place, 0f);
        _shine.Node.LocalAngle = MathF.Atan2(-side.X, side.Y) * (180f / MathF.PI);

        // 1 or -1, except for a few degrees in between: there the highlight slides to the other end of a brick that turns.
        float Facing(Vector2 direction, Vector2 lamp) =>
            Math.Clamp(10f * Vector2.Dot(Vector2.Normalize(Vector2.TransformNormal(direction, Node.ToWorld)), lamp), -1f, 1f);
    }

    /// <summary>The curve wears whatever the flat sprite would show, in the middle of its hit animation too.</summary>
    private void DressCurvedBrick()
    {
        if (_curve is null)
        {
            BuildBrick(true);
            return;
        }
        _curve.Material.Texture = _sprite.Sprite;
        _curve.Material.Tint = _sprite.Color;
        _curve.Material.Queue = _sprite.Queue;
    }
}
