namespace Zonkle.Game.Board.Cannon;

/// <summary>What the cannon wears: the Master's frame and cover, the power's counter, the free-ball text.</summary>
public sealed partial class Shooter
{
    public void ShowFreeBallText(int freeBallScoreThresholdPassed) { }

    /// <summary>Called when the cannon starts and when it is destroyed, for the events that the dressing follows.</summary>
    private void StartDressing() { }

    private void EndDressing() { }

    /// <summary>The character takes part in what happens on the board.</summary>
    public void PlayReactionAnimation(CharacterAnimation.State state) { }
}
