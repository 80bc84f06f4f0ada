/*
 * Translates a level file's short words for a peg into JSON entries named after Peg's public
 * fields. Apply writes the short words first, then copies entries that already bear a field's own
 * name, and ends with the refusal of other words. The private enums hold the file's vocabulary and
 * stand for Peg's enums by number.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Board.Levels;

/// <summary>The short words of a level file for the fields of a <see cref="Peg"/>. Its other fields go by their own names.</summary>
internal static class PegWords
{
    /// <summary>
    /// Cast to Peg.Type by number, so the order here must follow that enum's values.
    /// </summary>
    private enum Color { Blue, Orange, Green, Purple, Bonus }

    private enum Permission { Maybe, Never, Always }

    private static readonly HashSet<string> FieldNames =
        [.. typeof(Peg).GetFields(BindingFlags.Public | BindingFlags.Instance).Select(field => field.Name)];

    public static void Apply(LevelFields words, JsonObject source, JsonObject peg)
    {
        if (words.Has("color")) peg["initialType"] = ((Peg.Type)words.Choice("color", Color.Blue)).ToString();
        if (words.Has("group")) peg["pegGroup"] = words.Choice("group", Peg.PegGroup.None).ToString();
        if (words.Has("armor"))
        {
            var armor = words.Choice("armor", Peg.ArmorType.None);
            peg["startArmored"] = armor != Peg.ArmorType.None;
            peg["armorType"] = armor.ToString();
        }
        if (words.Has("solid"))
        {
            peg["isIndestructible"] = true;
            peg["brickStyle"] = words.Choice("solid", Peg.BrickStyle.Normal).ToString();
        }
        foreach (string color in (ReadOnlySpan<string>)["orange", "green", "purple"])
            if (words.Has(color)) peg[color + "Status"] = ((Peg.AllowedState)words.Choice(color, Permission.Maybe)).ToString();
        // Runs after the short words, so a field's own name wins where both are given. The clone
        // is needed because a JsonNode can have only one parent.
        foreach ((string name, JsonNode? value) in source)
            if (FieldNames.Contains(name)) peg[name] = words.Take(name)?.DeepClone();
        words.RefuseOthers();
    }
}
