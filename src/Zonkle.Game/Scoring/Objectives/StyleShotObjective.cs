/*
 * Counts style shots of the listed kinds against a required number. OnCreate may take that number
 * from a tunable, before OnStart writes it into the description and subscribes. After pegs have
 * crumbled, CheckIfStillPossible weighs what is still needed against the pegs left and ends the
 * level as lost when it can't be reached.
 */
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

    /// <summary>Without orange and green pegs no such shot is possible any more.</summary>
    public bool failWhenNoColoredPegs;

    public override void OnCreate()
    {
        // A level that requires no shots is left alone, so a tunable can't switch the objective
        // on.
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

    /// <summary>
    /// LooseTargetsObjective asks this too, and is inactive while its rival shot is tracked here.
    /// </summary>
    public bool IsTrackingStyleShot(StyleShotsManager.StyleShot kind) => shotTypes.Contains(kind);

    public override string GetDescription() => _localizedDesc;

    public override string GetProgressRemainingText()
    {
        int remaining = numberOfShotsRequired - currentValue;
        return Localized("ObjectiveRemainingStyleShot", ("{SHOT_NAME}", ShotName(remaining)), ("{COUNT}", remaining.ToString()));
    }

    /// <summary>
    /// Names the first kind alone, even if several count, so shotTypes must not be empty.
    /// </summary>
    private string ShotName(int count) => StyleShotsManager.GetStyleShotName(shotTypes[0], count > 1);

    private void OnStyleShot(StyleShotsManager.StyleShot kind)
    {
        if (IsTrackingStyleShot(kind)) ModifyCurrentValue(1);
    }

    private void CheckIfStillPossible()
    {
        // Pegs may also be cleared while a ball flies, which can still score on those that are left.
        if (!Managers.boardManager.isShotComplete) return;
        int needed = GetGoalValue() - currentValue;
        // With nothing more needed the objective is met, and running out of pegs no longer loses
        // the level.
        if (needed > 0 && !IsStillPossible(needed)) Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonObjectiveImpossible);
    }

    private bool IsStillPossible(int needed)
    {
        PegManager pegs = Managers.pegManager;
        // Only orange and green count as coloured here; purple pegs are taken into account
        // separately for long shots.
        int coloured = pegs.redPegsAndBricks.Count + pegs.greenPegsAndBricks.Count;
        if (failWhenNoColoredPegs && coloured == 0) return false;

        if (IsTrackingStyleShot(StyleShotsManager.StyleShot.LongShot))
        {
            int all = pegs.allPegsAndBricks.Count;
            int uncoloured = Math.Max(0, all - coloured - pegs.purplePegsCount);
            // What remains on the right are the coloured and purple pegs, and there must be more
            // of them than shots needed. With 10 pegs, 3 coloured and 1 purple, 6 are uncoloured
            // and 4 remain: 3 shots pass, 4 don't.
            if (needed >= all - uncoloured) return false;
        }

        // Without slide groups the slide check is left out and the answer is yes.
        if (!pegs.HasSlideGroups()) return true;
        int threshold = IsTrackingStyleShot(StyleShotsManager.StyleShot.ExtremeSlide) ? Managers.styleShotsManager.extremeSlidePegCount
            : IsTrackingStyleShot(StyleShotsManager.StyleShot.MegaExtremeSlide) ? Managers.styleShotsManager.megaExtremeSlidePegCount
            : 0;
        // A threshold of 0 means that neither slide kind is tracked. If both are, the one for
        // ExtremeSlide is used.
        return threshold == 0 || pegs.GetNumSlidesPossible(threshold) >= needed;
    }
}
