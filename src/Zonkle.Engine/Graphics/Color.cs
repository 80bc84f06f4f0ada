/*
 * Stores colours as four bytes and converts them from unit floats and hex text. Float input is
 * clamped and rounded to the nearest byte, while the product of two colours uses integer division
 * and so rounds down. ToString writes eight hex digits, which TryParse reads back to the same
 * colour.
 */
using System.Globalization;

namespace Zonkle.Engine.Graphics;

/// <summary>A colour of four bytes with straight alpha.</summary>
public readonly record struct Color(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color White = new(255, 255, 255);
    public static readonly Color Black = new(0, 0, 0);
    /// <summary>
    /// White without alpha, so that a Lerp between this and White changes the alpha alone.
    /// </summary>
    public static readonly Color Clear = new(255, 255, 255, 0);

    /// <summary>A colour from parts of 0 to 1.</summary>
    public static Color FromUnit(float r, float g, float b, float a = 1f) => new(Byte(r), Byte(g), Byte(b), Byte(a));

    public Color WithAlpha(float alpha) => this with { A = Byte(alpha) };

    /// <summary>The colour with its alpha multiplied.</summary>
    public Color Faded(float alpha) => alpha >= 1f ? this : this with { A = (byte)MathF.Round(A * MathF.Max(alpha, 0f)) };

    /// <summary>The two colours multiplied, as light through glass.</summary>
    public static Color operator *(Color a, Color b) =>
        new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255), (byte)(a.A * b.A / 255));

    public static Color Lerp(Color from, Color to, float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        return new Color(Mix(from.R, to.R), Mix(from.G, to.G), Mix(from.B, to.B), Mix(from.A, to.A));

        // Bytes widen to int before the subtraction, so falling channels work: 200 to 100 at 0.25
        // gives 175.
        byte Mix(byte a, byte b) => (byte)MathF.Round(a + (b - a) * t);
    }

    /// <summary>Reads "#RRGGBB" and "#RRGGBBAA".</summary>
    public static bool TryParse(string text, out Color color)
    {
        color = White;
        if (text.Length is not (7 or 9) || text[0] != '#' ||
            !uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint number)) return false;
        // Six digits carry no alpha, so they move up and FF fills the gap: 102030 becomes
        // 102030FF.
        if (text.Length == 7) number = (number << 8) | 0xFF;
        color = new Color((byte)(number >> 24), (byte)(number >> 16), (byte)(number >> 8), (byte)number);
        return true;
    }

    public override string ToString() => $"#{R:X2}{G:X2}{B:X2}{A:X2}";

    private static byte Byte(float part) => (byte)MathF.Round(Math.Clamp(part, 0f, 1f) * 255f);
}
