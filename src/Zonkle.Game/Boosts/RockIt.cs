using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Masters;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Boosts;

/// <summary>Lightning strikes where the player taps. It is a whole shot that costs no ball, and whatever counts turns ignores it.</summary>
public sealed class RockIt : Boost
{
    /// <summary>Chosen by the player; on its way from the tap to the end of its shot; over, until the next shot is set up.</summary>
    private enum Phase { None, WaitingForTap, Striking, Struck }

    private const string StringID = "RockItTapTextID";
    private const float SecondsBeforeStrike = 0.2f;

    // Settings

    public Template tapTextTemplate = null!;
    public Template explosionEffectTemplate = null!;

    /// <summary>World units around the tap.</summary>
    [Within(0, 20)] public float blastRadius = 2f;

    public ExtraHitParams extraHitParams = new();

    // State

    private BoardManager? _board;
    private Node? _tapText;
    private Vector3 _targetPosition = new(0f, 0f, -0.1f);
    private Phase _phase;

    /// <summary>A green peg that the lightning hit has brought balls into the shot, and the last of them has ended it.</summary>
    private bool _endsWithBall;

    public override BoostType boostType => BoostType.RockIt;

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    /// <summary>From its choice to the set-up of the shot after the strike, on the board where it was chosen.</summary>
    public bool IsActive() => _phase != Phase.None && _board.Alive() is not null;

    public void OnReadyToShoot()
    {
        if (_phase == Phase.Struck) _phase = Phase.None;
    }

    // Choice

    public override bool CanActivate() =>
        Managers.InstanceInitialized() && Managers.boardManager.state == BoardManager.State.ReadyToShoot && !IsActive();

    public override bool CanDeactivate() => IsActive() && _phase == Phase.WaitingForTap;

    public override void Activate()
    {
        if (_board != Managers.boardManager) Meet(Managers.boardManager);
        Managers.soundManager.ActivateLightningBoltBoost();
        // The ball that burns by the ring of fire won't be fired: the player gets that boost back.
        SharedManagers.boostManager.DeactivateBoost(BoostType.RingOfFire);
        _tapText!.SetActive(true);
        Managers.objectRegistry.touchTarget.SetTapGestureCallback(TapGestureCallback);
        _phase = Phase.WaitingForTap;
    }

    public override void Deactivate()
    {
        _phase = Phase.None;
        _tapText!.SetActive(false);
        Managers.objectRegistry.touchTarget.SetTapGestureCallback(null);
    }

    /// <summary>Prepares for a new board. What belonged to the last one is gone with it.</summary>
    private void Meet(BoardManager board)
    {
        _board = board;
        board.OnStateChanged += OnBoardStateChanged;
        board.OnShotFinished += (_, _, _) => _endsWithBall = true;
        _tapText = tapTextTemplate.Instantiate(Managers.objectRegistry.levelObjects);
        _tapText.GetBelow<TextRenderer>()!.Text = DialogManager.Localized(StringID);
    }

    // Strike

    private void TapGestureCallback(Vector2 screenPoint)
    {
        if (_phase != Phase.WaitingForTap) return;
        Vector3 point = Host.Service<Painter>().MainCamera!.ScreenToWorld(screenPoint);
        // Beside the board there is nothing to strike.
        if (MathF.Abs(point.X) > Managers.objectRegistry.rightWall!.Position.X) return;
        _phase = Phase.Striking;
        _targetPosition = point with { Z = _targetPosition.Z };
        _tapText!.SetActive(false);
        _board!.InvokeAsync(SecondsBeforeStrike, Strike);
    }

    private void Strike()
    {
        BoardManager board = _board!;
        if (board.state != BoardManager.State.ShotInProgress)
        {
            Cannon.DisableShooterForCurrentShot();
            Managers.physLibManager.SetupWorld(false);
            board.SetState(BoardManager.State.ShotInProgress);
        }
        _endsWithBall = false;
        board.shotCompleteLock.Acquire(this);
        Node effect = Managers.effectManager.PlayParticleEffect(explosionEffectTemplate, _targetPosition);
        Managers.soundManager.TriggerLightningBolt(effect, _targetPosition.X);
        List<ZonklePhysicsComponent> reached = Managers.physLibManager.GetPhysicsComponentsInRadiusByMotraPosition(blastRadius, _targetPosition, useCircleRadii: true);
        Managers.effectManager.ExplodePegs(Managers.pegManager.FindPegsInRadius(_targetPosition, blastRadius), 0f, onEndCallback: OnPegsHit);
        Managers.effectManager.ExplodePhysicsObjects(reached, 0f);
        foreach (ZonklePhysicsComponent thing in reached)
            if (thing.Alive() is not null) extraHitParams.HitPhysicsObject(thing);
    }

    private void OnPegsHit()
    {
        BoardManager board = _board!;
        board.shotCompleteLock.Release(this);
        Managers.objectRegistry.touchTarget.SetTapGestureCallback(null);
        board.InvokeWhenConditionIsTrue(Finish, () => IsShotOver || (!board.shotCompleteLock.IsLocked()
            && (Managers.masterPowersManager.currentMasterPower?.addsBalls != true || board.GetActiveBallCount() == 0)));
    }

    /// <summary>True, too, when the level is about to be lost: then an offer decides how it goes on.</summary>
    private bool IsShotOver => _endsWithBall || _board!.state != BoardManager.State.ShotInProgress;

    private void Finish()
    {
        // After a strike that completes the level the finale takes over. A duel has none: it ends with the shot.
        bool isLeftToEnd = Managers.objectivesManager.AreAllObjectivesSatisfied() && !Managers.bossBattleManager.isBossBattleActive;
        if (!IsShotOver && !isLeftToEnd) _board!.DoCrumbleBoard(true);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ShotComplete || _phase != Phase.Striking) return;
        _phase = Phase.Struck;
        Cannon.EnableShooterForCurrentShot();
    }
}
