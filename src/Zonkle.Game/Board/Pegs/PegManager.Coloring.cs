using Zonkle.Game.Board.Difficulty;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// Which pegs are orange, green and purple. One seed decides the whole board: all draws come from the rules' generator
/// in a fixed order.
/// </summary>
public sealed partial class PegManager : ABTestable
{
    public const string ABTestVariableGreenPegCount = "green_peg_count";
    public const string ABTestVariableSeedBucketProgression = "seed_bucket_progression";
    private const int MinGreenPegCount = 0;
    private const int NoBucket = -1;

    public static readonly Func<Peg, float> defaultWeightFunction = static _ => 1f;

    // Settings

    /// <summary>Random seeds stay below this; with 2 a level always looks the same.</summary>
    [Within(2, int.MaxValue)]
    public int maxRandomSeed = 100;

    public SeedBucketTest[] seedBucketTests = [];

    [Within(0, 999)]
    public int redPegsCount = 25;

    [Within(0, 999)]
    public int greenPegsCount = 2;

    /// <summary>Which pegs are purple is chosen anew for every shot.</summary>
    [Within(0, 999)]
    public int purplePegsCount = 1;

    /// <summary>Pegs that get jelly at the start.</summary>
    [Within(0, 999)]
    public int armoredPegsCount;

    /// <summary>In world units.</summary>
    [Within(0, 20)]
    public float minDistanceBetweenRedPegs;

    [Within(0, 20)]
    public float minDistanceBetweenGreenPegs = 2f;

    public PegGroupParams AGroupParameters = new();
    public PegGroupParams BGroupParameters = new();
    public PegGroupParams CGroupParameters = new();
    public PegGroupParams DGroupParameters = new();

    // State

    private PegGroupParams[] _pegGroupParams = [];
    private string _seedBucketTestName = "";
    private bool _randomizedPegs;
    private bool _selectPurplePegsNextShot;

    public Func<Peg, float> greenPegWeightFunction { get; set; } = defaultWeightFunction;

    public Func<Peg, float> orangePegWeightFunction { get; set; } = defaultWeightFunction;

    public Func<Peg, float> purplePegWeightFunction { get; set; } = defaultWeightFunction;

    /// <summary>The pegs have their opening colours: the first shot waits for this.</summary>
    public bool isBoardColored { get; private set; }

    /// <summary>The seed bucket in use; -1 for none.</summary>
    public int chosenSeedBucketIndex { get; private set; } = NoBucket;

    /// <summary>The orange pegs that the board began with, and those that have appeared since.</summary>
    public int actualInitialRedPegsCount { get; private set; }

    // Seed

    /// <summary>Colours the board, once the service that may choose the seed has answered or there is none.</summary>
    public void RandomizePegs() => DynamicDifficulty.AskForSeed(Host, ColorWithSeed);

    private void ColorWithSeed(int? seed)
    {
        // The player may have left the level meanwhile.
        if (this.Alive() is null) return;
        if (seed is { } given)
        {
            Random.Seed = given;
            ZDebug.Log("Successfully received the following seed from DDA: " + given);
        }
        else
        {
            UseOwnSeed();
        }
        ColorBoard();
        isBoardColored = true;
        ZDebug.Log("end of RandomizePegs() seed is " + Random.Seed);
    }

    private void UseOwnSeed()
    {
        ZDebug.Log("Generating random seed");
        Random.Seed = unchecked((int)Clock.LocalNow.Ticks);
        if (seedBucketTests.Length == 0 || _seedBucketTestName.Length == 0)
        {
            Random.Seed = Random.Range(1, maxRandomSeed);
            ZDebug.Log("No seed bucket progression specified, generated fully random seed " + Random.Seed);
            return;
        }
        if (Array.Find(seedBucketTests, test => test.testName == _seedBucketTestName) is not { } chosen) return;
        int attempt = PersistedDataManager.instance.GetLivesLostOnLevel(Host.Scenes.CurrentName) + 1;
        int index = Array.FindLastIndex(chosen.progression, bucket => bucket.attemptThreshold <= attempt);
        if (index < 0 || chosen.progression[index] is not { seedChoices.Length: > 0 } bucket) return;
        chosenSeedBucketIndex = index;
        Random.Seed = bucket.seedChoices[Random.Range(0, bucket.seedChoices.Length)];
        ZDebug.Log($"Random seed chosen from bucket: test name {chosen.testName}; for attempt # {attempt} using threshold {bucket.attemptThreshold} and chose seed {Random.Seed}");
    }

    // The board

    private void ColorBoard()
    {
        if (Managers.curatedRandomnessManager.refillPegs)
        {
            Managers.curatedRandomnessManager.RandomizeBoard(_allPegsAndBricks, false);
            ResetPegLists();
            SelectPurplePegs();
            return;
        }
        Managers.adaptiveDifficultyManager.SetPegWeightFunctions();
        _randomizedPegs = true;
        if (_allPegsAndBricks.Count == 0) return;

        List<Peg> pegList = [.. _allPegsAndBricks];
        ForceColorGreenAndOrangePegs(pegList, out int forcedGreen, out int forcedOrange);
        int maxOrange = redPegsCount - forcedOrange;
        int maxGreen = greenPegsCount - forcedGreen;
        for (int group = 0; group < _groupedPegs.Length; group++)
        {
            maxGreen = ColorMinimumPegsInGroup(_groupedPegs[group], _pegGroupParams[group], Peg.Type.Green, maxGreen);
            maxOrange = ColorMinimumPegsInGroup(_groupedPegs[group], _pegGroupParams[group], Peg.Type.Red, maxOrange);
        }
        ColorRandomPegs(pegList, Peg.Type.Green, maxGreen, minDistanceBetweenGreenPegs, greenPegWeightFunction);
        ColorRandomPegs(pegList, Peg.Type.Red, maxOrange, minDistanceBetweenRedPegs, orangePegWeightFunction);
        SelectSecretPeg(false);
        ResetPegLists();
        actualInitialRedPegsCount = _redPegs.Count;
        SelectPurplePegs();
        SelectArmoredPegs();
    }

    public static void ForceColorGreenAndOrangePegs(IReadOnlyList<Peg> pegList, out int forcedGreen, out int forcedOrange)
    {
        forcedGreen = forcedOrange = 0;
        foreach (Peg peg in pegList)
        {
            if (peg.IsBonusPeg) continue;
            if (peg.greenStatus == Peg.AllowedState.Forced)
            {
                peg.type = Peg.Type.Green;
                forcedGreen++;
            }
            else if (peg.orangeStatus == Peg.AllowedState.Forced)
            {
                peg.type = Peg.Type.Red;
                forcedOrange++;
            }
        }
    }

    /// <summary>Gives a group its minimum of a colour out of what the board has left, and answers what is left then.</summary>
    public int ColorMinimumPegsInGroup(IReadOnlyList<Peg> pegList, PegGroupParams groupParams, Peg.Type pegColor, int maxPegs)
    {
        if (pegList.Count == 0) return maxPegs;
        (Func<Peg, float> weight, float distance) = pegColor switch
        {
            Peg.Type.Red => (orangePegWeightFunction, minDistanceBetweenRedPegs),
            Peg.Type.Green => (greenPegWeightFunction, minDistanceBetweenGreenPegs),
            _ => (defaultWeightFunction, 0f),
        };
        int wanted = groupParams.GetMinPegsForColor(pegColor);
        if (maxPegs < wanted)
        {
            ZDebug.LogWarning("Can't color all the pegs required in the groups");
            wanted = maxPegs;
        }
        return maxPegs - ColorRandomPegs(pegList, pegColor, wanted, distance, weight);
    }

    /// <summary>Colours blue pegs at random by weight, apart from each other and from those that have the colour already.</summary>
    public int ColorRandomPegs(
        IReadOnlyList<Peg> pegList, Peg.Type pegType, int numberToColor, float minDistanceBetweenPegs = 0f, Func<Peg, float>? weightFunction = null)
    {
        if (numberToColor <= 0 || pegList.Count == 0) return 0;
        List<Peg> colored = [.. pegList.Where(peg => peg.type == pegType)];
        List<Peg> newlyColored = [];
        List<Peg> candidates = [.. pegList.Where(peg => peg.Alive() is not null && peg.type == Peg.Type.Default && CanPegBeColored(peg, pegType))];
        while (newlyColored.Count < numberToColor)
        {
            if (minDistanceBetweenPegs > 0f) candidates.RemoveAll(IsTooNear);
            if (candidates.Count == 0)
            {
                ZDebug.LogWarning("No pegs left to color " + pegType);
                break;
            }
            Peg chosen = ZMMathUtils.WeightedSelect(candidates, weightFunction ?? defaultWeightFunction);
            chosen.type = pegType;
            colored.Add(chosen);
            newlyColored.Add(chosen);
            candidates.Remove(chosen);
            UpdateGroupPegColorCounts(chosen);
            candidates.RemoveAll(peg => !CanPegBeColored(peg, pegType));
        }
        OnPegsColored.Raise(newlyColored, pegType);
        return newlyColored.Count;

        bool IsTooNear(Peg peg) => colored.Exists(other =>
            Vector3.DistanceSquared(peg.Node.Position, other.Node.Position) < minDistanceBetweenPegs * minDistanceBetweenPegs);
    }

    /// <summary>Whether the peg's own permissions and its group's quota let it have a colour.</summary>
    public bool CanPegBeColored(Peg peg, Peg.Type type)
    {
        bool isForced = peg.greenStatus == Peg.AllowedState.Forced || peg.purpleStatus == Peg.AllowedState.Forced || peg.orangeStatus == Peg.AllowedState.Forced;
        Peg.AllowedState? status = type switch
        {
            Peg.Type.Red => peg.orangeStatus,
            Peg.Type.Green => peg.greenStatus,
            Peg.Type.Purple => peg.purpleStatus,
            _ => null,
        };
        if (isForced) return status == Peg.AllowedState.Forced;
        if (status is null) return type == Peg.Type.Default;
        return status != Peg.AllowedState.Disallowed && (type == Peg.Type.Purple || CanPegsGroupHaveMoreOfColor(peg, type));
    }

    public bool CanPegsGroupHaveMoreOfColor(Peg peg, Peg.Type type) =>
        peg.pegGroup == Peg.PegGroup.None || _pegGroupParams[(int)peg.pegGroup - 1].CurrentColorCountIsLessThanMax(type);

    private void UpdateGroupPegColorCounts(Peg peg)
    {
        if (peg.pegGroup != Peg.PegGroup.None) _pegGroupParams[(int)peg.pegGroup - 1].IncrementPegCountForColor(peg.type);
    }

    /// <summary>Sorts the board's pegs anew by colour and armour; the purple ones stay as they are listed.</summary>
    public void ResetPegLists()
    {
        _redPegs.Clear();
        _greenPegs.Clear();
        _defaultPegs.Clear();
        _armoredPegs.Clear();
        foreach (Peg peg in _allPegsAndBricks)
        {
            if (peg.type != Peg.Type.Purple) ListOfColor(peg.type)?.Add(peg);
            if (peg.IsArmored) _armoredPegs.Add(peg);
        }
    }

    // Purple pegs and goop

    /// <summary>Moves the purple pegs: those of the last shot can't be drawn again, unless they are forced.</summary>
    public void SelectPurplePegs()
    {
        // A refill may have given some of them another colour meanwhile.
        List<Peg> previous = _purplePegs.FindAll(static peg => peg.type == Peg.Type.Purple);
        foreach (Peg peg in previous) peg.type = Peg.Type.Default;

        int forced = 0;
        foreach (Peg peg in _allPegsAndBricks)
        {
            if (peg.purpleStatus != Peg.AllowedState.Forced) continue;
            peg.type = Peg.Type.Purple;
            forced++;
        }
        ColorRandomPegs(_defaultPegs, Peg.Type.Purple, purplePegsCount - forced, 0f, purplePegWeightFunction);
        _purplePegs.Clear();
        foreach (Peg peg in _allPegsAndBricks)
        {
            if (peg.type != Peg.Type.Purple) continue;
            _purplePegs.Add(peg);
            _defaultPegs.Remove(peg);
        }
        _defaultPegs.AddRange(previous.Where(peg => peg.type != Peg.Type.Purple));
    }

    /// <summary>Gives jelly to pegs without armour. Armoured pegs stand at the end of the board's list from then on.</summary>
    public void SelectArmoredPegs()
    {
        _allPegsAndBricks.RemoveAll(_armoredPegs.Contains);
        for (int i = 0; i < armoredPegsCount && _allPegsAndBricks.Count > 0; i++)
        {
            int index = Random.Range(0, _allPegsAndBricks.Count);
            Peg peg = _allPegsAndBricks[index];
            peg.SetArmored(Peg.ArmorType.Goop, true);
            _armoredPegs.Add(peg);
            _allPegsAndBricks.RemoveAt(index);
        }
        _allPegsAndBricks.AddRange(_armoredPegs);
    }

    /// <summary>The bare pegs to which a refill may give armour.</summary>
    public static List<Peg> FindRandomizablePegs(IReadOnlyList<Peg> pegList) =>
        [.. pegList.Where(static peg => peg.Alive() is not null && !peg.IsBonusPeg && peg.canRefill && !peg.IsArmored)];

    // Tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        foreach ((string name, string value) in variables)
        {
            if (name == ABTestVariableGreenPegCount) ABTestManager.TryConvertValueAbsolute(value, ref greenPegsCount, MinGreenPegCount);
            else if (name == ABTestVariableSeedBucketProgression && Array.Exists(seedBucketTests, test => test.testName == value)) _seedBucketTestName = value;
        }
    }
}
