namespace Zonkle.Game.Presentation;

/// <summary>Collects lines for debugging; whoever looks for a fault adds the code that draws them.</summary>
public sealed class DebugDraw : Component
{
    public const float updateFrequency = 1f;

    private static readonly PerHost<List<DebugLine>> Lines = new(static _ => []);
    private static readonly PerHost<bool> IsEnabled = new();

    public Material lineMaterial = new();

    public static List<DebugLine> debugLines => Lines.Value;

    public static bool isDebugDrawingEnabled { get => IsEnabled.Value; set => IsEnabled.Value = value; }

    public Vector3 lastTouchPosition { get; set; }

    public readonly record struct DebugLine(Vector3 Start, Vector3 End, Color Color);
}
