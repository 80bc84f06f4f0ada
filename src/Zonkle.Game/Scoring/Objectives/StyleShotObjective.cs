using Zonkle.Game.Board.Pegs;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Score a number of style shots of certain kinds.</summary>
public sealed class StyleShotObjective : LevelObjective
{
    private string _localizedDesc = "";

    public StyleShotsManager.StyleShot[] shotTypes = [];

    [Within(0, 100)]
    public int numberOfShotsRequired;

    /// <summary>The level is lost when the last orange and green peg is gone too soon.</summary>
    public bool failWhenNoColoredPegs;

    public override void OnCreate()
    {
        if (numberOfShotsRequired <= 0 || !GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetLevelStyleShotObjective(Managers.boardManager.levelDescriptiveName, out int? styleShots);
        if (styleShots is { } count) numberOfShotsRequired = count;
    }

    public override void OnStart()
    {
        if (shotTypes.Length == 0) return;
        Managers.styleShotsManager.OnStyleShot += OnStyleShot;
        _localizedDesc = Localized("ObjectiveDescriptionStyleShot", ("{COUNT}", GetGoalValue().ToString()), ("{SHOT_NAME}", ShotName(numberOfShotsRequired)));
        Managers.pegManager.OnCrumbleComplete += CheckIfStillPossible;
    }

    public override int GetGoalValue() => numberOfShotsRequired;

    public bool IsTrackingStyleShot(StyleShotsManager.StyleShot kind) => shotTypes.Contains(kind);

    public override string GetDescription() => _localizedDesc;

    public override string GetProgressRemainingText()
    {
        int remaining = numberOfShotsRequired - currentValue;
        return Localized("ObjectiveRemainingStyleShot", ("{SHOT_NAME}", ShotName(remaining)), ("{COUNT}", remaining.ToString()));
    }

    private string ShotName(int count) => StyleShotsManager.GetStyleShotName(shotTypes[0], count > 1);

    private void OnStyleShot(StyleShotsManager.StyleShot kind)
    {
        if (IsTrackingStyleShot(kind) || (StyleShotsManager.IsGreaterLongShot(kind) && IsTrackingStyleShot(StyleShotsManager.StyleShot.LongShot))) ModifyCurrentValue(1);
    }

    /// <summary>Whoever clears the board wins: as long as pegs are left, nothing is lost unless the level says so.</summary>
    private void CheckIfStillPossible()
    {
        PegManager pegs = Managers.pegManager;
        if (failWhenNoColoredPegs && !IsSatisfied() && pegs.redPegsAndBricks.Count + pegs.greenPegsAndBricks.Count == 0)
            Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonObjectiveImpossible);
    }
}
