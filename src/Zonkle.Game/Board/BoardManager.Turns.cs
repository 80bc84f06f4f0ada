namespace Zonkle.Game.Board;

/// <summary>From one shot to the next.</summary>
public sealed partial class BoardManager
{
    public void BallShot(bool fromPrimaryShooter) => SetState(State.ShotInProgress);

    /// <summary>A ball fell off the board or was taken out of play.</summary>
    public void BallFinished(Ball ball) => FinishShot(ball, false);

    public void BallInBucket(Ball ball)
    {
        OnBucketFreeBall?.Invoke();
        FinishShot(ball, true);
    }

    public void DoCrumbleBoard(bool setupNextShot) => Managers.pegManager.CrumbleBoard();

    /// <summary>Elements that did something useful call this: no coin is flipped after this shot.</summary>
    public void PreventCoinFlip() { }

    public void SetupNextShot()
    {
        OnShotSetup?.Invoke();
        SetState(State.ReadyToShoot);
    }

    public void GrantFreeBall(bool showText, Node? textParent, string source, int points) => AlterBallCount(1);

    public void SuppressFreeBallText() { }

    private void FinishShot(Ball ball, bool inBucket)
    {
        Host.Destroy(ball.Node);
        RemoveBall(ball);
        OnShotFinished?.Invoke(ball, inBucket, false);
    }
}
