using Zonkle.Game.Board.Physics;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Elements;

/// <summary>
/// A scallop that opens and closes: what it holds is on the board only while it is open. It moves before each shot,
/// after some time, or at certain numbers of balls left.
/// </summary>
public sealed class Hider : Component
{
    private static readonly Vector3 HiddenLocation = new(-100f, -100f, 0f);

    /// <summary>Where the hidden things belong, seen from their parent, which may move meanwhile.</summary>
    private Vector3 _originalLocation;
    private bool _isOpen;
    private bool _isInForcedState;
    private bool _initialized;
    private bool _firstShot = true;
    private TaskHandle? _timer;

    // Settings

    /// <summary>The node that holds what is hidden. Nothing below it may roll: it would fall off the board.</summary>
    public Node objectsToHideParent = null!;

    public bool startOpen = true;

    /// <summary>Moves for shots from a second cannon as well.</summary>
    public bool toggleWithSideCannon;

    /// <summary>Moves before every shot but the first.</summary>
    public bool toggleWithShots = true;

    /// <summary>Moves by itself, after some seconds between these limits.</summary>
    public bool toggleWithTime;

    [Within(0, 3600)]
    public int minimumSecondsOpen = 3;

    [Within(0, 3600)]
    public int maximumSecondsOpen = 6;

    [Within(0, 3600)]
    public int minimumSecondsClosed = 3;

    [Within(0, 3600)]
    public int maximumSecondsClosed = 6;

    /// <summary>Numbers of balls left at which it is closed, whatever else would move it.</summary>
    public List<int> forceClosedOnShots = [];

    /// <summary>Numbers of balls left at which it is open. They win over the list above.</summary>
    public List<int> forceOpenOnShots = [];

    public Node openSprite = null!;
    public Node closedSprite = null!;
    public Template? openFX;
    public Template? closeFX;
    public Node effectLocation = null!;

    // Life cycle

    public override void OnStart()
    {
        if (toggleWithTime && toggleWithShots) ZDebug.LogWarning("Toggling clam shell on both time and shots");
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        ShowState(startOpen);
    }

    public override void OnFixedUpdate()
    {
        if (_initialized) return;
        _initialized = true;
        _originalLocation = objectsToHideParent.LocalPosition;
        _isOpen = true;
        if (!startOpen) Close();
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
    }

    // Actions

    public void Open()
    {
        objectsToHideParent.LocalPosition = _originalLocation;
        OnMoved(true, openFX);
    }

    public void Close()
    {
        objectsToHideParent.Position = HiddenLocation;
        OnMoved(false, closeFX);
    }

    public void ToggleState()
    {
        if (_isOpen) Close();
        else Open();
    }

    private void OnMoved(bool isOpen, Template? effect)
    {
        foreach (ZonklePhysicsComponent thing in objectsToHideParent.GetAllBelow<ZonklePhysicsComponent>(includeInactive: true))
        {
            thing.MarkDirty();
            thing.GetPhysShape()?.ClearVelocity();
        }
        _isOpen = isOpen;
        ShowState(isOpen);
        (isOpen ? openSprite : closedSprite).Pop(0.25f);
        if (effect is not null) Managers.effectManager.PlayParticleEffect(effect, effectLocation.Position, null, Node);
        Managers.soundManager.HiderToggle(isOpen, Node);
    }

    private void ShowState(bool isOpen)
    {
        openSprite.SetActive(isOpen);
        closedSprite.SetActive(!isOpen);
    }

    // Turns

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (SharedManagers.boostManager.IsLightningStrikeActive()) return;
        if (state == BoardManager.State.ReadyToShoot || (toggleWithSideCannon && state == BoardManager.State.ReadyToShootFromSecondaryCannon)) OnReadyToShoot();
        else if (state == BoardManager.State.RevealBoard && toggleWithTime) RestartTimer();
    }

    private void OnReadyToShoot()
    {
        int balls = Managers.boardManager.ballCount;
        bool isForcedOpen = forceOpenOnShots.Contains(balls);
        if (isForcedOpen || forceClosedOnShots.Contains(balls))
        {
            _timer?.Stop();
            if (_isOpen != isForcedOpen) ToggleState();
            _isInForcedState = true;
            return;
        }
        if (_isInForcedState && toggleWithTime) RestartTimer();
        _isInForcedState = false;
        if (!toggleWithShots) return;
        if (_firstShot) _firstShot = false;
        else ToggleState();
    }

    private void RestartTimer()
    {
        _timer?.Stop();
        _timer = StartTask(ToggleWithTime());
    }

    private IEnumerator<Wait> ToggleWithTime()
    {
        while (true)
        {
            (int least, int most) = _isOpen ? (minimumSecondsOpen, maximumSecondsOpen) : (minimumSecondsClosed, maximumSecondsClosed);
            yield return Wait.Seconds(Random.Range(least, most + 1));
            ToggleState();
        }
    }
}
