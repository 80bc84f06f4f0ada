/*
 * Reads a number in the invariant culture, or a flag, and replaces, shifts or scales the caller's
 * setting with it. A lower bound applies to the result, not to the number in the text. Shifting
 * and scaling start from what the setting holds at the call, so applying the same variables twice
 * compounds unless the caller restores its base value first.
 */
using System.Globalization;

namespace Zonkle.Progress;

/// <summary>
/// Conversions with which components turn test variables into settings. Each returns whether the text was a value; if
/// not, the setting stays as it is.
/// </summary>
public sealed partial class ABTestManager
{
    public static bool TryConvertValueAbsolute(string value, ref int destValue, int minValue = int.MinValue)
    {
        if (!TryParse(value, out int number)) return false;
        destValue = Math.Max(minValue, number);
        return true;
    }

    public static bool TryConvertValueAbsolute(string value, ref bool destValue)
    {
        // Letter case doesn't matter, but "1" and "0" are no flags.
        if (!bool.TryParse(value, out bool flag)) return false;
        destValue = flag;
        return true;
    }

    public static bool TryConvertValueAbsolute(string value, ref float destValue, float minValue)
    {
        if (!TryParse(value, out float number)) return false;
        destValue = MathF.Max(minValue, number);
        return true;
    }

    public static bool TryConvertValueAdditive(string value, ref int destValue, int minValue)
    {
        if (!TryParse(value, out int number)) return false;
        // A setting of 5 with "-8" and a minimum of 0 becomes 0, not -3.
        destValue = Math.Max(minValue, destValue + number);
        return true;
    }

    public static bool TryConvertValueAdditive(string value, ref float destValue, float minValue)
    {
        if (!TryParse(value, out float number)) return false;
        destValue = MathF.Max(minValue, destValue + number);
        return true;
    }

    /// <summary>Scales a whole number and rounds it up to a multiple of <paramref name="roundUpValue"/>.</summary>
    public static bool TryConvertValueMultiplier(string value, ref int destValue, int minValue, int roundUpValue = 1)
    {
        if (!TryParse(value, out float factor)) return false;
        // 25 with "1.5" and a step of 10 makes 37.5 / 10, rounded up to 4 steps, hence 40.
        float steps = MathF.Ceiling(factor * destValue / roundUpValue);
        // The minimum comes after the rounding, so 45 would win over that 40 though it is no
        // multiple of 10.
        destValue = Math.Max(minValue, (int)(roundUpValue * (double)steps + 0.01f));
        return true;
    }

    public static bool TryConvertValueMultiplier(string value, ref float destValue, float minValue)
    {
        if (!TryParse(value, out float factor)) return false;
        destValue = MathF.Max(minValue, destValue * factor);
        return true;
    }

    /// <summary>
    /// "1.5" fails here; the type of the out argument picks the overload.
    /// </summary>
    private static bool TryParse(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    private static bool TryParse(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
