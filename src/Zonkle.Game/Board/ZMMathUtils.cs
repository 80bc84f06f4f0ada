namespace Zonkle.Game.Board;

public static class ZMMathUtils
{
    /// <summary>
    /// Draws an item by weight with the generator of the rules. One of weight 0 is never drawn unless it is the last.
    /// </summary>
    public static T WeightedSelect<T>(IReadOnlyList<T> list, Func<T, float> weightFunction)
    {
        if (list.Count == 0) throw new ArgumentException("Cannot select element from empty list");
        float total = 0f;
        foreach (T item in list) total += weightFunction(item);
        float drawn = EngineHost.Current.Random.Range(0f, total);
        float sum = 0f;
        for (int i = 0; i < list.Count - 1; i++)
        {
            sum += MathF.Max(weightFunction(list[i]), 0f);
            if (drawn < sum) return list[i];
        }
        return list[^1];
    }

    /// <summary>Turns x and y counter-clockwise by an angle in radians; z becomes 0.</summary>
    public static Vector3 RotateVector3(Vector3 inVector, float theta)
    {
        (float sin, float cos) = MathF.SinCos(theta);
        return new Vector3(inVector.X * cos - inVector.Y * sin, inVector.X * sin + inVector.Y * cos, 0f);
    }
}
