using Zonkle.Engine.Content;

namespace Zonkle.Live.Events;

/// <summary>How events of one kind look on the map.</summary>
public sealed record EventIconTemplateMapping
{
    public string iconName { get; init; } = "";

    public Template? eventIconTemplate { get; init; }

    /// <summary>Tells of a new event.</summary>
    public Template? eventTutorialTemplate { get; init; }
}
