using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// The aim search: tries angles near the cannon's aim, flies a ball for each, scores it by the pegs it would touch and
/// picks one. The player gets the best, the boss a weaker one.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class ShotRefinementManager : Component
{
    private const float SimulatedSeconds = 5f;
    private const int SimulatedCollisions = 100;

    // Settings

    public float bluePegWeight = 1f;
    public float greenPegWeight = 20f;
    public float orangePegWeight = 10f;
    public float purplePegWeight = 5f;

    /// <summary>Factors for pegs that need one more hit, two more, and three more.</summary>
    public float singleArmorMultiplier = 0.75f;

    public float doubleArmorMultiplier = 0.5f;
    public float tripleArmorMultiplier = 0.25f;

    /// <summary>Factor for a shot that reaches no orange peg without armour.</summary>
    public float noOrangeMultiplier = 0.1f;

    // State

    private readonly List<ShotDetails> _shotsToCheck = [];
    private readonly HashSet<IPhysOwner?> _collisionObjectSet = [];
    private readonly List<DromVector2> _collisionPoints = [];

    public void ClearShotList() => _shotsToCheck.Clear();

    /// <summary>Tries more aims and picks one of all since the list was cleared.</summary>
    /// <param name="iterations">Aims to try.</param>
    /// <param name="degreeRangeForShotRefinement">The whole window around the cannon's aim.</param>
    /// <param name="fractionToChoose">1 for the best shot, less for a weaker one.</param>
    /// <param name="applyImmediate">Turns the cannon to the pick; otherwise it stays as it was.</param>
    public ShotDetails? RefineShot(int iterations, float degreeRangeForShotRefinement, float fractionToChoose, bool applyImmediate)
    {
        Shooter shooter = Managers.objectRegistry.activeShooter;
        Node barrel = shooter.rotationPoint;
        float before = barrel.Angle;
        float aim = Shooter.ToSigned(before);
        for (int i = 0; i < iterations; i++)
        {
            float lowest = MathF.Max(aim - 0.5f * degreeRangeForShotRefinement, -shooter.maxRotationDegrees);
            float highest = MathF.Min(aim + 0.5f * degreeRangeForShotRefinement, shooter.maxRotationDegrees);
            float angle = Random.Range(lowest, highest);
            barrel.Angle = angle;
            _shotsToCheck.Add(new ShotDetails { angle = angle, quality = EvaluateShotAwesomeness() });
        }
        ShotDetails? pick = GetShotAtFractionOfTotalQuality(fractionToChoose);
        barrel.Angle = before;
        if (applyImmediate) pick?.Apply(shooter);
        return pick;
    }

    /// <summary>The score of a shot with the present aim.</summary>
    public float EvaluateShotAwesomeness()
    {
        _collisionPoints.Clear();
        _collisionObjectSet.Clear();
        // The guide's own step: the search judges the flight that the guide shows, also while the board runs fast forward.
        float dt = Clock.FixedDelta * Managers.physLibManager.defaultTimeStepMultiplier;
        int slidePegCount = 0;
        Managers.objectRegistry.activeShooter.SimulateOneBall(
            false, dt, SimulatedSeconds, SimulatedCollisions, _collisionPoints, _collisionObjectSet, ref slidePegCount, true, null);

        float sum = 0f;
        bool reachesOrange = false;
        foreach (IPhysOwner? owner in _collisionObjectSet)
        {
            if (owner is FirePit) break;
            if (owner is not Peg peg) continue;
            bool isArmored = peg.IsArmored;
            if (peg.type == Peg.Type.Red && !isArmored) reachesOrange = true;
            sum += Weight(peg.type) * (isArmored ? ArmorFactor(peg.armorType) : 1f);
        }
        return reachesOrange ? sum : sum * noOrangeMultiplier;
    }

    /// <summary>The weakest shot that still reaches a fraction of the best one's score; the earliest among equals.</summary>
    public ShotDetails? GetShotAtFractionOfTotalQuality(float fraction)
    {
        if (_shotsToCheck.Count == 0)
        {
            ZDebug.LogError("Calculated shot list is empty");
            return null;
        }
        float best = 0f;
        foreach (ShotDetails shot in _shotsToCheck) best = MathF.Max(best, shot.quality);
        float threshold = best * fraction;
        ShotDetails pick = _shotsToCheck[0];
        foreach (ShotDetails shot in _shotsToCheck)
        {
            bool isBetter = pick.quality >= threshold
                ? shot.quality < pick.quality && shot.quality >= threshold
                : shot.quality > pick.quality;
            if (isBetter) pick = shot;
        }
        return pick;
    }

    private float Weight(Peg.Type type) => type switch
    {
        Peg.Type.Default => bluePegWeight,
        Peg.Type.Red => orangePegWeight,
        Peg.Type.Green => greenPegWeight,
        Peg.Type.Purple => purplePegWeight,
        _ => 0f,
    };

    private float ArmorFactor(Peg.ArmorType armor) => armor switch
    {
        Peg.ArmorType.Goop or Peg.ArmorType.HalfArmor => singleArmorMultiplier,
        Peg.ArmorType.GoopedHalfArmor or Peg.ArmorType.FullArmor => doubleArmorMultiplier,
        Peg.ArmorType.GoopedFullArmor => tripleArmorMultiplier,
        _ => 1f,
    };
}
