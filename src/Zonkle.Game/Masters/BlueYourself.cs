using Zonkle.Engine.Animation;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>Every blue peg that the ball touches explodes. What an explosion touches sets off no other one.</summary>
public sealed class BlueYourself : MasterPower
{
    /// <summary>The radius that the explosion's template shows at its own scale.</summary>
    private const float ExplosionScaleFactor = 5.5f;

    // Settings

    /// <summary>World units; the second one holds with the boost for Masters.</summary>
    [Within(0, 20)] public float blastRadius = 1.75f;
    [Within(0, 20)] public float superBlastRadius = 2f;

    /// <summary>Seconds between the touch and the hits around it.</summary>
    [Within(0, 5)] public float activationDelay = 0.1f;

    public Template explosionTemplate = null!;

    /// <summary>The explosion is gone when this clip of it is over.</summary>
    public string animationClipName = "explosion";

    public string customBallSpriteName = "ball_zuffet";

    /// <summary>An effect that follows the explosion: after how many seconds, and for how long.</summary>
    public Template effectTemplate = null!;
    [Within(0, 5)] public float effectDelay;
    [Within(0, 10)] public float effectLength = 1f;

    // State

    private float _actualBlastRadius;

    /// <summary>An explosion hits its pegs right now.</summary>
    public bool explodingNearbyPegs { get; private set; }

    public override bool lightsArmouredPegs => true;

    // Life cycle

    public override void OnStart()
    {
        // A power that works for the whole level needs a radius before anything activates it.
        if (_actualBlastRadius == 0f) _actualBlastRadius = blastRadius;
        Managers.pegManager.OnPegTouched += OnPegTouched;
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.pegManager.OnPegTouched -= OnPegTouched;
    }

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider) => _actualBlastRadius = _isSuperPower ? superBlastRadius : blastRadius;

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (IsActive() && Managers.objectRegistry.primaryShooter.nextBall.Alive() is { } ball) ball.Require<Ball>().SetBallSprite(customBallSpriteName);
    }

    // Explosions

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (toucher is null || peg.type != Peg.Type.Default || explodingNearbyPegs) return;
        if (IsActive()) OnBluePegHit(peg);
    }

    public void OnBluePegHit(Peg peg)
    {
        Vector3 place = peg.Node.Position;
        List<ZonklePhysicsComponent> reached = Managers.physLibManager.GetPhysicsComponentsInRadius(_actualBlastRadius, ZonklePhysicsComponent.MotraToDromVec(place));
        Managers.effectManager.ExplodePhysicsObjects(reached, activationDelay);
        Managers.effectManager.ExplodePegs(
            Managers.pegManager.FindPegsInRadius(place, _actualBlastRadius), activationDelay,
            () => explodingNearbyPegs = true, () => explodingNearbyPegs = false);
        foreach (ZonklePhysicsComponent thing in reached)
            thing.TakeHits(ZonklePhysicsComponent.AllHits, byFire: true);
        ShowExplosion(place);
    }

    private void ShowExplosion(Vector3 place)
    {
        Node levelObjects = Managers.objectRegistry.levelObjects;
        Node explosion = explosionTemplate.Instantiate(levelObjects);
        float size = _actualBlastRadius / ExplosionScaleFactor;
        explosion.LocalScale *= new Vector3(size, size, 1f);
        explosion.Position = place with { Z = explosion.Position.Z };
        var animator = explosion.Require<SpriteAnimator>();
        animator.Play(animationClipName);
        this.InvokeAsync(animator.CurrentClip.Frames.Length / animator.CurrentClip.Rate, () => Host.Destroy(explosion));
        this.InvokeAsync(effectDelay, () =>
        {
            Node effect = effectTemplate.Instantiate(levelObjects);
            effect.Position = place with { Z = effect.Position.Z };
            this.InvokeAsync(effectLength, () => Host.Destroy(effect));
        });
    }
}
