/*
 * Chooses at random which pegs of a list turn orange or green and which get armour, within limits
 * set by the level, by tunables or by test variables. Before a shuffle, ClearBoardColors turns the
 * board blue and remembers how many orange pegs there were and what armour they wore.
 * RandomizeBoard then colours the pegs, gives that armour back and adds new armour up to the
 * maximum. What a refill brought is summed up in _added.
 */
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Board.Pegs;

/// <summary>How many refilled pegs become orange and green, and which wear armour.</summary>
public sealed partial class CuratedRandomnessManager : ABTestable
{
    // Settings: pegs of a refill; the opening board gets the maximum of each colour

    [Within(0, 999)]
    public int minRedPegs;

    /// <summary>
    /// Can itself be drawn. It also limits the orange pegs on the board when pegs aren't shuffled
    /// at every shot.
    /// </summary>
    [Within(0, 999)]
    public int maxRedPegs;

    /// <summary>This many of the level's orange pegs come only when the others are gone.</summary>
    [Within(0, 999)]
    public int reserveRedPegs;

    [Within(0, 999)]
    public int minGreenPegs;

    [Within(0, 999)]
    public int maxGreenPegs;

    /// <summary>
    /// Meant to hold one entry for each kind of armour: GetArmorParametersForType returns the first
    /// match and appends an entry only if there is none.
    /// </summary>
    public List<ArmorParameters> armorSettings = [];

    // State

    private readonly List<Peg> _pegsToRandomize = [];

    /// <summary>Orange pegs of the last colouring that were neither touched nor removed since.</summary>
    private int _redPegCount;

    /// <summary>The orange pegs on the board before a shuffle: at least as many are there afterwards.</summary>
    private int _redPegsLastShot;
    private RefillCount _added;

    // Actions

    /// <summary>Colours pegs and gives some of them armour; without randomness, as for the opening board, each colour gets its maximum.</summary>
    public void RandomizeBoard(IReadOnlyList<Peg> pegList, bool applyRandomness)
    {
        // Colours come first: this step also gives orange pegs their former armour back, which
        // RandomizeArmor must count as worn.
        RandomizePegs(pegList, applyRandomness);
        RandomizeArmor(pegList);
    }

    /// <summary>
    /// Never returns null. An entry created here has 0 for both counts, so it adds no armour until
    /// someone raises them.
    /// </summary>
    public ArmorParameters GetArmorParametersForType(Peg.ArmorType armorType)
    {
        if (armorSettings.Find(entry => entry.armorType == armorType) is { } found) return found;
        var added = new ArmorParameters { armorType = armorType };
        armorSettings.Add(added);
        return added;
    }

    /// <summary>
    /// Replaces only the values that the tunables provide; null keeps the level's own setting.
    /// </summary>
    private void ApplyGameData()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetCuratedRandomnessData(
            Managers.boardManager.levelDescriptiveName, out int? reserveRed, out int? minRed, out int? maxRed, out int? minGreen, out int? maxGreen);
        reserveRedPegs = reserveRed ?? reserveRedPegs;
        minRedPegs = minRed ?? minRedPegs;
        maxRedPegs = maxRed ?? maxRedPegs;
        minGreenPegs = minGreen ?? minGreenPegs;
        maxGreenPegs = maxGreen ?? maxGreenPegs;
    }

    /// <summary>Makes every peg on the board blue and takes off its armour. Returns these pegs.</summary>
    private List<Peg> ClearBoardColors()
    {
        _redPegsLastShot = 0;
        _pegsToRandomize.Clear();
        foreach (Peg peg in Managers.pegManager.allPegsAndBricks)
        {
            if (peg.IsRemoved) continue;
            // Must be read before the type is reset below. Peg.Type.Red is the colour that the
            // comments call orange.
            if (peg.type == Peg.Type.Red)
            {
                _redPegsLastShot++;
                if (peg.IsArmored) GetArmorParametersForType(peg.GetArmorType()).currentRedArmorCount++;
            }
            peg.type = Peg.Type.Default;
            peg.SetArmored(Peg.ArmorType.None, false);
            _pegsToRandomize.Add(peg);
        }
        // This is the shared list itself, not a copy: the next call empties and refills it.
        return _pegsToRandomize;
    }

    private void RandomizePegs(IReadOnlyList<Peg> pegList, bool applyRandomness)
    {
        int red = maxRedPegs, green = maxGreenPegs;
        if (applyRandomness)
        {
            // The upper bound of Random.Range is exclusive, hence the + 1 that lets the maximum be
            // drawn.
            red = Random.Range(minRedPegs, maxRedPegs + 1);
            green = Random.Range(minGreenPegs, maxGreenPegs + 1);
        }
        _added = new RefillCount { RedPegs = red };
        // No more than the objective still needs, but no fewer than lay there before the shuffle.
        // With 5 drawn, 3 needed and 4 before, the result is 4.
        if (applyRandomness) red = Math.Max(_redPegsLastShot, Math.Min(RedPegsStillNeeded(), red));
        // Without shuffling, older orange pegs stay on the board and use up part of the maximum:
        // with a maximum of 10 and 7 left, at most 3 are added.
        if (!shufflePegsEveryShot && _redPegCount > 0) red = Math.Min(red, Math.Max(0, maxRedPegs - _redPegCount));

        Managers.pegManager.ColorRandomPegs(pegList, Peg.Type.Red, red);
        Managers.pegManager.ColorRandomPegs(pegList, Peg.Type.Green, green);
        // Counted from the list, not taken from the number asked for, so it holds even if fewer
        // pegs could be coloured.
        _redPegCount = pegList.Count(static peg => peg.type == Peg.Type.Red);
        // Gives back the armour that ClearBoardColors took from orange pegs, to the first ones in
        // the list. Each peg served lowers the count, and 0 ends the search for that kind.
        foreach (ArmorParameters armor in armorSettings)
        {
            foreach (Peg peg in pegList)
            {
                if (armor.currentRedArmorCount == 0) break;
                if (peg.type != Peg.Type.Red) continue;
                peg.SetArmored(armor.armorType, false);
                armor.currentRedArmorCount--;
            }
        }
    }

    private int RedPegsStillNeeded()
    {
        // Without a primary objective the maximum is returned, which leaves the drawn number as it
        // is.
        if (Managers.objectivesManager.GetPrimaryObjective() is not { } objective) return maxRedPegs;
        int current = objective.GetCurrentValue(), goal = objective.GetGoalValue();
        // With a goal of 25 and a reserve of 5, a current value of 10 gives 20 - 10 = 10, and only
        // from 20 on is the reserve released: 25 - 20 = 5. Beyond the goal the result is negative,
        // which the caller's Math.Max lifts to at least 0.
        return (current < goal - reserveRedPegs ? goal - reserveRedPegs : goal) - current;
    }

    private void RandomizeArmor(IReadOnlyList<Peg> pegList)
    {
        foreach (ArmorParameters armor in armorSettings)
        {
            int worn = pegList.Count(peg => peg.GetArmorType() == armor.armorType);
            // Armour already worn counts towards the maximum. With a maximum of 5 and 4 worn, a
            // draw of 3 becomes 1; if more are worn than allowed, the outer Math.Max gives 0.
            int count = Math.Max(0, Math.Min(Random.Range(armor.minCount, armor.maxCount + 1), armor.maxCount - worn));
            if (count > 0)
            {
                // Sought anew for each kind, since the kinds before it may have changed pegs.
                List<Peg> candidates = PegManager.FindRandomizablePegs(pegList);
                // Keeps TakeAny from being called on an empty list, and makes the sum below count
                // only armour that was really given.
                count = Math.Min(count, candidates.Count);
                for (int i = 0; i < count; i++) TakeAny(candidates).SetArmored(armor.armorType, false);
            }
            if (armor.armorType == Peg.ArmorType.FullArmor) _added.FullArmor += count;
            else if (armor.armorType == Peg.ArmorType.Goop) _added.Goop += count;
            else _added.OtherArmor += count;
        }
    }

    /// <summary>
    /// Removes what it returns, so nothing is picked twice. The list must not be empty, and the
    /// caller's own list is changed.
    /// </summary>
    private T TakeAny<T>(List<T> list)
    {
        int index = Random.Range(0, list.Count);
        T taken = list[index];
        list.RemoveAt(index);
        return taken;
    }

    // Tests

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        // Both entries are fetched before the loop, and created if missing, because the cases
        // below pass their fields by ref. The settings must therefore stay fields: a property
        // can't be passed that way.
        ArmorParameters goop = GetArmorParametersForType(Peg.ArmorType.Goop);
        ArmorParameters fullArmor = GetArmorParametersForType(Peg.ArmorType.FullArmor);
        foreach ((string name, string value) in variables)
        {
            // Names that aren't listed here are passed over without an error.
            switch (name)
            {
                case "cr_shuffle": ABTestManager.TryConvertValueAbsolute(value, ref shufflePegsEveryShot); break;
                case "cr_max_objective_count": ABTestManager.TryConvertValueAbsolute(value, ref maxRedPegs, 1); break;
                case "cr_min_objective_count": ABTestManager.TryConvertValueAbsolute(value, ref minRedPegs, 1); break;
                case "cr_reserve_objective_count": ABTestManager.TryConvertValueAbsolute(value, ref reserveRedPegs, 0); break;
                case "cr_max_obstacle_count": ABTestManager.TryConvertValueAbsolute(value, ref maxObstacles, 0); break;
                case "cr_min_obstacle_count": ABTestManager.TryConvertValueAbsolute(value, ref minObstacles, 0); break;
                case "cr_max_goop_count": ABTestManager.TryConvertValueAbsolute(value, ref goop.maxCount, 0); break;
                case "cr_min_goop_count": ABTestManager.TryConvertValueAbsolute(value, ref goop.minCount, 0); break;
                case "cr_max_full_armor_count": ABTestManager.TryConvertValueAbsolute(value, ref fullArmor.maxCount, 0); break;
                case "cr_min_full_armor_count": ABTestManager.TryConvertValueAbsolute(value, ref fullArmor.minCount, 0); break;
                case "cr_max_green_peg_count": ABTestManager.TryConvertValueAbsolute(value, ref maxGreenPegs, 0); break;
                case "cr_min_green_peg_count": ABTestManager.TryConvertValueAbsolute(value, ref minGreenPegs, 0); break;
            }
        }
    }
}
