namespace Zonkle.Game.Board.Cannon;

/// <summary>How a ribbon guide looks.</summary>
public sealed record GuideParams
{
    public float guideWidth = 1f;

    /// <summary>Length of one repeat of the texture along the ribbon.</summary>
    public float guideHeight = 1f;

    /// <summary>How fast the texture scrolls.</summary>
    public float guideSpeed = 1f;

    public Material? guideMaterial;
    public Material? slideGuideMaterial;
}
