/*
 * Turns the bucket into a cart that follows the finger, and back again. Arming the power and
 * setting up a shot both lead to SetUpCart, which subscribes to caught balls so that each starts a
 * rocket. CleanUpCart undoes this when the turns run out, fever begins or another Master takes
 * over. The flag _bucketSetup makes a repeated call of either do nothing. Two touch areas
 * alternate: a small one around the cart while the player aims, and the shared one once the ball
 * flies.
 */
using Zonkle.Engine.Input;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>The bucket becomes a mine cart that the player drags, also while the ball flies, and each ball it catches fires a rocket.</summary>
public sealed partial class DraggableBucket : MasterPower
{
    private const string TitleKey = "DraggableBucketTitleID";
    private const float TitleSeconds = 1f;

    // Settings

    /// <summary>Takes the touches around the cart while the player aims.</summary>
    public Template touchTargetBucketTemplate = null!;

    public Template bucketRailTemplate = null!;

    /// <summary>Degrees that the cart leans, and world units that its dynamite slips, while it is dragged.</summary>
    [Within(0, 90)] public float bucketTiltAngle = 4f;
    [Within(0, 1)] public float smallDynamiteOffset = 0.1f;

    // State

    private MasterPowerInShotTouchTargetController? _bucketTouchTarget;
    private Node? _railObject;
    /// <summary>
    /// Where the dynamite rests. Lean adds its offset to this and not to the current place, so the
    /// steps of a drag don't add up.
    /// </summary>
    private Vector3 _smallDynamitesOriginalPosition;
    private bool _bucketSetup;

    /// <summary>
    /// Throws on use when there is no bucket, so ActivationSetup and OnShotSetup check for one
    /// before they set up the cart.
    /// </summary>
    private static Bucket bucket => Managers.objectRegistry.bucket!;

    // Life cycle

    public override void OnStart() => Managers.masterPowersManager.OnMasterChanged += OnMasterChanged;

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.masterPowersManager.OnMasterChanged -= OnMasterChanged;
    }

    // Arming

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        if (Managers.feverManager.IsFeverModeActive() || Managers.objectRegistry.bucket.Alive() is null) return;
        SetUpCart();
        // A power that was armed already needs only its cart; the title, the touch area and the
        // trails are for one that begins in mid-shot.
        if (!_wasNewlyActivatedDuringThisShot) return;
        PlayActivationCinematic();
        // OnBallShot has already passed for this shot, so the dragging is switched on here.
        Managers.masterPowersManager.SetTouchTargetEnabled(true);
        foreach (Ball ball in Managers.boardManager.GetBallList()) ball.ActivateExtraFeverBallTrail();
    }

    public override void DeactivatePower()
    {
        if (!_bucketSetup) return;
        // The countdown and the launch use the cart, so it stays until the last rocket is gone.
        // The turns are checked only then, because the power may have been armed again meanwhile.
        this.InvokeWhenConditionIsTrue(() =>
        {
            if (turnsLeftWithMasterPower <= 0) CleanUpCart();
        }, () => _rocketsUnderway == 0);
    }

    // The steps of a shot

    public override void OnShotSetup()
    {
        base.OnShotSetup();
        Managers.masterPowersManager.SetTouchTargetEnabled(false);
        if (Managers.objectRegistry.bucket.Alive() is null) return;
        if (!IsActive())
        {
            CleanUpCart();
            return;
        }
        SetUpCart();
        _bucketTouchTarget ??= touchTargetBucketTemplate.Instantiate<MasterPowerInShotTouchTargetController>(Managers.objectRegistry.levelObjects);
        _bucketTouchTarget.Activate(this);
        // FireRocket hides the preview, and SetUpCart returns early for a cart that is still
        // there, so it has to be shown again here.
        bucket.rocketPreview?.SetActive(true);
        Managers.objectRegistry.primaryShooter.nextBall.Alive()?.Require<Ball>().ActivateExtraFeverBallTrail();
    }

    public override void OnBallShot(bool fromPrimaryShooter)
    {
        base.OnBallShot(fromPrimaryShooter);
        // Fever may have taken the cart away while the power still has turns, so both are checked.
        if (_bucketSetup && IsActive()) Managers.masterPowersManager.SetTouchTargetEnabled(true);
        _bucketTouchTarget?.Deactivate();
    }

    // Dragging

    public override void OnPanGesture(PanGesture gesture)
    {
        if (!_bucketSetup || Host.Service<Painter>().MainCamera is not { } camera) return;
        // Moving by the finger's step in world units, not to the finger itself, keeps the cart
        // from jumping when it is gripped off centre.
        float way = camera.ScreenToWorld(gesture.ScreenPosition).X - camera.ScreenToWorld(gesture.PreviousScreenPosition).X;
        bucket.SetPositionX(bucket.Node.Position.X + way);
        Lean(way > 0f ? -1f : 1f);
    }

    public override void OnReleaseGesture(ReleaseGesture gesture) => Lean(0f);

    /// <summary>While the player picks a target for lightning, he may tap pegs above the cart, which this area covers.</summary>
    public override void OnTapGesture(TapGesture gesture) => Managers.objectRegistry.touchTarget.PassTap(gesture.ScreenPosition);

    /// <summary>
    /// Side is -1 for a drag to the right, 1 for the left and 0 for rest. With a tilt of 4 and an
    /// offset of 0.1, a drag to the right gives -4 degrees and dynamite 0.1 to the left, trailing
    /// the motion.
    /// </summary>
    private void Lean(float side)
    {
        if (bucket.draggableBucketRoot is { } cart) cart.LocalAngle = side * bucketTiltAngle;
        if (bucket.smallDynamites is { } sticks) sticks.LocalPosition = _smallDynamitesOriginalPosition + new Vector3(side * smallDynamiteOffset, 0f, 0f);
    }

    // The cart

    private void SetUpCart()
    {
        // A second pass would subscribe twice, and one catch would then fire two rockets.
        if (_bucketSetup) return;
        _bucketSetup = true;
        Managers.boardManager.OnBucketFreeBall += OnBucketFreeBall;
        Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;
        // On a board that plays without a bucket it is brought in just for the power; CleanUpCart
        // sends it away again.
        if (!Managers.boardManager.isBucketEnabled) bucket.ComeBack();
        bucket.SetManuallyControlled(true);
        _smallDynamitesOriginalPosition = bucket.smallDynamites?.LocalPosition ?? default;
        _railObject ??= bucketRailTemplate.Instantiate(Managers.objectRegistry.levelObjects);
        _railObject.SetActive(true);
        bucket.rocketPreview?.SetActive(true);
    }

    private void CleanUpCart()
    {
        if (!_bucketSetup) return;
        // Comes first so that the dynamite is back at rest when the next SetUpCart records its
        // place.
        Lean(0f);
        _bucketSetup = false;
        Managers.boardManager.OnBucketFreeBall -= OnBucketFreeBall;
        Managers.feverManager.OnFeverModeChanged -= OnFeverModeChanged;
        if (!Managers.boardManager.isBucketEnabled) bucket.GoAway();
        bucket.SetManuallyControlled(false);
        bucket.rocketPreview?.SetActive(false);
        _railObject?.SetActive(false);
        _bucketTouchTarget?.Deactivate();
        Managers.masterPowersManager.SetTouchTargetEnabled(false);
    }

    /// <summary>A Master who has left the cannon hears of no further shots, so his cart goes now.</summary>
    private void OnMasterChanged()
    {
        if (Managers.masterPowersManager.currentMasterPower != this) CleanUpCart();
    }

    private void OnFeverModeChanged(FeverManager.Mode mode)
    {
        if (mode != FeverManager.Mode.Inactive) CleanUpCart();
    }

    // The moment in which it begins

    private void PlayActivationCinematic()
    {
        // The title starts one unit above the cart but in the middle of the board: a cart at (3,
        // -4, 0) gives (0, -3, -0.5), and the text rises to y = -2.
        Vector3 place = bucket.Node.Position + new Vector3(0f, 1f, -0.5f);
        place.X = 0f;
        Managers.gameTextManager.ActivateGameText(
            SharedManagers.localizationManager.GetLocalizedString(TitleKey), place, TitleSeconds, ObjectPoolManager.PoolType.GameText_CoinFlip)
            .SetPositionTween(place, place + Vector3.UnitY, 1f);
        if (!SharedManagers.boostManager.IsLightningStrikeActive() && Managers.feverManager.state == FeverManager.State.Default) StartTask(HoldTheBall());
    }

    /// <summary>The ball stands still while the player reads what to do.</summary>
    private IEnumerator<Wait> HoldTheBall()
    {
        PhysLibManager physics = Managers.physLibManager;
        TweenTimeScale(1f, 0f, 0.01f);
        // The modifier is registered under this power, and the same key takes it off again below;
        // without that call the physics would stay frozen.
        physics.ApplyTimeStepModifier(0f, this);
        yield return Wait.Seconds(TitleSeconds);
        TweenTimeScale(0.3f, 1f, 1f);
        physics.UseDefaultTimeStep(this);
    }
}
