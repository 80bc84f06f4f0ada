using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Results;

/// <summary>One side in the result of a duel.</summary>
public sealed record BossBattleFrameData
{
    /// <summary>None for the winner, who is there himself.</summary>
    public SpriteWidget? portrait;
    public Label masterName = null!;
    public Label masterScore = null!;
}
