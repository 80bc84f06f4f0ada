/*
 * Turns what happens on the board into sound events. Most methods post a single event, through
 * PostAt where the place matters and through Post where it doesn't. Hits on pegs take a longer
 * path: both responders go through PlayPegHit, which sets the note and the counter before it
 * posts, and then add sounds for colour, armour or the Master's power. The counters keep their
 * values between calls, so the same hit can sound different later on.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Ball, cannon, bucket, pegs and what else lies on the board.</summary>
public sealed partial class SoundManager
{
    private int _pegCounter;
    private int _bumperCounter;
    private int _doubleGreenCounter;
    /// <summary>
    /// The count that was announced last. As it begins at 0, a first count of 0 stays silent.
    /// </summary>
    private int _timeBombShotsLeft;

    // Ball, cannon and bucket

    public void PlayCannonShot()
    {
        // The power's own sound is added to the cannon's and doesn't replace it.
        Post("Play_cannonshot");
        // Asks the power itself: the event that it has begun comes at the next update, too late if the player fires at once.
        if (Managers.masterPowersManager.currentMasterPower is { shotSound: { Length: > 0 } sound } power && power.IsActive()) Post(sound);
    }

    public void BallInBucket(Ball ball) => PostAt("Play_Ball_In_Bucket", ball.Node);

    public void PlayExtraBall() => Post("Play_FreeBall");

    public void BallIntoAbyss(float x) => PostAt("Play_Ball_Destroyed", x);

    public void OnBucketHit(PhysShape shape) => PostAt("Play_Bucket_Hit", shape.GetXPos());

    public void BallEnterWarp(Node ball) => PostAt("Play_Ball_Enter_Warp", ball);

    public void BallExitWarp(Node ball) => PostAt("Play_Ball_Exit_Warp", ball);

    // Pegs

    public void RespondToPegHitByBall(Peg? peg, PhysShape? physShape, bool wasArmored)
    {
        // A hit on armour belongs to RespondToArmoredPegHitByBall. Both call PlayPegHit, so
        // answering one hit in both would climb two notes and count two pegs.
        if (peg is null || physShape is null || wasArmored) return;
        Node node = peg.Node;
        PlayPegHit(node);
        // Colour only adds to the plain hit that was just posted; a type without a case here keeps
        // the plain hit alone.
        switch (peg.type)
        {
            case Peg.Type.Purple: Host.Sound.Post("Play_Peg_Hit_Purple", node); break;
            case Peg.Type.Green:
                Host.Sound.Post("Play_Peg_Hit_Green", node);
                // The counter is compared before it goes up: from 0, the first green peg compares
                // 0 and gets no extra sound, the second compares 1 and does.
                if (_doubleGreenCounter++ > 0) Host.Sound.Post("Play_Peg_Hit_Double_Green", node);
                // The green sound needs only a current power that names one. The peg sound further
                // down also needs the power to be active.
                if (Managers.masterPowersManager.currentMasterPower is { greenPegSound: { Length: > 0 } greenSound }) Host.Sound.Post(greenSound, node);
                break;
            case Peg.Type.Red:
                Host.Sound.Post("Play_Peg_Hit_Red", node);
                UpdateLevelObjectives(ObjectiveType.RedPeg);
                break;
        }
        if (_masterPowerActive && Managers.masterPowersManager.currentMasterPower is { pegSound: { Length: > 0 } sound }) Host.Sound.Post(sound, node);
    }

    /// <summary>A hit on a peg whose armour is still on, after it lost a layer.</summary>
    public void RespondToArmoredPegHitByBall(Peg? peg, PhysShape? physShape)
    {
        if (peg is null || physShape is null) return;
        PlayPegHit(peg.Node);
        // The note is heard for any armour, while the breaking sound depends on its type; types
        // other than these two add nothing.
        if (peg.armorType == Peg.ArmorType.FullArmor) Host.Sound.Post("Play_Break_Peg_Armor", peg.Node);
        else if (peg.armorType == Peg.ArmorType.Goop) Host.Sound.Post("Play_Break_Peg_Goo", peg.Node);
    }

    public void SpiderWebbedPegHit(Node peg) => PostAt("Play_Break_Peg_SpiderWeb", peg);

    public void PegClear(Peg peg) => PostAt("Play_Peg_Clear", peg.Node);

    /// <summary>Each peg of a shot sounds a note higher than the one before.</summary>
    private void PlayPegHit(Node peg)
    {
        // Asking for the note also moves the scale on, so ask just once per hit. In the key
        // "D-Major-50-93" with the steps 2 2 1 2 2 2 1, the first four hits of a shot give 50, 52,
        // 54 and 55. Without a music manager the note is 0.
        Host.Sound.SetParameter("PegMidiNote", _musicManager?.GetPegHitMidiNote() ?? 0);
        // Counted up before it is sent, so from 0 the first hit sends 1. Both parameters must be
        // set before the event, or the hit would start with the values of the previous one.
        Host.Sound.SetParameter("PegHitCounter", ++_pegCounter);
        PostAt("Play_Peg_Hit", peg);
    }

    // Elements

    public void OnBumperHit(Node bumper)
    {
        Host.Sound.SetParameter("BumperHitCounter", ++_bumperCounter);
        PostAt("Play_Bumper_Hit", bumper.Position.X);
    }

    public void OnKeyHit(Node key) => PostAt("Play_Key_Destroyed", key.Position.X);

    public void HiderToggle(bool isOpen, Node hider) => PostAt(isOpen ? "Play_Hider_Open" : "Play_Hider_Close", hider);

    public void EggCrack(bool hasCracked) => Post(hasCracked ? "Play_Egg_Second_Crack" : "Play_Egg_First_Crack");

    public void EggDroppedInBucket(Node egg) => PostAt("Play_Egg_Dropped_In_Bucket", egg);

    public void GemInBucket(Node gem) => PostAt("Play_Gem_In_Bucket", gem);

    public void ExplodingBarrelCrack(Node barrel) => PostAt("Play_Barrel_Crack", barrel);

    public void ExplodingBarrelExplode(Node barrel) => PostAt("Play_Barrel_Explode", barrel);

    public void FirePitBurnBall(Node pit)
    {
        // Outside a shot a burnt ball is silent.
        if (IsShotRunning) PostAt("Play_Fire_Pit_Burn_Ball", pit);
    }

    public void FirePitDestroyed(Node pit) => PostAt("Play_Fire_Pit_Destroyed", pit);

    public void BaddieMoving(Node baddie)
    {
        Start(Tracker.Baddie, UpdateBaddiePan(baddie));
        Host.Sound.Post("Play_Baddie_Move", baddie);
    }

    public void FrogMoving(Node frog)
    {
        // Frogs use the tracker and the pan routine of the baddies, so a change to either affects
        // both.
        Start(Tracker.Baddie, UpdateBaddiePan(frog));
        Host.Sound.Post("Play_Frog_Jump", frog);
    }

    public void FrogExplode(Node frog) => PostAt("Play_Frog_Explode", frog);

    public void SpiderReady(Node spider) => PostAt("Play_Spider_Back_To_Normal", spider);

    public void SpiderWebShoot(Node spider) => PostAt("Play_SpiderSpitsWeb", spider);

    public void SpiderWebShotComplete(Node peg) => PostAt("Play_SpiderSpitsWebFinished", peg);

    /// <summary>A shot ended with puffers on the board: each new count is heard once.</summary>
    public void TimeBombCountDown(int count)
    {
        // For the counts 3, 3, 2 the countdown plays at the first 3 and at the 2.
        if (count == _timeBombShotsLeft) return;
        _timeBombShotsLeft = count;
        Host.Sound.SetParameter("TimeBombCounter", count);
        Post("Play_Time_Bomb_Countdown");
    }

    public void TimeBombExplode(Node bomb) => PostAt("Play_Time_Bomb_Explode", bomb);

    /// <summary>Of all that turns in steps only the auto-cannon is heard.</summary>
    public void MoverSnapRotate(Node mover)
    {
        // The node's name decides, in exactly this spelling: an auto-cannon under another name
        // turns silently.
        if (mover.Name == "AutoCannon") PostAt("Play_AutoCannon_Turn", mover);
    }

    public void AutoCannonCollision(Node cannon) => PostAt("Play_AutoCannon_Fire", cannon);

    /// <summary>
    /// ShotComplete counts as well, so a sound that comes just after the end of the shot was
    /// reported isn't lost.
    /// </summary>
    private bool IsShotRunning => CurrentAudioState is AudioStates.ShotInProgress or AudioStates.ShotComplete;
}
