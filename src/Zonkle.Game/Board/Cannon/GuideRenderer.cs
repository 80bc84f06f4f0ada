namespace Zonkle.Game.Board.Cannon;

/// <summary>Draws the cannon's aiming guide.</summary>
public sealed class GuideRenderer : Component
{
    /// <summary>How far the dashes creep each frame, in world units.</summary>
    public float motionSpeed = 0.01f;

    public void DrawGuideForPath(List<DromVector2> simulationPath, float offset, List<DromVector2> collisionPoints, bool pathContainsSlide) { }

    public void DrawShotgunGuide(bool useSecondaryMesh) { }
}
