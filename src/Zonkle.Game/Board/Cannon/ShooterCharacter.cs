using CustomBoneAnimation;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// The Master who rides the cannon: looks where it aims, idles, enjoys an active power, fears the last ball and takes
/// part in what happens on the board.
/// </summary>
public sealed class ShooterCharacter : Component
{
    public enum CharacterDirection
    {
        Left = 0,
        Right = 1,
    }

    // Settings

    /// <summary>The pivot of the barrel.</summary>
    public Node rotationPoint = null!;

    /// <summary>Holds the characters.</summary>
    public Node characterRoot = null!;

    /// <summary>What shines behind the character, and in which colour.</summary>
    public SpriteRenderer? backingSprite;
    public Color orbColor = Color.FromUnit(0.25f, 0.625f, 1f, 1f);

    /// <summary>Shows the aim on the cannon's compass.</summary>
    public Node? compassNeedle;

    /// <summary>The aim, in radians to either side, from which on the character turns there.</summary>
    [Within(0, 3.2)]
    public float headTurnAngleThreshold = 0.35f;

    /// <summary>How often the plain idle clip is repeated; the second number is never reached.</summary>
    public int idleMinimumRepeats = 2;
    public int idleMaximumRepeats = 5;

    /// <summary>Seconds until he shows his active power again. If he is still at it, he goes on.</summary>
    public float activePowerAnimationLengthMin = 1f;
    public float activePowerAnimationLengthMax = 2f;

    // State

    private readonly Dictionary<MasterPowersManager.MasterPowerID, CharacterAnimation> _cachedAnimations = [];
    private Shooter _shooter = null!;
    private CharacterAnimation? _characterAnimation;
    private CharacterGaze? _gaze;
    private MasterPower? _currentPower;
    private MasterPowersManager.MasterPowerID _currentMaster;
    private BoardManager.State _currentBoardState;
    private CharacterDirection _characterDirection = CharacterDirection.Right;
    private TaskHandle? _idleWait;
    private TaskHandle? _powerWait;
    private float _prevRotation;
    private bool _powerActive;
    private bool _feverActive;
    private bool _forceIdleUntilStateChange;

    // Life cycle

    public override void OnStart()
    {
        _shooter = Node.Require<Shooter>();
        SetColor(orbColor);
        UpdateDirection();
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.OnMasterPowerActivate += OnMasterPowerActive;
        powers.OnMasterPowerDeactivate += OnMasterPowerInactive;
        powers.OnMasterChanged += OnMasterChanged;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        // The first Master was chosen before this component listened.
        OnMasterChanged();
    }

    public override void OnUpdate()
    {
        bool isFever = Managers.feverManager.IsFeverModeActive();
        if (isFever && !_feverActive) OnFeverActive();
        else if (!isFever) OnFeverInactive();
        if (compassNeedle is not null) compassNeedle.Angle = rotationPoint.Angle;
        if (_gaze is not null) _gaze.target = _shooter.guideHitObject is { ActiveInTree: true } marker ? marker : _shooter.firePoint;
    }

    public override void OnDestroy()
    {
        if (!Managers.InstanceInitialized()) return;
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.OnMasterPowerActivate -= OnMasterPowerActive;
        powers.OnMasterPowerDeactivate -= OnMasterPowerInactive;
        powers.OnMasterChanged -= OnMasterChanged;
        Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    // Characters

    public CharacterAnimation? GetCharacterAnimation() => _characterAnimation;

    /// <summary>Seats a Master on the cannon.</summary>
    public void SetupCharacter(MasterPower newMaster, bool destroyPrevious)
    {
        if (newMaster.masterPowerID == _currentMaster) return;
        if (_characterAnimation.Alive() is { } previous)
        {
            if (destroyPrevious)
            {
                _cachedAnimations.Remove(_currentMaster);
                Host.Destroy(previous.Node);
            }
            else previous.Node.SetActive(false);
        }
        _currentMaster = newMaster.masterPowerID;
        _currentPower = newMaster;
        _characterAnimation = GetOrCreateCachedCharacter(newMaster);
        _characterAnimation.Node.SetActive(true);
        _gaze = _characterAnimation.Get<CharacterGaze>();
        FaceDirection();
    }

    /// <summary>Creates a Master's character ahead of time: doing so in the middle of play would delay a frame.</summary>
    public CharacterAnimation GetOrCreateCachedCharacter(MasterPower master)
    {
        if (_cachedAnimations.TryGetValue(master.masterPowerID, out CharacterAnimation? known) && known.Alive() is not null) return known;
        CharacterAnimation character = CreateNewCharacter(master);
        character.Node.SetActive(false);
        _cachedAnimations[master.masterPowerID] = character;
        return character;
    }

    private CharacterAnimation CreateNewCharacter(MasterPower master)
    {
        Template template = master.characterTemplate ?? throw new InvalidOperationException($"{master} has no characterTemplate to show on the cannon.");
        CharacterAnimation character = template.Instantiate(characterRoot).GetBelow<CharacterAnimation>(includeInactive: true)!;
        character.isBossCharacter = master.isBossPower;
        return character;
    }

    // Looks

    public void SetColor(Color color)
    {
        if (backingSprite is not null) backingSprite.Color = color;
    }

    /// <summary>Turns the character to the other side when the aim crosses the threshold there.</summary>
    public void UpdateDirection()
    {
        float aim = Shooter.ToSigned(rotationPoint.Angle) * MathF.PI / 180f;
        if (_prevRotation < headTurnAngleThreshold && aim >= headTurnAngleThreshold) Face(CharacterDirection.Right);
        else if (_prevRotation > -headTurnAngleThreshold && aim <= -headTurnAngleThreshold) Face(CharacterDirection.Left);
        _prevRotation = aim;
    }

    private void Face(CharacterDirection direction)
    {
        if (_characterDirection == direction) return;
        _characterDirection = direction;
        FaceDirection();
    }

    private void FaceDirection()
    {
        bool isMirrored = _characterDirection == CharacterDirection.Right != (_currentPower?.isCharacterAnimationFacingRight ?? true);
        float width = MathF.Abs(characterRoot.LocalScale.X);
        characterRoot.LocalScale = characterRoot.LocalScale with { X = isMirrored ? -width : width };
    }

    // Animation

    /// <summary>Plays a mood, then idles; if that is forced, he does so although his power is active.</summary>
    public void PlayAnimationState(CharacterAnimation.State animState, bool forceIdleUntilStateChange)
    {
        if (_characterAnimation.Alive() is null) return;
        _powerWait?.Stop();
        PlayThenIdle(animState, 1);
        _forceIdleUntilStateChange = forceIdleUntilStateChange;
    }

    /// <summary>Comes in with a flourish, then idles.</summary>
    public void PlayEntrance()
    {
        _idleWait?.Stop();
        _idleWait = StartTask(BehaviourExtensions.InvokeAsync(_characterAnimation?.PlayEntrance() ?? 0f, PlayIdle));
    }

    public void InterruptAndPlayIdle()
    {
        _idleWait?.Stop();
        _idleWait = null;
        PlayIdle();
    }

    /// <summary>A few plain idles, then a variation, and so on; with one ball left, nervous.</summary>
    public void PlayIdle()
    {
        if (_characterAnimation.Alive() is null || (_powerActive && !_feverActive && !_forceIdleUntilStateChange)) return;
        // The winner of a duel comes into its result, where no ball that is left worries him.
        bool isDuelOver = Managers.bossBattleManager.isBossBattleActive && Managers.boardManager.IsLevelFinished();
        if (!_feverActive && !isDuelOver && (Managers.boardManager.ballCount == 1 || _currentBoardState == BoardManager.State.RefillPegs))
            PlayThenIdle(CharacterAnimation.State.ShooterNervous, 1);
        else if (_characterAnimation!.GetState() == CharacterAnimation.State.ShooterIdle)
            PlayThenIdle(CharacterAnimation.State.ShooterIdleVariation, 1);
        else
            PlayThenIdle(CharacterAnimation.State.ShooterIdle, DecorRandom.Range(idleMinimumRepeats, idleMaximumRepeats));
    }

    private void PlayThenIdle(CharacterAnimation.State state, int repeats)
    {
        _idleWait?.Stop();
        float seconds = _characterAnimation!.Play(state);
        _idleWait = StartTask(BehaviourExtensions.InvokeAsync(repeats * seconds, PlayIdle));
    }

    /// <summary>Shows what his power does, again and again while it is active; in the finale he only watches.</summary>
    private void PlayActivePowerAnimation()
    {
        if (!_powerActive || _feverActive || _characterAnimation.Alive() is null) return;
        _characterAnimation!.Play(CharacterAnimation.State.ShooterActivePower);
        _powerWait?.Stop();
        _powerWait = StartTask(BehaviourExtensions.InvokeAsync(
            DecorRandom.Range(activePowerAnimationLengthMin, activePowerAnimationLengthMax), PlayActivePowerAnimation));
    }

    // Handlers

    private void OnBoardStateChanged(BoardManager.State currentState)
    {
        _forceIdleUntilStateChange = false;
        _currentBoardState = currentState;
        if (currentState == BoardManager.State.RefillPegs || (currentState == BoardManager.State.ReadyToShoot && Managers.boardManager.ballCount < 2))
            InterruptAndPlayIdle();
    }

    private void OnMasterChanged()
    {
        _powerActive = Managers.masterPowersManager.currentMasterPower?.IsActive() == true;
        if (_powerActive) PlayActivePowerAnimation();
        else InterruptAndPlayIdle();
    }

    private void OnMasterPowerActive()
    {
        if (_powerActive) return;
        _powerActive = true;
        PlayActivePowerAnimation();
    }

    private void OnMasterPowerInactive()
    {
        _powerActive = false;
        InterruptAndPlayIdle();
    }

    private void OnFeverActive()
    {
        _feverActive = true;
        InterruptAndPlayIdle();
    }

    private void OnFeverInactive() => _feverActive = false;
}
