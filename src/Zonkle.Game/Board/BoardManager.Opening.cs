namespace Zonkle.Game.Board;

/// <summary>From the loaded scene to the first shot.</summary>
public sealed partial class BoardManager
{
    public override void OnCreate()
    {
        base.OnCreate();
        boardScale = TallAspectScale;
        _initialized = true;
    }

    public override void OnStart()
    {
        FindLevelObjects();
        SetBallCount(ballCount);
        OnBoardStart?.Invoke();
        SetState(State.RevealBoard);
        SetState(State.ReadyToShoot);
    }

    public void BossCoinFlipComplete() => SetState(State.ReadyToShoot);
}
