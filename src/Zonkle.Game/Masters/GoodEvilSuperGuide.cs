using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Masters;

/// <summary>A long guide of its own look, and a burning ball that scorches what it passes.</summary>
public sealed class GoodEvilSuperGuide : SuperGuide
{
    /// <summary>The front layer of the guide, and the depth at which it is drawn.</summary>
    public Material? frontGuideMaterial;
    public float guideZCoordinate = 0.6f;

    /// <summary>World units around the ball.</summary>
    [Within(0, 20)]
    public float fireRadius = 1.75f;

    /// <summary>Seconds from reaching a peg to hitting it.</summary>
    public float activationDelay = 0.1f;

    public Template? radiusFX;

    /// <summary>Plays on each burnt peg.</summary>
    public Template? pegEffectPoolType;

    private BallFire? _fire;

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay) => guide.DrawGoodGrimbulSuperGuide(this, path);

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (!_activeDuringThisShot) return;
        _fire ??= new BallFire { flame = pegEffectPoolType, OnPegBurnt = AddToSlide };
        _fire.Follow();
        foreach (Ball ball in _fire.balls) ball.EnableRingOfFire(true, radiusFX);
    }

    public override void OnUpdate() => _fire?.Update(fireRadius, activationDelay);

    public override void OnShotEnd()
    {
        base.OnShotEnd();
        if (!WillBeActiveDuringNextShot()) _fire?.End();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        _fire?.End();
    }

    private static void AddToSlide(Ball ball, Peg peg)
    {
        ball.SetLastPegTouched(peg);
        ball.AddPegToSlide(peg);
    }
}
