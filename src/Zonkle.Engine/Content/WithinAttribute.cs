namespace Zonkle.Engine.Content;

/// <summary>The range that a number in a content file must keep to. On an enum: content may bring kinds of its own, as numbers in this range.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Enum)]
public sealed class WithinAttribute(double min, double max) : Attribute
{
    public double Min { get; } = min;

    public double Max { get; } = max;
}
