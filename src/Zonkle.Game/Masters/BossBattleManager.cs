namespace Zonkle.Game.Masters;

/// <summary>The duel against a Master of the computer's. Quiet on boards without one.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BossBattleManager : Component
{
    /// <summary>Set by a level that is a duel.</summary>
    public bool isBossBattleActive;

    public MasterPowersManager.MasterPowerID bossPowerID = MasterPowersManager.MasterPowerID.EVIL_ORVIK;

    /// <summary>Where the cannon points in a scripted loss, in degrees, and how far around it the boss looks for a better aim.</summary>
    public float bossShotAngle;

    public float bossShotRefinementRange;

    /// <summary>Aims that the boss tries, the part of the best one's score that is good enough for it, and the window of those aims in degrees.</summary>
    public int shotRefinementIterations = 50;

    public float shotRefinementQualityFraction = 0.7f;
    public float maxDegreeRangeForShotRefinement = 60f;

    /// <summary>Seconds in which the boss turns the cannon.</summary>
    public float timeToSpendAiming = 1.5f;

    /// <summary>Part of the points of style shots that count in a duel.</summary>
    public float styleShotMultiplier = 0.5f;

    private MasterPower? _playerMasterPower;

    /// <summary>False without a duel.</summary>
    public bool isBossControllingShooter { get; private set; }

    /// <summary>The story wants the player to lose this one. False without a duel.</summary>
    public bool isScriptedLoss { get; private set; }

    public IReadOnlyList<Template> lossDialogList { get; private set; } = [];

    /// <summary>How many share the balls: two in a duel.</summary>
    public int sides => isBossBattleActive ? 2 : 1;

    /// <summary>The power on the player's side, also while the boss holds the cannon.</summary>
    public MasterPower? playerMasterPower => isBossBattleActive ? _playerMasterPower : Managers.masterPowersManager.currentMasterPower;

    /// <summary>Null without a duel.</summary>
    public MasterPower? bossMasterPower { get; private set; }

    public int aiTurnsRemaining { get; private set; }

    public int aiTurnsTaken { get; private set; }

    // What the duel asks for, in place of the level's objective.

    public string? objectiveIconSprite;
    public Template? objectiveBannerIconTemplate;

    public override void OnStart()
    {
        if (!isBossBattleActive) return;
        MasterPowersManager powers = Managers.masterPowersManager;
        this.InvokeWhenConditionIsTrue(() =>
        {
            _playerMasterPower = powers.currentMasterPower;
            bossMasterPower = powers.GetMasterPower(bossPowerID);
        }, () => powers.currentMasterPowerID != MasterPowersManager.MasterPowerID.NONE);
    }

    public float GetStyleShotMultiplier() => isBossBattleActive ? styleShotMultiplier : 1f;

    public string GetObjectiveDescription() => SharedManagers.localizationManager.GetLocalizedString("ObjectiveDescriptionBossBattle");

    /// <summary>Ends a duel by its scores, a tie for the player; false where there is none.</summary>
    public bool CompareScores()
    {
        if (!isBossBattleActive) return false;
        bool isWon = Managers.playerScoreManager.runningTotalScore >= (Managers.bossScoreManager?.runningTotalScore ?? 0);
        Managers.boardManager.OnLevelComplete(isWon, isWon ? BoardManager.WinReasonBeatAI : BoardManager.LoseReasonLostToAI);
        return true;
    }

    /// <summary>Gives the cannon to one side of a duel; without one the player keeps it.</summary>
    public void SwitchControl(bool toPlayer) { }
}
