/*
 * Runs small repeating tasks that feed positions, angles and speeds to the sound engine while
 * something moves. Start records a task under its kind in _trackers, and Stop ends all tasks of
 * that kind, so callers need no handle. Each routine sends a value, waits a step and looks again
 * whether its object or the audio state still holds. When that ends by itself, many routines also
 * silence their loop or call the matching handler.
 */
using Zonkle.Game.Boosts;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Keeps the sound engine's parameters up to date for things that move while they sound.</summary>
public sealed partial class SoundManager
{
    private enum Tracker { Cannon, SuperGuideShot, Baddie, FeverBall, Fireball, RainbowBall, MineCart, LastRedPeg }

    private const float SlowStep = 0.1f;
    private const float QuickStep = 0.05f;
    private const int BaddieSteps = 10;

    private readonly List<(Tracker Kind, TaskHandle Task)> _trackers = [];

    private void Start(Tracker kind, IEnumerator<Wait> routine)
    {
        // Finished tasks are dropped here and not in Stop, which only walks the list; otherwise it
        // would grow with every tracker.
        _trackers.RemoveAll(static tracker => tracker.Task.IsDone);
        _trackers.Add((kind, StartTask(routine)));
    }

    /// <summary>Ends every tracker of a kind, wherever it was started.</summary>
    private void Stop(Tracker kind)
    {
        foreach ((Tracker running, TaskHandle task) in _trackers)
            if (running == kind) task.Stop();
    }

    private IEnumerator<Wait> UpdateBucketPosition()
    {
        while (_bucket.Alive() is { } node)
        {
            Host.Sound.SetParameter("BucketPosition", node.Position.X);
            yield return Wait.Seconds(SlowStep);
        }
    }

    private IEnumerator<Wait> UpdateCannonRotationRTPC()
    {
        float last = CannonAngle();
        while (CurrentAudioState == AudioStates.ReadyToShoot)
        {
            float angle = CannonAngle();
            Host.Sound.SetParameter("CannonPosition", angle);
            // Change in degrees over the step's length: from 12 to 15 degrees in 0.1 s gives 30
            // per second. The sign is dropped, so both directions sound alike.
            Host.Sound.SetParameter("CannonSpeed", MathF.Abs(angle - last) / SlowStep);
            last = angle;
            yield return Wait.Seconds(SlowStep);
        }
        Stop(Tracker.Cannon);
    }

    /// <summary>The barrel's angle in degrees, from -180 to below 180.</summary>
    private float CannonAngle()
    {
        if (_shooter.Alive() is not { } cannon) return 0f;
        Quaternion rotation = cannon.GetRotation();
        // Holds for a turn about z alone. Doubling the arctangent can leave the half-open range: z
        // and w both -0.707 give -270, which the next line turns into 90.
        float degrees = float.RadiansToDegrees(2f * MathF.Atan2(rotation.Z, rotation.W));
        return degrees >= 180f ? degrees - 360f : degrees < -180f ? degrees + 360f : degrees;
    }

    private IEnumerator<Wait> CheckSuperGuideBoostShotFired()
    {
        while (CurrentAudioState == AudioStates.ReadyToShoot) yield return Wait.Seconds(SlowStep);
        // Reached once the state is no longer ReadyToShoot, noticed up to one step late. The same
        // handler also listens to the boost manager.
        HandleOnBoostDeactivated(Boost.BoostType.SuperGuide);
    }

    private IEnumerator<Wait> UpdateBaddiePan(Node baddie)
    {
        // Ten steps of 0.05 s follow the baddie for about half a second, or less if it disappears.
        for (int i = 0; i < BaddieSteps && baddie.Alive() is not null; i++)
        {
            UpdateObjectPositionRTPC(baddie);
            yield return Wait.Seconds(QuickStep);
        }
        Stop(Tracker.Baddie);
    }

    /// <summary>
    /// The end action also stops the height tracker, which is why that one has an empty end.
    /// </summary>
    private IEnumerator<Wait> UpdateObjectPan(Node ball) => Follow(ball, UpdateObjectPositionRTPC, () => StopBallFeverTrail(null));

    /// <summary>
    /// Maps y from -9 to 10 onto 0 to 10 and cuts what lies outside: y = 0.5 gives 9.5 / 19 = 0.5,
    /// so 5.
    /// </summary>
    private IEnumerator<Wait> UpdateObjectHeight(Node ball) =>
        Follow(ball, live => Host.Sound.SetParameter("ObjectHeight", 10f * Math.Clamp((live.Position.Y + 9f) / 19f, 0f, 1f), live), static () => { });

    private IEnumerator<Wait> UpdateFireballPosition(Node ball) => Follow(ball, UpdateObjectPositionRTPC, () => HandleOnBoostDeactivated(Boost.BoostType.RingOfFire));

    private IEnumerator<Wait> UpdateRainbowBallPosition(Node ball) => Follow(ball, UpdateObjectPositionRTPC, () => HandleOnBoostDeactivated(Boost.BoostType.RainbowBall));

    private IEnumerator<Wait> FizzetUpdateSodaSprayPan(Node spray) => Follow(spray, UpdateObjectPositionRTPC, () => Post("Stop_Fizzet_Soda_Spew_Loop"));

    private IEnumerator<Wait> FizzetUpdateSodaSprayHeight(Node spray) =>
        Follow(spray, live => Host.Sound.SetParameter("ObjectHeight", live.Position.Y, live), static () => { });

    /// <summary>Tells where a thing is for as long as it exists.</summary>
    private static IEnumerator<Wait> Follow(Node thing, Action<Node> tell, Action end)
    {
        while (thing.Alive() is not null)
        {
            tell(thing);
            yield return Wait.Seconds(QuickStep);
        }
        // Runs only when the thing is gone. A task ended by Stop never gets here, so whoever stops
        // it must silence the loop.
        end();
    }

    private IEnumerator<Wait> RuckelUpdateMineCartVelocity()
    {
        float last = _bucket.Alive()?.Position.X ?? 0f;
        while (_bucket.Alive() is { } cart)
        {
            float x = cart.Position.X;
            // Units per second without direction: from 2.0 to 2.3 in one step of 0.05 s gives 6.
            Host.Sound.SetParameter("BucketSpeed", MathF.Abs(x - last) / QuickStep);
            last = x;
            yield return Wait.Seconds(QuickStep);
        }
        Post("Stop_Ruckel_MineCart_Loop");
        Stop(Tracker.MineCart);
    }

    /// <summary>How far the ball is from the last orange peg, while the camera looks at it.</summary>
    private IEnumerator<Wait> UpdateDistanceToLastRedPeg()
    {
        // The pattern matches a list of exactly one; with none or several left, or without a ball,
        // nothing is tracked.
        if (Managers.pegManager.redPegsAndBricks is not [var last] || Host.Scenes.FindByTag("ball") is not { } ball) yield break;
        // Read once, so the distance is to where the peg stood when tracking began.
        Vector3 place = last.Node.Position;
        while (ball.Alive() is not null && last.Alive() is not null)
        {
            Host.Sound.SetParameter("DistanceToLastRedPeg", Vector3.Distance(ball.Position, place));
            yield return Wait.Seconds(QuickStep);
        }
    }
}
