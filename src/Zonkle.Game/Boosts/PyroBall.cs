using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Boosts;

/// <summary>Every ball of a level burns. It begins by itself, and can't be taken back.</summary>
public sealed class PyroBall : RingOfFire
{
    public enum PyroBallSize { SMALL, MEDIUM, LARGE }

    /// <summary>How far the fire reaches and how it looks, by its size.</summary>
    public PyroBallSize ballSize = PyroBallSize.LARGE;
    [Within(0, 20)] public float smallFireRadius = 0.5f;
    [Within(0, 20)] public float mediumFireRadius = 1f;
    [Within(0, 20)] public float largeFireRadius = 1.5f;
    public Template smallBallFXTemplate = null!;
    public Template mediumBallFXTemplate = null!;
    public Template largeBallFXTemplate = null!;

    /// <summary>What balls look like, and what burns on each one in the cannon's tube.</summary>
    public string ballSpriteName = "";
    public Template? ballTubeFXTemplate;

    /// <summary>The tube and the badge with the power's turns.</summary>
    public string ballTubeSpriteName = "";
    public string ballCounterSpriteName = "";

    /// <summary>The picture of an ordinary ball. A ball that a power has given another one keeps it.</summary>
    public string plainBallSpriteName = "ball";

    public override BoostType boostType => BoostType.PyroBall;

    public override bool CanActivate() => true;

    public override bool CanDeactivate() => false;

    public override void Activate()
    {
        (fireRadius, ballFXTemplate) = ballSize switch
        {
            PyroBallSize.SMALL => (smallFireRadius, smallBallFXTemplate),
            PyroBallSize.MEDIUM => (mediumFireRadius, mediumBallFXTemplate),
            _ => (largeFireRadius, largeBallFXTemplate),
        };
        // The first ball waits in the cannon when play begins; each later one is loaded when its shot is set up.
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.boardManager.OnShotSetup += LightBalls;
        OnBoardStateChanged(Managers.boardManager.state);
        Managers.objectRegistry.primaryShooter.DressBalls(ballSpriteName, ballTubeFXTemplate, ballTubeSpriteName, ballCounterSpriteName);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.ReadyToShoot) LightBalls();
    }

    private void LightBalls()
    {
        if (Managers.bossBattleManager is { isBossBattleActive: true, isBossControllingShooter: true }) return;
        _fire.Follow();
        foreach (Ball ball in _fire.balls)
        {
            ball.EnableRingOfFire(true, ballFXTemplate);
            ball.hasStreak = false;
            if (ball.Node.GetBelow<SpriteRenderer>(includeInactive: true) is { } look && look.Sprite == plainBallSpriteName) ball.SetBallSprite(ballSpriteName);
        }
    }
}
