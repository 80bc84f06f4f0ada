using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring;
using Zonkle.Physics;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Duels;

/// <summary>
/// The duel against a Master whom the computer plays. A coin decides who begins, then both sides fire in turn from one
/// cannon and one supply of balls, each for its own score and with its own power. Does nothing on boards without a
/// duel.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class BossBattleManager : Component
{
    private const float SecondsBeforeCoin = 0.1f;
    private const float CoinTextSeconds = 2f;

    /// <summary>With fewer balls left their number is told first, and then whose turn it is.</summary>
    private const int BallsUntold = 5;
    private const float TurnDelay = 1f;

    // Settings

    /// <summary>Set by a level that is a duel.</summary>
    public bool isBossBattleActive;

    public MasterPowersManager.MasterPowerID bossPowerID = MasterPowersManager.MasterPowerID.EVIL_ORVIK;

    /// <summary>Aims that the boss tries.</summary>
    public int shotRefinementIterations = 50;

    /// <summary>The boss takes the weakest aim that scores this part of the best one: less is easier to beat.</summary>
    public float shotRefinementQualityFraction = 0.7f;

    /// <summary>The window of those aims in degrees.</summary>
    [Within(0, 360)]
    public float maxDegreeRangeForShotRefinement = 360f;

    /// <summary>Seconds in which the boss turns the cannon.</summary>
    [Within(0.01, 10)]
    public float timeToSpendAiming = 2f;

    /// <summary>Factor for the points of style shots in a duel.</summary>
    public float styleShotMultiplier = 0.5f;

    [Within(0, 1)]
    public float probabilityPlayerGoesFirst = 0.6f;

    public BossBattleScriptedLossParameters scriptedLossParams = new();

    // Keys of texts; {MASTER} stands for the boss's name.

    public string playerWinsCoinFlipText = "BossBattleCoinFlipWin";
    public string playerLosesCoinFlipText = "BossBattleCoinFlipLoss";
    public string objectiveDescription = "ObjectiveDescriptionBossBattle";
    public string yourTurnText = "BossBattleYourTurn";
    public string bossTurnText = "BossBattleBossTurn";
    public string bossBonusText = "BossBattleBossBonus";

    // What the duel asks for, in place of the level's objective.

    /// <summary>The rival's medal unless a level says otherwise.</summary>
    public string? objectiveIconSprite;
    public Template? objectiveBannerIconTemplate;

    // State

    private MasterPower? _playerMasterPower;
    private int _greenPegsTouched;
    private bool _spawnGreenPegNextShot;
    private bool _isShotOpen;

    /// <summary>The coin has fallen.</summary>
    private bool _hasBegun;

    /// <summary>The cannon changed hands before the shot is set up; usually it does so afterwards.</summary>
    private bool _hasControlPassed;

    /// <summary>False without a duel.</summary>
    public bool isBossControllingShooter { get; private set; }

    /// <summary>Asked while a shot is set up: whether the boss will fire it.</summary>
    public bool BossWillBeControllingShooter() => isBossBattleActive && isBossControllingShooter == _hasControlPassed;

    /// <summary>False without a duel.</summary>
    public bool isScriptedLoss => isBossBattleActive && scriptedLossParams.isScriptedLoss;

    /// <summary>How many share the balls: two in a duel.</summary>
    public int sides => isBossBattleActive ? 2 : 1;

    /// <summary>The power on the player's side, also while the boss holds the cannon.</summary>
    public MasterPower? playerMasterPower => isBossBattleActive ? _playerMasterPower : Managers.masterPowersManager.currentMasterPower;

    /// <summary>Null without a duel, like the next one.</summary>
    public MasterPower? bossMasterPower { get; private set; }

    public ScoreManager? bossScoreManager { get; private set; }

    public bool playerWonCoinToss { get; private set; }

    public int aiTurnsRemaining { get; private set; }

    public int aiTurnsTaken { get; private set; }

    /// <summary>The cannon changed hands.</summary>
    public event Action? OnTurn;

    // Life cycle

    public override void OnStart()
    {
        if (!isBossBattleActive)
        {
            Enabled = false;
            return;
        }
        ApplyGameData();
        SecondaryTransform.ActivateSecondaryTransforms(Host, SecondaryTransform.Label.BOSS_BATTLE);
        MasterPowersManager powers = Managers.masterPowersManager;
        bossMasterPower = powers.GetMasterPower(bossPowerID);
        RefreshPlayerMasterPower();
        powers.OnMasterChanged += RefreshPlayerMasterPower;
        SharedManagers.abTestManager.RegisterTestable(this);
        Managers.pegManager.greenPegsCount = 1;
        bossScoreManager = Managers.playerScoreManager.AddForBoss();
        bossScoreManager.Enabled = false;
        BoardManager board = Managers.boardManager;
        board.OnBoardStart += ShowBalls;
        board.OnBoardStart += Prepare;
        board.OnStateChanged += OnBoardStateChanged;
        board.OnShotSetup += OnShotSetup;
        Managers.pegManager.OnPegTouched += OnPegTouched;
    }

    /// <summary>Counts the boss's turns, creates his figure and simulates a first flight ahead of time: in the middle of the duel that would hold up a frame.</summary>
    private void Prepare()
    {
        aiTurnsRemaining = Managers.boardManager.ballCount / 2;
        if (bossMasterPower is not null) Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()?.GetOrCreateCachedCharacter(bossMasterPower);
        Managers.shotRefinementManager.EvaluateShotAwesomeness();
    }

    /// <summary>The boss pulls the trigger in every frame; the cannon answers once a turn.</summary>
    public override void OnUpdate()
    {
        if (isBossControllingShooter) Managers.objectRegistry.activeShooter.Shoot(false, false);
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // Answers

    public string GetObjectiveDescription() => DialogManager.Localized(objectiveDescription);

    public float GetStyleShotMultiplier() => isBossBattleActive ? styleShotMultiplier : 1f;

    // The coin

    private void FlipCoinForFirstShot()
    {
        CoinFlip coin = Managers.objectRegistry.coinFlip;
        coin.alwaysWinFirstFlip = false;
        coin.outcomeProbabilityCallback = () => probabilityPlayerGoesFirst;
        coin.onCompleteCallback = OnCoinFell;
        coin.Activate(false);
    }

    private void OnCoinFell(bool isPlayerFirst)
    {
        playerWonCoinToss = isPlayerFirst;
        Managers.gameTextManager.ActivateGameText(
            DialogManager.Localized(isPlayerFirst ? playerWinsCoinFlipText : playerLosesCoinFlipText), Managers.boardManager.gameTextPosition, CoinTextSeconds,
            isPlayerFirst ? ObjectPoolManager.PoolType.GameText_CoinFlip : ObjectPoolManager.PoolType.GameText_CoinFlipLost);
        this.InvokeAsync(CoinTextSeconds, BeginFirstTurn);
    }

    private void BeginFirstTurn()
    {
        SwitchControl(playerWonCoinToss);
        SetUpForHolder(Managers.boardManager.BossCoinFlipComplete);
        Managers.objectRegistry.primaryShooter.DecrementRemainingBalls();
    }

    // Turns

    /// <summary>Gives the cannon to one side of a duel; without one the player keeps it.</summary>
    public void SwitchControl(bool toPlayer)
    {
        if (!isBossBattleActive) return;
        _hasBegun = true;
        ScoreManager player = Managers.playerScoreManager, boss = bossScoreManager!;
        (ScoreManager holder, ScoreManager other) = toPlayer ? (player, boss) : (boss, player);
        isBossControllingShooter = !toPlayer;
        other.Enabled = false;
        holder.FollowLadder(other);
        holder.Enabled = true;
        if ((toPlayer ? _playerMasterPower : bossMasterPower) is { } power) Managers.masterPowersManager.SetCurrentMaster(power.masterPowerID, false);
        if (isScriptedLoss && !toPlayer) ArmBoss();
        AnnounceTurn();
        Managers.soundManager.Turn(isBossControllingShooter);
        ShowBalls();
        OnTurn.Raise();
    }

    private void ArmBoss() => SetUpForHolder(() =>
    {
        bossMasterPower?.ActivatePower(null, null);
        bossMasterPower?.OnShotSetup();
    });

    /// <summary>Powers ask who fires next. During this set-up it is the side that already holds the cannon.</summary>
    private void SetUpForHolder(Action setUp)
    {
        _hasControlPassed = true;
        try
        {
            setUp();
        }
        finally
        {
            _hasControlPassed = false;
        }
    }

    private void AnnounceTurn()
    {
        float seconds = Managers.objectRegistry.scoreUI.scoreDisplayTime;
        if (isBossControllingShooter)
            Announce(DialogManager.Localized(bossTurnText).Replace("{MASTER}", bossMasterPower?.GetLocalizedName()), seconds, ObjectPoolManager.PoolType.GameText_GrimbulTurn);
        else
            Announce(DialogManager.Localized(yourTurnText), seconds, ObjectPoolManager.PoolType.GameText_YourTurn, Managers.boardManager.ballCount < BallsUntold ? TurnDelay : 0f);
    }

    private static void Announce(string text, float seconds, string pool, float delay = 0f) =>
        Managers.gameTextManager.Announce(text, Managers.boardManager.gameTextPosition, seconds, pool, delay);

    /// <summary>Both sides' shots to come; of an odd number whoever fires next has one more.</summary>
    private void ShowBalls()
    {
        ObjectRegistry registry = Managers.objectRegistry;
        int balls = Managers.boardManager.ballCount;
        string prefix = Managers.boardManager.ballCounterPrefix;
        (TextRenderer? holder, TextRenderer? other) = isBossControllingShooter
            ? (registry.bossBallCounterText, registry.yourBallCounterText)
            : (registry.yourBallCounterText, registry.bossBallCounterText);
        if (holder is not null) holder.Text = $"{prefix}{(balls + 1) / 2}";
        if (other is not null) other.Text = $"{prefix}{balls / 2}";
    }

    // Handlers

    /// <summary>Until the duel begins only the player's choice changes the Master.</summary>
    private void RefreshPlayerMasterPower()
    {
        if (!_hasBegun && Managers.masterPowersManager.currentMasterPower is { masterPowerID: not MasterPowersManager.MasterPowerID.NONE } chosen) _playerMasterPower = chosen;
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        switch (state)
        {
            case BoardManager.State.BeforeFirstShot when _playerMasterPower is null or { isBossPower: true }:
                ZDebug.LogError($"{Host.Scenes.CurrentName}: the duel doesn't begin, since the player has no Master of his own. Name one in the level's 'master' who isn't the rival.");
                break;
            case BoardManager.State.BeforeFirstShot:
                this.InvokeAsync(SecondsBeforeCoin, FlipCoinForFirstShot);
                break;
            case BoardManager.State.ReadyToShoot:
                _isShotOpen = true;
                break;
            // A shot that a rescue or a late burst continues is completed twice, but counts once.
            case BoardManager.State.ShotComplete when _isShotOpen:
                _isShotOpen = false;
                OnShotComplete();
                break;
        }
    }

    private void OnShotComplete()
    {
        if (isBossControllingShooter)
        {
            aiTurnsRemaining--;
            aiTurnsTaken++;
        }
        if (Managers.pegManager.redPegsTouchedThisShot == 0) TakePenalty();
    }

    /// <summary>The first green peg of a duel brings another one.</summary>
    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (peg.type == Peg.Type.Green && ++_greenPegsTouched == 1) _spawnGreenPegNextShot = true;
    }

    private void OnShotSetup()
    {
        if (!_spawnGreenPegNextShot) return;
        _spawnGreenPegNextShot = false;
        Managers.pegManager.ColorRandomPegs(Managers.pegManager.allPegsAndBricks, Peg.Type.Green, 1);
    }
}
