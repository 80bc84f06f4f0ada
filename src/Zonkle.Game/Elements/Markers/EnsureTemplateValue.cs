namespace Zonkle.Game.Elements.Markers;

/// <summary>Notes on a component's field which value its template is expected to have.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnsureTemplateValue(object defaultValue) : Attribute
{
    public object defaultValue { get; } = defaultValue;
}
