using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Scoring;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>How long a power stays armed once a green peg arms it.</summary>
public enum MasterPowerType
{
    /// <summary>Takes effect at once and is never armed.</summary>
    IMMEDIATE = 0,
    ACTIVE_FOR_THIS_SHOT = 1,

    /// <summary>For the rest of this shot and then for the granted turns.</summary>
    ACTIVE_FOR_TURNS = 2,
    ACTIVE_FOR_TURNS_STARTING_NEXT_SHOT = 3,
    ALWAYS_ACTIVE = 4,
}

/// <summary>
/// The power that a Master lends the player. This class keeps its turns: armed by a green peg, decided for each shot
/// when it is set up, spent when the primary cannon fires, switched off at the end of a shot without turns left.
/// Powers that override the steps of a shot call them here too.
/// </summary>
public abstract class MasterPower : Component
{
    // Settings

    /// <summary>Key of the Master's name. With "PowerID" behind it, it is that of the power's name.</summary>
    public string masterName = "";

    public MasterPowersManager.MasterPowerID masterPowerID;

    /// <summary>For the log.</summary>
    public string powerName = "";

    /// <summary>Turns that a green peg grants, and with the boost for Masters.</summary>
    [Within(0, 99)]
    public int numberOfTurnsActive = 1;

    [Within(0, 99)]
    public int superMasterTurnsActive = 1;

    public MasterPowerType powerType;
    public Template? characterTemplate;
    public bool isCharacterAnimationFacingRight;

    /// <summary>Text of a game that the Master offers after a level.</summary>
    public string promptString = "";

    /// <summary>The level whose unlocking makes the Master selectable; "" for one who is never offered.</summary>
    public string unlockedAtLevel = "";

    /// <summary>Single plays with the Master: the level from which they are offered, what they are kept and sold under, and how many are a gift.</summary>
    public string creditsUnlockedAtLevel = "";
    public StoreItemID creditsStoreItemID;
    public string creditsBundleID = "";
    public int creditsSeedAmount;

    /// <summary>The cannon's clip while the power is active; "" for its own.</summary>
    public string customShooterClipName = "";

    /// <summary>The Master's face in a small ring.</summary>
    public string medalSprite = "";
    public string winPortraitSprite = "";
    public string lossPortraitSprite = "";
    public string powerPreviewSprite = "";

    /// <summary>Shown beside a challenge to play with this Master.</summary>
    public string challengeSprite = "";

    /// <summary>Heard with a shot and with each touched peg while the power works, and with a green peg; "" for nothing more than usual.</summary>
    public string shotSound = "";
    public string pegSound = "";
    public string greenPegSound = "";

    /// <summary>Praise for the second green peg of a shot, and for one in the finale.</summary>
    public StyleShotsManager.StyleShot? secondGreenPegShot;
    public StyleShotsManager.StyleShot? feverGreenPegShot;

    /// <summary>Bursts from the cannon in place of its smoke while the power works.</summary>
    public Template? cannonShotEffect;

    /// <summary>The bonus game that closes some finales; null for the usual one.</summary>
    public Template? minigameTemplate;

    /// <summary>The power fights on the boss's side of a duel.</summary>
    public bool isBossPower;

    /// <summary>While it works the power draws a guide of its own.</summary>
    public bool useCustomGuide;
    public GuideParams customGuideParams = new();

    // State

    private protected bool _activeDuringThisShot;
    private protected bool _isSuperPower;
    private protected bool _wasNewlyActivatedDuringThisShot;
    private bool _wasActiveAtStartOfShot;
    private string? _localizedName;
    private string? _localizedPowerName;

    public int turnsLeftWithMasterPower { get; private set; }

    /// <summary>Whether the power works right now.</summary>
    public virtual bool IsActive() => powerType switch
    {
        MasterPowerType.ACTIVE_FOR_THIS_SHOT => _wasNewlyActivatedDuringThisShot,
        MasterPowerType.ACTIVE_FOR_TURNS => _activeDuringThisShot || _wasNewlyActivatedDuringThisShot,
        MasterPowerType.ACTIVE_FOR_TURNS_STARTING_NEXT_SHOT => _activeDuringThisShot,
        MasterPowerType.ALWAYS_ACTIVE => true,
        _ => false,
    };

    // Arming

    public void ActivatePower(Peg? activatingPeg, PhysShape? activatingCollider) =>
        ActivationHelper(activatingPeg, activatingCollider, numberOfTurnsActive, false);

    public void ActivateSuperPower(Peg? activatingPeg, PhysShape? activatingCollider) =>
        ActivationHelper(activatingPeg, activatingCollider, superMasterTurnsActive, true);

    public void ActivationHelper(Peg? activatingPeg, PhysShape? activatingCollider, int numberOfTurns, bool isSuperPower)
    {
        bool wasActive = IsActive();
        switch (powerType)
        {
            case MasterPowerType.ACTIVE_FOR_TURNS_STARTING_NEXT_SHOT:
                ActivateForAdditionalTurns(numberOfTurns);
                break;
            case MasterPowerType.ACTIVE_FOR_TURNS:
                // The shot under way has spent its turn already.
                bool isInUse = wasActive || SharedManagers.boostManager.IsLightningStrikeActive();
                ActivateForAdditionalTurns(isInUse ? numberOfTurns + 1 : numberOfTurns);
                break;
        }
        _isSuperPower = isSuperPower;
        _wasNewlyActivatedDuringThisShot = !_wasActiveAtStartOfShot;
        if (!wasActive) ActivationSetup(activatingPeg, activatingCollider);
    }

    public void ActivateForAdditionalTurns(int nTurns)
    {
        turnsLeftWithMasterPower += nTurns;
        Managers.objectRegistry.primaryShooter.UpdateMasterPowerCounter();
    }

    /// <summary>Starts the effect; not called again while the power is active.</summary>
    public virtual void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider) { }

    /// <summary>Ends the effect. Also called when it has ended before.</summary>
    public virtual void DeactivatePower() { }

    /// <summary>Another Master has taken the cannon, and this one hears of no further shots. The turns left wait for his return.</summary>
    public void Rest() => _activeDuringThisShot = _wasNewlyActivatedDuringThisShot = false;

    public virtual void SetTurnsLeft(int turnsLeft) => turnsLeftWithMasterPower = turnsLeft;

    public int GetNumberOfTurnsLeftActive() => turnsLeftWithMasterPower;

    // The steps of a shot

    public virtual void OnShotSetup()
    {
        // Not left to OnBallShot: a lightning strike is a shot without a ball.
        _wasNewlyActivatedDuringThisShot = _wasActiveAtStartOfShot = false;
        _activeDuringThisShot = powerType == MasterPowerType.ALWAYS_ACTIVE || WillBeActiveDuringNextShot();
    }

    /// <param name="fromPrimaryShooter">Balls from elsewhere cost no turn.</param>
    public virtual void OnBallShot(bool fromPrimaryShooter)
    {
        if (!fromPrimaryShooter) return;
        _wasActiveAtStartOfShot = _activeDuringThisShot;
        if (!_activeDuringThisShot) return;
        if (turnsLeftWithMasterPower != 0) ZDebug.Log($"Turns left with {powerName}: {turnsLeftWithMasterPower - 1}");
        turnsLeftWithMasterPower = Math.Max(turnsLeftWithMasterPower - 1, 0);
        Managers.objectRegistry.primaryShooter.UpdateMasterPowerCounter();
    }

    public virtual void OnShotEnd()
    {
        if (powerType == MasterPowerType.ACTIVE_FOR_THIS_SHOT) _wasNewlyActivatedDuringThisShot = false;
        if (turnsLeftWithMasterPower == 0 && !WillBeActiveDuringNextShot()) DeactivatePower();
    }

    /// <summary>A ball that had got stuck was taken off the board. The player gets it back.</summary>
    public virtual void OnStuckBall() { }

    /// <summary>Asked while a shot is set up.</summary>
    public bool WillBeActiveDuringNextShot() =>
        (turnsLeftWithMasterPower >= 1 || Managers.masterPowersManager.IsLentForLevel(masterPowerID)) && Managers.bossBattleManager.BossWillBeControllingShooter() == isBossPower;

    // What others ask

    /// <summary>While it works the guide is drawn for this power, so the player can't use a spyglass.</summary>
    public virtual bool hidesSuperGuide => useCustomGuide;

    /// <summary>While it works the camera doesn't follow the ball to the last target.</summary>
    public virtual bool keepsCameraStill => false;

    /// <summary>While it works armour protects no blue peg.</summary>
    public virtual bool lightsArmouredPegs => false;

    /// <summary>Brings more balls into a shot, which lasts until they are gone.</summary>
    public virtual bool addsBalls => false;

    /// <summary>Raises more cannons at the board's walls. Their places are marked before the first shot.</summary>
    public virtual bool raisesCannons => false;

    /// <summary>Draws the power's own guide: over the long one, or in place of the dashes.</summary>
    public virtual void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay) => guide.DrawRibbonToFirstContact(customGuideParams, path, isOverlay);

    // Touches on the board while a ball flies, for powers that ask the manager for them

    public virtual void OnTapGesture(TapGesture gesture) { }

    public virtual void OnPressGesture(PressGesture gesture) { }

    public virtual void OnReleaseGesture(ReleaseGesture gesture) { }

    public virtual void OnFlickGesture(FlickGesture gesture) { }

    public virtual void OnPanGesture(PanGesture gesture) { }

    // Slow motion, also of all that is shown around the board

    private const float SlowestTimeScale = 0.25f;

    private protected void TweenTimeScale(float from, float to, float seconds) => Node.TweenValue(from, to, seconds, factor =>
    {
        // A paused game stays so.
        if (Clock.TimeScale > 0f) Clock.TimeScale = float.Lerp(SlowestTimeScale, 1f, factor);
    });

    // The Master

    /// <summary>Seats the Master on the cannon.</summary>
    public void SetupMasterMainAnimation(bool destroyPreviousAnimation)
    {
        if (characterTemplate is not null)
            Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()?.SetupCharacter(this, destroyPreviousAnimation);
    }

    public void SetupMasterFeverTVAnimation() => Managers.objectRegistry.masterTVScreen.SetupCharacter(characterTemplate);

    public string GetLocalizedName() => _localizedName ??= SharedManagers.localizationManager.GetLocalizedString(masterName);

    public string GetLocalizedPowerName() => _localizedPowerName ??= SharedManagers.localizationManager.GetLocalizedString(masterName + "PowerID");
}
