/*
 * Builds the favorite record. Only type1 is required; its id and name, and a second type with the
 * same details, are optional and left out when empty.
 */
namespace Tracking;

/// <summary>What a player likes most of its kind.</summary>
public sealed class YeloFavoriteEvent : YeloEvent
{
    public YeloFavoriteEvent(string? type1) : base("favorite")
    {
        addRequiredParameterAsString("type1", type1);
    }

    public void setType1Id(string? value) => addParameterAsString("type1_id", value);

    public void setType1Name(string? value) => addParameterAsString("type1_name", value);

    public void setType2(string? value) => addParameterAsString("type2", value);

    public void setType2Id(string? value) => addParameterAsString("type2_id", value);

    public void setType2Name(string? value) => addParameterAsString("type2_name", value);
}
