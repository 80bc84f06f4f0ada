using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Masters;

/// <summary>A scream along the guide, from the cannon to the first contact and on to the bucket, strikes all that lies there.</summary>
public sealed class SonicScream : MasterPower
{
    private const int HitsPerPeg = 3;
    private const float SlowestTimeScale = 0.25f;
    private const float FreezeSeconds = 0.01f;
    private const float ShadeSeconds = 0.1f;
    private const string CrackTween = "screenCrackFade";
    private static readonly Color Shade = Color.FromUnit(0.1f, 0.1f, 0.1f, 0.5f);

    // Settings

    /// <summary>How the line looks after the shot.</summary>
    public GuideParams ballShotGuideParams = new();

    /// <summary>Seconds of slowed time for which the board stands still.</summary>
    [Within(0, 5)]
    public float freezeDuration = 0.2f;

    /// <summary>World units from side to side.</summary>
    [Within(0, 20)]
    public float screamWidth = 1.3f;

    /// <summary>Seconds for which the line stays after the shot.</summary>
    [Within(0, 20)]
    public float ballShotEffectDuration = 3f;

    public Template? screenCrackTemplate;

    [Within(0.01, 20)]
    public float screenCrackDuration = 2f;

    /// <summary>The bucket's picture while the cannon is loaded.</summary>
    public string microphoneSprite = "";

    /// <summary>Height of the microphone while the bucket stands below the floor.</summary>
    public float hiddenBucketMicrophoneYPosition;

    // State

    private SpriteRenderer? _screenCrack;
    private bool _isMicrophoneShown;

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay)
    {
        if (!isOverlay) guide.DrawNormalGuide(path.Points, path.Offset);
        guide.DrawSonicWaveGuide(path, isOverlay);
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        if (!_activeDuringThisShot)
        {
            HideMicrophone();
            return;
        }
        _isMicrophoneShown = true;
        Managers.soundManager.TavelaBreathGuide();
        if (Managers.objectRegistry.bucket.Alive() is not { } bucket) return;
        bucket.ShowCustomSprite(microphoneSprite);
        if (bucket.Node.Position.Y < Managers.boardManager.floorY && bucket.masterPowerCustomSprite is { } microphone)
            microphone.Node.Position = microphone.Node.Position with { Y = hiddenBucketMicrophoneYPosition };
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        // What a second cannon fires screams no second time.
        if (!fromPrimaryShooter || !_activeDuringThisShot || Managers.feverManager.IsFeverModeActive()) return;
        HideMicrophone();
        Scream();
        StartTask(Freeze());
    }

    // The scream

    private void Scream()
    {
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        Vector2 start = Flat(cannon.firePoint.Position);
        if (cannon.GetCollisionPoints() is [var contact, ..])
        {
            var corner = new Vector2(contact.x, contact.y);
            Strike(start, corner);
            if (Managers.objectRegistry.bucket.Alive() is not { } bucket) return;
            Vector2 end = Flat(bucket.Node.Position);
            if (end.Y < Managers.boardManager.floorY) end.Y = hiddenBucketMicrophoneYPosition;
            Strike(corner, end);
        }
        else if (cannon.GetSimulationPath() is [.., var last])
        {
            Strike(start, new Vector2(last.x, last.y));
        }
        else
        {
            ActivateForAdditionalTurns(1);
        }
    }

    private void Strike(Vector2 from, Vector2 to)
    {
        if (Managers.physLibManager.world is not { } world) return;
        foreach (PhysShape shape in world.GetActiveShapes().ToArray())
        {
            if ((shape.GetUserData() as ZonklePhysicsComponent).Alive() is not { } thing || thing is Ball) continue;
            float reach = screamWidth * 0.5f;
            if (shape is PhysShapeCircle circle && thing is not Peg) reach += circle.GetRadius() - thing.radiusReductionForAreaEffects;
            if (Distance(Flat(thing.Node.Position), from, to) > reach || thing.TakeHits(ZonklePhysicsComponent.AllHits)) continue;
            int hits = thing is Peg ? HitsPerPeg : 1;
            for (int i = 0; i < hits && thing.Alive() is not null; i++) thing.OnCollision(null);
        }
    }

    private static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        float length = way.LengthSquared();
        float part = length > 0f ? Math.Clamp(Vector2.Dot(point - from, way) / length, 0f, 1f) : 0f;
        return Vector2.Distance(point, from + way * part);
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Y);

    // What is seen of it

    private IEnumerator<Wait> Freeze()
    {
        PhysLibManager physics = Managers.physLibManager;
        Managers.cameraFXManager.ShadeLevel(ShadeSeconds, Shade);
        Node.TweenValue(1f, 0f, FreezeSeconds, SlowDown);
        physics.ApplyTimeStepModifier(0f);
        yield return Wait.Seconds(freezeDuration);
        Node.TweenValue(0.3f, 1f, 1f, SlowDown);
        physics.UseDefaultTimeStep();
        Managers.cameraFXManager.UnshadeLevel(ShadeSeconds);
        Managers.objectRegistry.primaryShooter.Get<GuideRenderer>()?.ActivateSonicBallShot(ballShotEffectDuration);
        CrackScreen();
    }

    /// <summary>A paused game stays paused.</summary>
    private void SlowDown(float factor)
    {
        if (Clock.TimeScale > 0f) Clock.TimeScale = SlowestTimeScale + (1f - SlowestTimeScale) * Math.Clamp(factor, 0f, 1f);
    }

    private void CrackScreen()
    {
        _screenCrack ??= screenCrackTemplate?.Instantiate(Managers.objectRegistry.levelObjects).Require<SpriteRenderer>();
        if (_screenCrack is not { } crack) return;
        crack.Node.StopTweens(CrackTween);
        crack.Node.SetActive(true);
        crack.Node.TweenValue(1f, 0f, screenCrackDuration, alpha => crack.Alpha = alpha).Named(CrackTween).OnComplete(() => crack.Node.SetActive(false));
    }

    private void HideMicrophone()
    {
        if (!_isMicrophoneShown) return;
        _isMicrophoneShown = false;
        Managers.objectRegistry.bucket.Alive()?.RestoreOriginalSprite();
    }
}
