namespace Zonkle.Game.Masters;

/// <summary>Fires a spread of small balls.</summary>
public sealed class Shotgun : MasterPower, ICannonLoad
{
    public Color guideStartColor = Color.White;
    public Color guideEndColor = Color.White;
    public float guideLength = 10f;
    public float guideZCoordinate = 0.1f;

    /// <summary>Corners of the fan in its texture.</summary>
    public Vector2 guideUvTopLeft = new(0f, 1f);
    public Vector2 guideUvTopRight = new(1f, 1f);
    public Vector2 guideUvBottomLeft = new(0f, 0f);
    public Vector2 guideUvBottomRight = new(1f, 0f);

    public IReadOnlyList<Ball> balls { get; } = [];

    public void Launch(Vector3 direction) { }

    public void DrawGuide(GuideRenderer guide) => guide.DrawShotgunGuide(false);

    public void Unload() { }

    /// <summary>The paths of the two outer balls.</summary>
    public void GetGuideSimulationPaths(out List<DromVector2>? leftPath, out List<DromVector2>? rightPath) => leftPath = rightPath = null;
}
