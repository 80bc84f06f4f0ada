using System.Text.Json.Nodes;

namespace Zonkle.Game.Board.Levels;

/// <summary>Where one peg of a row lies, in the row's own measures, and the numbers by which a brick bends there.</summary>
internal sealed record PegSpot(Vector2 Place, float Degrees = 0f)
{
    public JsonObject Bend { get; init; } = [];
}
