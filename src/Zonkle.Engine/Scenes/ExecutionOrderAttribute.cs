namespace Zonkle.Engine.Scenes;

/// <summary>
/// Where a component stands among the others of its scene: lower numbers are created, started and stepped first.
/// Equal numbers follow the order of the file.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExecutionOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
