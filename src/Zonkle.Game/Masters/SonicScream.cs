namespace Zonkle.Game.Masters;

/// <summary>A scream along the guide, from the cannon to the first contact and on to the bucket.</summary>
public sealed class SonicScream : MasterPower
{
    /// <summary>How the line looks after the shot.</summary>
    public GuideParams ballShotGuideParams = new();

    /// <summary>Height of the microphone while the bucket stands below the floor.</summary>
    public float hiddenBucketMicrophoneYPosition;

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay)
    {
        if (!isOverlay) guide.DrawNormalGuide(path.Points, path.Offset);
        guide.DrawSonicWaveGuide(path, isOverlay);
    }
}
