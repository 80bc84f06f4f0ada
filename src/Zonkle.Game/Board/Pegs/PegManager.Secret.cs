/*
 * Picks the one peg that carries the level's secret, and later plays the effect, text and decal
 * that reveal it. SelectSecretPeg runs within the colouring of the board, once green and orange
 * are settled, and draws from the same seeded generator, so a draw more or less here shifts the
 * armour chosen after it. The reveal needs only a position, not the peg.
 */
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Board.Pegs;

/// <summary>The secret that a level hides under one of its pegs once the player has won the last level.</summary>
public sealed partial class PegManager
{
    private const float SecretPegTextSeconds = 3f;

    public Template? secretPegFXPrefab;

    /// <summary>Stays where the secret peg was.</summary>
    public Template? secretPegDecalPrefab;

    /// <summary>The depth of the secret's text and decal.</summary>
    public float secretPegTextZ = -2f;

    /// <summary>Seconds from the secret's text to its decal.</summary>
    [Within(0, 60)]
    public float decalDelay = 2f;

    /// <summary>Once the last level is won, every level hides one secret until it is found.</summary>
    public void SelectSecretPeg(bool clearPrevious)
    {
        ZDebug.Log("SelectSecretPeg");
        // Flags are cleared before the check below, so a level without a secret ends with none
        // flagged; with false, an earlier flag stays.
        if (clearPrevious)
            foreach (Peg peg in _allPegsAndBricks) peg.isSecretPeg = false;
        if (!HasSecret()) return;

        List<Peg> candidates = [];
        // Both arrays run in the order A to D; the parameters are filled in OnCreate, which must
        // have run.
        for (int group = 0; group < _groupedPegs.Length; group++)
            if (_pegGroupParams[group].allowSecretPeg) candidates.AddRange(_groupedPegs[group].Where(FilterSecretPeg));
        if (candidates.Count == 0)
        {
            // Also reached when the allowed groups hold no suitable peg; the choice then includes
            // groups that disallow the secret.
            ZDebug.LogWarning("No peg group is allowed to be the secret peg");
            candidates.AddRange(_allPegsAndBricks.Where(FilterSecretPeg));
        }
        if (candidates.Count == 0) ZDebug.LogError("No destructible pegs, cannot select secret peg. Total pegs: " + _allPegsAndBricks.Count);
        else candidates[Random.Range(0, candidates.Count)].isSecretPeg = true;
    }

    private bool HasSecret()
    {
        if (!ServerTunablesManager.QueryBool("secretPegEnabled", true)) return false;
        LevelManager levels = SharedManagers.levelManager;
        string level = Host.Scenes.CurrentName;
        // A find is looked up under the first level of a series, so one find counts for the whole
        // series; a level without one uses its own name.
        return levels.HasCompletedLastLevel()
            && !SharedManagers.Find<ILiveEvents>().IsCurrentLevelAnEventLevel()
            && !levels.IsFinalLevelInSeries()
            && !PersistedDataManager.instance.IsSecretPegFoundOnLevel(levels.GetFirstLevelInSeries(level) ?? level);
    }

    private static bool FilterSecretPeg(Peg peg) =>
        peg.Alive() is not null && !peg.beingDropped && peg.Node.ActiveInTree && !peg.isIndestructible;

    public void ShowSecretPegAnimation(Vector3 position) => StartTask(RevealSecret(position));

    private IEnumerator<Wait> RevealSecret(Vector3 position)
    {
        Vector3 place = position with { Z = secretPegTextZ };
        if (secretPegFXPrefab is not null) Managers.effectManager.PlayParticleEffect(secretPegFXPrefab, place);
        GameTextController text = Managers.gameTextManager.ActivateGameText(
            LocalizationManager.GetInstance().GetLocalizedString("SecretPegFound"), place, SecretPegTextSeconds, ObjectPoolManager.PoolType.GameText_SecretPeg);
        text.SetPositionTween(place, place + Vector3.UnitY, 1f);
        // Counted from the text's start: by default the decal comes at 2 seconds, while the text
        // is given 3.
        yield return Wait.Seconds(decalDelay);
        secretPegDecalPrefab?.Instantiate(null, place);
    }
}
