namespace Zonkle.Game.Masters;

/// <summary>The duel against a Master of the computer's. Quiet on boards without one.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class BossBattleManager : Component
{
    public bool isBossBattleActive { get; private set; }

    public bool isBossControllingShooter { get; private set; }

    /// <summary>The story wants the player to lose this one.</summary>
    public bool isScriptedLoss { get; private set; }

    /// <summary>Where the cannon points in a scripted loss, in degrees, and how far around it the boss looks for a better aim.</summary>
    public float bossShotAngle;

    public float bossShotRefinementRange;

    /// <summary>Aims that the boss tries, the part of the best one's score that is good enough for it, and the window of those aims in degrees.</summary>
    public int shotRefinementIterations = 50;

    public float shotRefinementQualityFraction = 0.7f;
    public float maxDegreeRangeForShotRefinement = 60f;

    /// <summary>Seconds in which the boss turns the cannon.</summary>
    public float timeToSpendAiming = 1.5f;

    public IReadOnlyList<Template> lossDialogList { get; private set; } = [];

    public MasterPower? _playerMasterPower { get; private set; }

    public MasterPower? _bossMasterPower { get; private set; }

    public int aiTurnsRemaining { get; private set; }

    public int aiTurnsTaken { get; private set; }

    // What the duel asks for, in place of the level's objective.

    public string? objectiveIconSprite;
    public Template? objectiveBannerIconTemplate;

    public string GetObjectiveDescription() => SharedManagers.localizationManager.GetLocalizedString("ObjectiveDescriptionBossBattle");

    public void CompareScores() { }

    public void SwitchControl(bool toPlayer) { }
}
