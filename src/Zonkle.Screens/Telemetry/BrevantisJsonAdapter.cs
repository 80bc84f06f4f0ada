/*
 * Passes both calls on to JsonText and turns its FormatException into null, so callers of
 * jsonDecode test for null instead of catching.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Screens.Telemetry;

/// <summary>Gives <see cref="Brevantis"/> the game's own JSON.</summary>
public sealed class BrevantisJsonAdapter : Brevantis.IJson
{
    public override string jsonEncode(object? value) => JsonText.Write(value);

    public override object? jsonDecode(string text)
    {
        try
        {
            return JsonText.Parse(text);
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
