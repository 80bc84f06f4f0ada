using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Elements.Movers;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Difficulty;

/// <summary>
/// Quietly helps a player who keeps losing a level and has never scored on it: a factor from 0 to 1, made of the lives
/// lost there, places green and orange pegs better and lets the cannon correct its aim a little.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class AdaptiveDifficultyManager : Component, ABTestable
{
    public enum IdealPegLocation { HIGHER = 0, LOWER = 1, IRRELEVANT = 2 }

    private const int MinLosses = 0;
    private const float MinExponent = float.MinValue;
    private const int MinIterations = 1;
    private const float MinAngle = 0f;
    private const float NotComputed = -1f;

    /// <summary>Share of the correction that is left while the player aims by an exact guide: there a shot must fly almost as the guide shows it.</summary>
    private const float ExactGuideAngleShare = 0.25f;

    private static readonly Func<Peg, float> SameWeight = static _ => 1f;

    // Settings

    [Within(0, 1000)]
    public int livesLostToStartAssistingPlayer = 6;

    [Within(0, 1000)]
    public int livesLostForMaxAssistance = 12;

    public IdealPegLocation bestGreenPegLocation = IdealPegLocation.HIGHER;
    public IdealPegLocation bestOrangePegLocation = IdealPegLocation.HIGHER;
    public float maxGreenWeightExponent = 4f;

    /// <summary>For players who need no help, whose green pegs are pushed to the worse height.</summary>
    public float maxBadGreenWeightExponent = 1.2f;

    public float maxOrangeWeightExponent = 1.5f;

    [Within(1, 1000)]
    public int maxShotRefinementIterations = 25;

    /// <summary>Degrees of the whole range around the aim.</summary>
    [Within(0, 90)]
    public float shotRefinementMaxAngle = 0.15f;

    // State

    private bool _shouldEnableShotRefinement;
    private float _playerAssistanceFactor = NotComputed;

    private string Level => Host.Scenes.CurrentName;

    // Life cycle

    public override void OnCreate() => SharedManagers.abTestManager.RegisterTestable(this);

    public override void OnStart()
    {
        Managers.objectRegistry.debugDisplay.StatusText += GetDebugStatusText;
        _shouldEnableShotRefinement = !Managers.bossBattleManager.isBossBattleActive && !LevelHasObjectsSimulationDoesntHandle();
        Managers.boardManager.OnShotSetup += SetupShotRefinement;
        SetupShotRefinement();
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // The factor

    public bool IsPlayerAssistanceAllowed() =>
        PersistedDataManager.instance.GetLevelMaxScore(Level) <= 0 && !Managers.bossBattleManager.isBossBattleActive;

    public float GetPlayerAssistanceFactor()
    {
        if (!IsPlayerAssistanceAllowed()) return 0f;
        if (_playerAssistanceFactor < 0f) _playerAssistanceFactor = ComputeFactor();
        return _playerAssistanceFactor;
    }

    private float ComputeFactor()
    {
        if (livesLostForMaxAssistance <= 0) return 1f;
        int lost = PersistedDataManager.instance.GetLivesLostOnLevel(Level) - livesLostToStartAssistingPlayer;
        int range = livesLostForMaxAssistance - livesLostToStartAssistingPlayer;
        if (range == 0) return lost < 0 ? 0f : 1f;
        return Math.Clamp((float)lost / range, 0f, 1f);
    }

    // Aim

    public void SetupShotRefinement()
    {
        Shooter shooter = Managers.objectRegistry.primaryShooter;
        if (!_shouldEnableShotRefinement)
        {
            shooter.shotRefinementIterationsTotal = 0;
            return;
        }
        int iterations = (int)(GetPlayerAssistanceFactor() * maxShotRefinementIterations);
        shooter.shotRefinementIterationsTotal = iterations;
        shooter.shotRefinementIterationsPerFrame = iterations;
        bool isGuideExact = Managers.masterPowersManager.superGuide?.reach.IsExact == true;
        shooter.playerShotRefinementAngularRange = shotRefinementMaxAngle * (isGuideExact ? ExactGuideAngleShare : 1f);
    }

    /// <summary>Whether the level holds things that move or react in ways that a simulated shot doesn't know. The debug display tells it.</summary>
    public bool LevelHasObjectsSimulationDoesntHandle()
    {
        SceneManager scene = Host.Scenes;
        string? kind =
            scene.FindComponent<TimeBomb>() is not null ? "time bombs"
            : scene.FindComponents<EggHatcher>().Exists(egg => egg.isDynamicPhysicsObject) ? "dynamic eggs"
            : scene.FindComponent<DroppableThing>() is not null ? "dynamic gems"
            : scene.FindComponent<FirePit>() is not null ? "fire pits"
            : scene.FindComponents<Shooter>().Count > 1 ? "secondary cannons"
            : scene.FindComponents<Mover>().Exists(mover => mover.Enabled) ? "movers"
            : null;
        Managers.objectRegistry.debugDisplay.StatusText += () => kind is null
            ? $"Shot refinement iterations: {Managers.objectRegistry.primaryShooter.shotRefinementIterationsTotal}"
            : "Shot refinement disabled: simulation doesn't properly handle " + kind;
        return kind is not null;
    }

    // Pegs

    /// <summary>Tells the colouring where green and orange pegs should rather lie.</summary>
    public void SetPegWeightFunctions()
    {
        float factor = GetPlayerAssistanceFactor();
        if (!IsPlayerAssistanceAllowed())
        {
            ZDebug.Log("No player assistance effect on pegs is active");
            return;
        }
        IdealPegLocation greenLocation = factor > 0.5f ? bestGreenPegLocation : GetWorstPegLocation(bestGreenPegLocation);
        float greenStrength = factor < 0.5f ? 1f - Math.Clamp(2f * factor, 0f, 1f) : Math.Clamp((factor - 0.5f) * 2f, 0f, 1f);
        float greenExponent = factor < 0.5f ? maxBadGreenWeightExponent : maxGreenWeightExponent;
        ZDebug.Log(FormattableString.Invariant($"Green pegs are pushed {greenLocation} by a factor of {greenStrength} and exponent {greenExponent}"));
        Managers.pegManager.greenPegWeightFunction = GeneratePegWeightFunction(greenLocation, greenStrength, greenExponent);
        Managers.pegManager.orangePegWeightFunction = GeneratePegWeightFunction(bestOrangePegLocation, factor, maxOrangeWeightExponent);
    }

    /// <summary>Weights from 0 to 1 by height: the more strongly a height is preferred, the fewer pegs lie elsewhere.</summary>
    public static Func<Peg, float> GeneratePegWeightFunction(IdealPegLocation idealLocation, float preferenceStrength, float maxExponent)
    {
        // Only pegs on the board: a closed scallop keeps its own far below, and measured against those all others would lie at one height.
        List<Peg> pegs = PegManager.FindPegsOnBoard(Managers.pegManager.allPegsAndBricks);
        if (idealLocation is not (IdealPegLocation.HIGHER or IdealPegLocation.LOWER) || pegs.Count == 0) return SameWeight;
        float minY = pegs.Min(peg => peg.Node.Position.Y);
        float range = pegs.Max(peg => peg.Node.Position.Y) - minY;
        // Pegs in one row have no height to prefer.
        if (range == 0f) return SameWeight;
        double exponent = maxExponent * Math.Clamp(preferenceStrength, 0f, 1f);
        return peg =>
        {
            float height = Math.Clamp((peg.Node.Position.Y - minY) / range, 0f, 1f);
            return (float)Math.Pow(idealLocation == IdealPegLocation.HIGHER ? height : 1f - height, exponent);
        };
    }

    public static IdealPegLocation GetWorstPegLocation(IdealPegLocation bestLocation) => bestLocation switch
    {
        IdealPegLocation.HIGHER => IdealPegLocation.LOWER,
        IdealPegLocation.LOWER => IdealPegLocation.HIGHER,
        _ => IdealPegLocation.IRRELEVANT,
    };

    // Debug display

    public string GetDebugStatusText()
    {
        string text = $"Lives lost this level: {PersistedDataManager.instance.GetLivesLostOnLevel(Level)}";
        if (_shouldEnableShotRefinement)
            text += $"\nLives lost to start assistance: {livesLostToStartAssistingPlayer}\nLives lost for max assistance: {livesLostForMaxAssistance}";
        return text + FormattableString.Invariant(
            $"\nPlayer assistance factor: {GetPlayerAssistanceFactor()}\nIdeal green peg location: {bestGreenPegLocation}\nIdeal orange peg location: {bestOrangePegLocation}");
    }

    // Tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        foreach ((string name, string value) in variables)
        {
            switch (name)
            {
                case "adaptive_difficulty_min_losses" when ABTestManager.TryConvertValueAbsolute(value, ref livesLostToStartAssistingPlayer, MinLosses):
                case "adaptive_difficulty_max_losses" when ABTestManager.TryConvertValueAbsolute(value, ref livesLostForMaxAssistance, MinLosses):
                    _playerAssistanceFactor = NotComputed;
                    break;
                case "adaptive_difficulty_green_peg_exponent":
                    ABTestManager.TryConvertValueAbsolute(value, ref maxGreenWeightExponent, MinExponent);
                    break;
                case "adaptive_difficulty_bad_green_peg_exponent":
                    ABTestManager.TryConvertValueAbsolute(value, ref maxBadGreenWeightExponent, MinExponent);
                    break;
                case "adaptive_difficulty_orange_peg_exponent":
                    ABTestManager.TryConvertValueAbsolute(value, ref maxOrangeWeightExponent, MinExponent);
                    break;
                case "adaptive_difficulty_shot_refinement_max_iterations":
                    ABTestManager.TryConvertValueAbsolute(value, ref maxShotRefinementIterations, MinIterations);
                    break;
                case "adaptive_difficulty_shot_refinement_max_angle_degrees":
                    ABTestManager.TryConvertValueAbsolute(value, ref shotRefinementMaxAngle, MinAngle);
                    break;
            }
        }
    }
}
