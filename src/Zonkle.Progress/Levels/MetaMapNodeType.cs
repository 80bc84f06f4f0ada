namespace Zonkle.Progress.Levels;

/// <summary>What a level asks for; its node shows it.</summary>
public enum MetaMapNodeType
{
    GemDrop = 0,
    EggHatcher = 1,
    OrangePeg = 2,
    StyleShot = 3,
    BossBattle = 4,
    CuratedRandomness = 5,
    ClearAllPegs = 6,
}
