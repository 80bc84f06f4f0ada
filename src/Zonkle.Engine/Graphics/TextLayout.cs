using System.Numerics;

namespace Zonkle.Engine.Graphics;

public enum TextAlignment { Left, Center, Right }

public enum TextAnchor { Top, Middle, Bottom }

/// <summary>What happens to a text that is wider than its room. Wrapped evenly it has lines of nearly the same length, and no lone word at its end.</summary>
public enum TextOverflow { Shrink, Wrap, WrapEvenly }

/// <summary>How a text is set. A width or height of 0 means any.</summary>
public readonly record struct TextFrame(
    Font Font, float Size, float MaxWidth, float MaxHeight, TextOverflow Overflow, TextAlignment Alignment, TextAnchor Anchor, float LineSpacing);

/// <summary>
/// Letters in their places around the origin. A text stands between the top of its first line's capitals and its last
/// baseline, so that it looks centred when it is.
/// </summary>
public sealed class TextLayout
{
    private readonly List<Placed> _letters = [];
    private readonly List<Line> _lines = [];

    internal readonly record struct Placed(Glyph Glyph, Vector2 Pen, int Index);

    private readonly record struct Line(int Start, int End, float Width);

    internal List<Placed> Letters => _letters;

    /// <summary>The size that was used: smaller than asked for when the text had to shrink.</summary>
    public float Size { get; private set; }

    public int LineCount => _lines.Count;

    /// <summary>From the first line's capitals to the last baseline, over the widest line.</summary>
    public Bounds Bounds { get; private set; }

    public void Set(string text, in TextFrame frame)
    {
        Size = frame.Size;
        // Ten per cent less at a time, down to a fifth: a text that needs more is too long for its place.
        for (int tries = 0; ; tries++)
        {
            Break(text, frame);
            if (frame.Overflow == TextOverflow.WrapEvenly) EvenOut(text, frame);
            float width = WidestLine();
            float height = (_lines.Count - 1) * LineStep(frame) + frame.Font.CapHeight * Size;
            bool tooWide = frame.MaxWidth > 0f && width > frame.MaxWidth * 1.0001f;
            bool tooHigh = frame.MaxHeight > 0f && height > frame.MaxHeight * 1.0001f;
            if ((!tooWide && !tooHigh) || tries == 16)
            {
                Place(text, frame, width, height);
                return;
            }
            Size *= frame.Overflow == TextOverflow.Shrink && tooWide ? frame.MaxWidth / width : 0.9f;
        }
    }

    /// <summary>The width of one line at size 1.</summary>
    public static float Measure(ReadOnlySpan<char> text, Font font)
    {
        float pen = 0f;
        int last = 0;
        for (int i = 0; i < text.Length; i++)
        {
            pen += font.GetKerning(last, text[i]) + font.GetGlyph(text[i]).Advance;
            last = text[i];
        }
        return pen;
    }

    private float WidestLine()
    {
        float width = 0f;
        foreach (Line line in _lines) width = MathF.Max(width, line.Width);
        return width;
    }

    /// <summary>Breaks the text anew for the narrowest room in which it needs no more lines.</summary>
    private void EvenOut(string text, in TextFrame frame)
    {
        int count = _lines.Count;
        float room = frame.MaxWidth;
        for (float narrower = WidestLine() * 0.97f; count > 1; narrower *= 0.97f)
        {
            Break(text, frame with { MaxWidth = narrower });
            if (_lines.Count > count || WidestLine() > narrower) break;
            room = narrower;
        }
        Break(text, frame with { MaxWidth = room });
    }

    private float LineStep(in TextFrame frame) => frame.Font.LineHeight * frame.LineSpacing * Size;

    private void Break(string text, in TextFrame frame)
    {
        _lines.Clear();
        bool wraps = frame is { Overflow: not TextOverflow.Shrink, MaxWidth: > 0f };
        for (int start = 0; start <= text.Length;)
        {
            int end = text.IndexOf('\n', start);
            if (end < 0) end = text.Length;
            int next = end + 1;
            float width = Measure(text.AsSpan(start, end - start), frame.Font) * Size;
            if (wraps && width > frame.MaxWidth)
            {
                // The longest run of words that fits; a word wider than the room keeps its line and shrinks the text.
                int cut = start;
                for (int space = text.IndexOf(' ', start, end - start); space >= 0; space = text.IndexOf(' ', space + 1, end - space - 1))
                {
                    float part = Measure(text.AsSpan(start, space - start), frame.Font) * Size;
                    if (cut > start && part > frame.MaxWidth) break;
                    (cut, width) = (space, part);
                    if (part > frame.MaxWidth) break;
                }
                if (cut > start) (end, next) = (cut, cut + 1);
            }
            _lines.Add(new Line(start, end, width));
            start = next;
        }
    }

    private void Place(string text, in TextFrame frame, float width, float height)
    {
        _letters.Clear();
        float top = frame.Anchor switch { TextAnchor.Top => 0f, TextAnchor.Middle => height * 0.5f, _ => height };
        float left = Aligned(width, frame.Alignment);
        Bounds = new Bounds(new Vector2(left, top - height), new Vector2(left + width, top));

        float baseline = top - frame.Font.CapHeight * Size;
        foreach (Line line in _lines)
        {
            float pen = Aligned(line.Width, frame.Alignment);
            int last = 0;
            for (int i = line.Start; i < line.End; i++)
            {
                Glyph glyph = frame.Font.GetGlyph(text[i]);
                pen += frame.Font.GetKerning(last, text[i]) * Size;
                if (glyph.Texture is not null) _letters.Add(new Placed(glyph, new Vector2(pen, baseline), i));
                pen += glyph.Advance * Size;
                last = text[i];
            }
            baseline -= LineStep(frame);
        }
    }

    private static float Aligned(float width, TextAlignment alignment) =>
        alignment switch { TextAlignment.Left => 0f, TextAlignment.Center => -width * 0.5f, _ => -width };
}
