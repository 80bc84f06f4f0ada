/*
 * Turns one sprite into textured rectangles in units of the node and adds them to a draw list.
 * Emit works out what the fill leaves visible, then draws nine pieces between borders, a grid of
 * repeats or a single rectangle. Each way ends in Piece, which cuts a rectangle and its texture
 * coordinates together. DrawnPart settles where the picture lies in a frame; SpriteRenderer takes
 * its world bounds from it too, so a change there moves both.
 */
using System.Numerics;

namespace Zonkle.Engine.Graphics;

/// <summary>The pieces that a sprite is drawn as when it is stretched, repeated, moved within its frame or partly filled.</summary>
internal readonly ref struct SpriteShape(
    Sprite sprite, Bounds frame, SpriteMode mode, float unitScale, float fill, FillDirection direction, Vector2 textureOffset)
{
    /// <summary>The rectangle that a sprite's drawn part takes when the whole sprite fills a frame. It may stick out, as a shadow does.</summary>
    public static Bounds DrawnPart(Sprite sprite, Bounds frame, SpriteMode mode, float unitScale)
    {
        Bounds whole = sprite.Whole;
        Bounds drawn = sprite.Drawn;
        if (mode == SpriteMode.Tiled) return frame;
        // Borders don't grow with the frame, so neither does what sticks out: at a unit scale of
        // 1, a shadow 2 wide stays 2 wide. In the case below it stretches along with the frame.
        if (mode == SpriteMode.Sliced && sprite.Borders is not null)
            return new Bounds(frame.Min + (drawn.Min - whole.Min) * unitScale, frame.Max + (drawn.Max - whole.Max) * unitScale);
        Vector2 scale = frame.Size / whole.Size;
        return new Bounds(frame.Min + (drawn.Min - whole.Min) * scale, frame.Min + (drawn.Max - whole.Min) * scale);
    }

    public void Emit(DrawList list, in DrawState state, in Matrix4x4 toWorld, Color color)
    {
        Bounds visible = Visible();
        // Borders come first: a sliced sprite that has them ignores the texture offset, and one
        // without them is drawn like a simple sprite.
        if (mode == SpriteMode.Sliced && sprite.Borders is { } borders)
        {
            EmitSliced(list, state, toWorld, color, visible, borders * unitScale);
        }
        else if (mode == SpriteMode.Tiled || textureOffset != Vector2.Zero)
        {
            EmitRepeated(list, state, toWorld, color, visible.Common(frame));
        }
        else
        {
            Piece(list, state, toWorld, color, visible, DrawnPart(sprite, frame, mode, unitScale), sprite.TextureMin, sprite.TextureMax);
        }
    }

    private Bounds Visible()
    {
        // Starts without limits instead of at the frame, so that a shadow outside the frame is cut
        // only on the side where the fill ends. With a fill of 0.25, a frame from 0 to 8 shows up
        // to x = 2 from the left, or from x = 6 from the right.
        var all = new Bounds(new Vector2(float.MinValue), new Vector2(float.MaxValue));
        if (fill >= 1f) return all;
        Vector2 low = frame.Min + frame.Size * fill;
        Vector2 high = frame.Max - frame.Size * fill;
        return direction switch
        {
            FillDirection.FromLeft => all with { Max = all.Max with { X = low.X } },
            FillDirection.FromRight => all with { Min = all.Min with { X = high.X } },
            FillDirection.FromBottom => all with { Max = all.Max with { Y = low.Y } },
            _ => all with { Min = all.Min with { Y = high.Y } },
        };
    }

    /// <summary>Corners keep their size, edges stretch one way, the middle both. Borders that don't fit shrink together.</summary>
    private void EmitSliced(DrawList list, in DrawState state, in Matrix4x4 toWorld, Color color, Bounds visible, Vector4 borders)
    {
        Bounds drawn = DrawnPart(sprite, frame, mode, unitScale);
        Vector2 own = sprite.Drawn.Size * unitScale;
        Vector2 texture = sprite.TextureMax - sprite.TextureMin;
        // Borders of 4 and 4 in a width of 6 give 0.75: each becomes 3 wide, and the empty middle
        // column is dropped by Piece.
        float fitX = MathF.Min(1f, drawn.Size.X / (borders.X + borders.Z));
        float fitY = MathF.Min(1f, drawn.Size.Y / (borders.Y + borders.W));

        ReadOnlySpan<float> x = [drawn.Min.X, drawn.Min.X + borders.X * fitX, drawn.Max.X - borders.Z * fitX, drawn.Max.X];
        // Runs from top to bottom, as v does, so that a row takes the same index in both.
        ReadOnlySpan<float> y = [drawn.Max.Y, drawn.Max.Y - borders.Y * fitY, drawn.Min.Y + borders.W * fitY, drawn.Min.Y];
        // Uses the borders before they shrink, so that a squeezed corner still shows its whole
        // picture.
        ReadOnlySpan<float> u = [sprite.TextureMin.X, sprite.TextureMin.X + texture.X * borders.X / own.X, sprite.TextureMax.X - texture.X * borders.Z / own.X, sprite.TextureMax.X];
        ReadOnlySpan<float> v = [sprite.TextureMin.Y, sprite.TextureMin.Y + texture.Y * borders.Y / own.Y, sprite.TextureMax.Y - texture.Y * borders.W / own.Y, sprite.TextureMax.Y];
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
                Piece(list, state, toWorld, color, visible,
                    new Bounds(new Vector2(x[column], y[row + 1]), new Vector2(x[column + 1], y[row])),
                    new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]));
    }

    private void EmitRepeated(DrawList list, in DrawState state, in Matrix4x4 toWorld, Color color, Bounds visible)
    {
        Vector2 tile = mode == SpriteMode.Tiled ? sprite.Whole.Size * unitScale : frame.Size;
        // A tile without size would never move the loops below forward.
        if (tile.X <= 0f || tile.Y <= 0f) return;
        // Leaves a part from 0 up to 1, also for negative offsets: -0.25 becomes 0.75.
        Vector2 moved = textureOffset - new Vector2(MathF.Floor(textureOffset.X), MathF.Floor(textureOffset.Y));
        // A larger offset shows what lies farther right and up, so that the picture moves left and down.
        for (float top = frame.Max.Y + (moved.Y > 0f ? 1f - moved.Y : 0f) * tile.Y; top > frame.Min.Y; top -= tile.Y)
        {
            for (float left = frame.Min.X - moved.X * tile.X; left < frame.Max.X; left += tile.X)
            {
                var place = new Bounds(new Vector2(left, top - tile.Y), new Vector2(left + tile.X, top));
                // Simple places the picture within its tile and keeps any empty margin around it;
                // Tiled would stretch it over the whole tile.
                Piece(list, state, toWorld, color, visible, DrawnPart(sprite, place, SpriteMode.Simple, unitScale), sprite.TextureMin, sprite.TextureMax);
            }
        }
    }

    /// <summary>One rectangle, cut to what is visible, with its part of the texture.</summary>
    private static void Piece(
        DrawList list, in DrawState state, in Matrix4x4 toWorld, Color color, Bounds visible, Bounds place, Vector2 textureMin, Vector2 textureMax)
    {
        Bounds cut = place.Common(visible);
        if (cut.Min.X >= cut.Max.X || cut.Min.Y >= cut.Max.Y) return;
        if (cut != place)
        {
            Vector2 scale = (textureMax - textureMin) / place.Size;
            Vector2 corner = textureMin;
            // Texture rows run down while y runs up, so the upper edge is measured from the top of
            // the place.
            textureMin = corner + new Vector2(cut.Min.X - place.Min.X, place.Max.Y - cut.Max.Y) * scale;
            textureMax = corner + new Vector2(cut.Max.X - place.Min.X, place.Max.Y - cut.Min.Y) * scale;
        }
        list.Picture(state, toWorld, cut, textureMin, textureMax, color);
    }
}
