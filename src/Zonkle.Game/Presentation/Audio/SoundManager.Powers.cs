/*
 * Plays the sounds of the Masters' powers and of the boosts. Short effects are a single event,
 * while a loop needs a Play event and later its Stop event. Many loops also start a routine under
 * a Tracker key, which keeps a value such as the cannon's rotation or a ball's position up to date
 * until Stop is called with the same key. The guides of the Masters and the super guide boost all
 * share the Cannon key.
 */
using Zonkle.Engine.Logging;
using Zonkle.Game.Boosts;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>What the Masters and the boosts can do.</summary>
public sealed partial class SoundManager
{
    /// <summary>
    /// Set while a Master's super guide runs. The boost of the same kind plays the same loop but
    /// leaves this flag alone, and ends in HandleOnBoostDeactivated.
    /// </summary>
    private bool _superGuideIsActive;

    // Masters

    public void SideCannonsAnimateIn() => Post("Play_Side_Cannons_Animate_In");

    public void SideCannonsAnimateOut() => Post("Play_Side_Cannons_Animate_Out");

    public void TavelaBreathGuide(bool isActive)
    {
        Post(isActive ? "Play_Bat_Inhale_Loop" : "Stop_Bat_Inhale_Loop");
        FollowCannon(isActive);
    }

    public void GumbrelSlimeBallHit(Node peg, Node toucher, bool isArmored) => PostAt("Play_Gumbrel_Slime_Ball_Hit_Peg", peg);

    public void GumbrelSlimeDrip(Node peg) => PostAt("Play_Gumbrel_Slime_Drip", peg);

    public void GumbrelGoopGuide(bool isActive)
    {
        Post(isActive ? "Play_Gumbrel_Pre_Shot_Loop" : "Stop_Gumbrel_Pre_Shot_Loop");
        FollowCannon(isActive);
    }

    /// <summary>
    /// Pairs the tracker with a guide's loop: callers pass the same flag to both, so that the
    /// routine doesn't outlast the sound.
    /// </summary>
    private void FollowCannon(bool isActive)
    {
        if (isActive) Start(Tracker.Cannon, UpdateCannonRotationRTPC());
        else Stop(Tracker.Cannon);
    }

    public void SuperGuideActive(bool isActive)
    {
        if (!isActive)
        {
            StopSuperGuide();
            return;
        }
        Post("Play_Orvik_Super_Guide_Loop");
        Start(Tracker.Cannon, UpdateCannonRotationRTPC());
        _superGuideIsActive = true;
    }

    public void StopSuperGuide()
    {
        // Makes the call harmless when no Master's guide runs. Without this check it would also
        // stop the Cannon tracker while another guide, such as the bat's breath, still needs it.
        if (!_superGuideIsActive) return;
        Post("Stop_Orvik_Super_Guide_Loop");
        // The slide guide's loop is switched separately by OrvikSlideGuide, so it may still be
        // playing when the super guide ends.
        Post("Stop_Orvik_Slide_Guide_Loop");
        Stop(Tracker.Cannon);
        _superGuideIsActive = false;
    }

    public void OrvikSlideGuide(bool isActive) => Post(isActive ? "Play_Orvik_Slide_Guide_Loop" : "Stop_Orvik_Slide_Guide_Loop");

    public void FizzetSodaCanHitPeg(Node peg) => PostAt("Play_Fizzet_SodaCan_HitPeg", peg);

    public void FizzetSodaCanExplode(Node ball) => PostAt("Play_Fizzet_SodaCan_Expload", ball);

    public void FizzetSodaSprayStart(Node sodaSpray)
    {
        Host.Sound.Post("Play_Fizzet_Soda_Spew_Loop", sodaSpray);
        // Both routines start without a Tracker key, so Stop has nothing to end them by.
        StartTask(FizzetUpdateSodaSprayPan(sodaSpray));
        StartTask(FizzetUpdateSodaSprayHeight(sodaSpray));
    }

    public void RuckelActivateMineCart()
    {
        // The tracker starts whether or not there is a bucket; only the event depends on one.
        Start(Tracker.MineCart, RuckelUpdateMineCartVelocity());
        PostOnBucket("Play_Ruckel_Activate_MineCart");
    }

    public void RuckelDeactivateMineCart()
    {
        Stop(Tracker.MineCart);
        PostOnBucket("Play_Ruckel_Deactivate_MineCart");
    }

    public void RuckelRocketCountdown() => PostOnBucket("Play_Ruckel_Rocket_Countdown");

    public void RuckelRocketFire() => PostOnBucket("Play_Ruckel_Rocket_Fire");

    public void OrielSunBurst(float x) => PostAt("Play_Oriel_SunBurst", x);

    public void OrielPetalFall(float x) => PostAt("Play_PetalFall", x);

    private void PostOnBucket(string name)
    {
        // A missing bucket costs only the sound: the warning names it and the caller goes on.
        if (_bucket.Alive() is { } cart) Host.Sound.Post(name, cart);
        else Log.Warning($"'{name}' is not heard: the level has no bucket.", this);
    }

    // Boosts

    public void RainbowBallCreated(Node ball)
    {
        Host.Sound.Post("Play_Boost_RainbowBall_Loop", ball);
        Start(Tracker.RainbowBall, UpdateRainbowBallPosition(ball));
    }

    public void RainbowBallHitPeg(Node ball) => PostAt("Play_Boost_RainbowBall_Hit_Peg", ball);

    public void FireballCreated(Node ball)
    {
        Host.Sound.Post("Play_Boost_Fireball_Loop", ball);
        // The loop and this tracker end when the RingOfFire boost is deactivated.
        Start(Tracker.Fireball, UpdateFireballPosition(ball));
    }

    public void FireballHitPeg(Node ball) => PostAt("Play_Boost_Fireball_Hit_Peg", ball);

    public void GreenPegCreated(Node peg) => PostAt("Play_Boost_Extra_Green_Peg_Added", peg.Position.X);

    public void EggNetDestroyed() => Post("Play_Boost_Egg_Net_Destroyed");

    public void ActivateLightningBoltBoost() => Post("Play_Boost_lightning_bolt_activate");

    public void TriggerLightningBolt(Node bolt, float x)
    {
        // The pan is set on the bolt's own node, and before the event, so that the sound begins at
        // the right place.
        Host.Sound.SetParameter(PanParameter, x, bolt);
        Host.Sound.Post("Play_Boost_lightning_bolt", bolt);
    }

    /// <summary>
    /// RingOfFire and RainbowBall have no case here, because their loops begin only when the ball
    /// is created.
    /// </summary>
    private void HandleOnBoostActivated(Boost.BoostType boost)
    {
        switch (boost)
        {
            case Boost.BoostType.TimeBombExtender: Post("Play_Boost_Time_Bomb_Extender"); break;
            case Boost.BoostType.ExtraBalls: Post("Play_Boost_Extra_Ball"); break;
            case Boost.BoostType.ExtraBallsPointOfLoss: Post("Play_Boost_Extra_Ball_POL"); break;
            case Boost.BoostType.ExtraLivesDeferred: Post("Play_Boost_Extra_Lives_Deferred"); break;
            case Boost.BoostType.CrewGateDeferred: Post("Play_Boost_Crew_Gate_Deferred"); break;
            case Boost.BoostType.SuperGuide:
                Post("Play_Orvik_Super_Guide_Loop");
                Start(Tracker.Cannon, UpdateCannonRotationRTPC());
                // A second routine watches for the shot beside the one that follows the cannon;
                // deactivating the boost has to stop both.
                Start(Tracker.SuperGuideShot, CheckSuperGuideBoostShotFired());
                break;
        }
    }

    /// <summary>
    /// Handles the boosts that leave a loop and a tracker running. A new boost with a loop needs a
    /// case here, or both would go on after it ends.
    /// </summary>
    private void HandleOnBoostDeactivated(Boost.BoostType boost)
    {
        switch (boost)
        {
            case Boost.BoostType.SuperGuide:
                Post("Stop_Orvik_Super_Guide_Loop");
                Stop(Tracker.Cannon);
                Stop(Tracker.SuperGuideShot);
                break;
            case Boost.BoostType.RingOfFire:
                Post("Stop_Boost_Fireball_Loop");
                Stop(Tracker.Fireball);
                break;
            case Boost.BoostType.RainbowBall:
                Post("Stop_Boost_RainbowBall_Loop");
                Stop(Tracker.RainbowBall);
                break;
        }
    }
}
