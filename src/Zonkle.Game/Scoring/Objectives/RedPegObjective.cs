/*
 * Counts touches of pegs of type Red against the number that the peg manager gives. A tunable may
 * replace that number in OnCreate, which has to happen before OnStart puts the goal into the
 * description. ObjectivesManager takes this objective in when it is marked as the default and no
 * other applies.
 */
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Scoring.Objectives;

/// <summary>Hit every orange peg. Applies when nothing else does.</summary>
public sealed class RedPegObjective : LevelObjective
{
    private const string DescriptionStringKey = "ObjectiveDescriptionOrangePegs";

    private string _localizedDesc = "";

    public Template? highlightEffectTemplate;

    public override void OnCreate()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetLevelRegPegObjective(Managers.boardManager.levelDescriptiveName, out int? orangePegs);
        if (orangePegs is { } count) Managers.pegManager.redPegsCount = count;
    }

    public override void OnStart()
    {
        Managers.pegManager.OnPegTouched += OnPegTouched;
        // The text is built once, so it keeps the goal as it is at this moment.
        _localizedDesc = Localized(DescriptionStringKey, ("{COUNT}", GetGoalValue().ToString()));
    }

    /// <summary>
    /// The actual count wins as soon as it isn't 0. With redPegsCount 25 the goal is 25 at first,
    /// and 23 once the actual count says 23.
    /// </summary>
    public override int GetGoalValue() =>
        Managers.pegManager.actualInitialRedPegsCount is var actual and not 0 ? actual : Managers.pegManager.redPegsCount;

    /// <summary>
    /// ForceActive doesn't change this answer, as the flag isn't looked at here.
    /// </summary>
    public override bool IsActive() => false;

    public override string GetDescription() => _localizedDesc;

    public override string GetProgressRemainingText() =>
        Remaining(GetGoalValue() - currentValue, "ObjectiveRemainingSingleOrangePegs", "ObjectiveRemainingPluralOrangePegs");

    /// <summary>The orange pegs pulse one after the other, from the top down.</summary>
    public override void HighlightObjective()
    {
        ShadeLevelForObjectiveHighlight();
        List<Peg> pegs = [.. Managers.pegManager.redPegsAndBricks.OrderByDescending(static peg => peg.Node.Position.Y)];
        for (int i = 0; i < pegs.Count; i++)
        {
            Peg peg = pegs[i];
            // The starts spread evenly over highlightLength: 3 pegs in 0.6 seconds begin at 0, 0.2
            // and 0.4. With no pegs the loop doesn't run, so nothing is divided by zero.
            this.InvokeAsync(i * (highlightLength / pegs.Count), () => Highlight(peg));
        }
    }

    private void Highlight(Peg peg)
    {
        // The call comes delayed, and the peg may have gone since the list was made.
        if (peg.Alive() is null || peg.IsRemoved) return;
        if (highlightEffectTemplate is { } effect) Managers.effectManager.PlayParticleEffect(effect, peg.Node.Position, null, peg.Node);
        peg.SpawnPulse(false);
    }

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        if (peg.type == Peg.Type.Red) ModifyCurrentValue(1);
    }
}
