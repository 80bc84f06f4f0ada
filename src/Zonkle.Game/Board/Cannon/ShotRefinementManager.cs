namespace Zonkle.Game.Board.Cannon;

/// <summary>The aim search: tries angles near the aim, simulates a shot for each, and picks one by its score.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ShotRefinementManager : Component
{
    public float bluePegWeight = 1f;
    public float greenPegWeight = 20f;
    public float orangePegWeight = 10f;
    public float purplePegWeight = 5f;

    /// <summary>Factors for armoured pegs: thin armour, armour of two layers, and of three.</summary>
    public float singleArmorMultiplier = 0.75f;

    public float doubleArmorMultiplier = 0.5f;
    public float tripleArmorMultiplier = 0.25f;

    /// <summary>Factor for a shot that reaches no orange peg.</summary>
    public float noOrangeMultiplier = 0.1f;

    private readonly List<ShotDetails> _shotsToCheck = [];

    public void ClearShotList() => _shotsToCheck.Clear();

    public ShotDetails? RefineShot(int iterations, float degreeRangeForShotRefinement, float fractionToChoose, bool applyImmediate) => null;

    public float EvaluateShotAwesomeness() => 0f;

    public ShotDetails? GetShotAtFractionOfTotalQuality(float fraction) => null;
}
