using Zonkle.Progress.Save;

namespace Zonkle.Screens.Map;

/// <summary>Stands on the map from one level won until another is.</summary>
public sealed class ShownBetweenLevels : Component
{
    /// <summary>Names of levels; empty for the journey's beginning and its end.</summary>
    public string after = "";
    public string until = "";

    public override void OnStart() => Node.SetActive((after.Length == 0 || HasWon(after)) && (until.Length == 0 || !HasWon(until)));

    /// <summary>A duel that the player is meant to lose is behind him with a single point.</summary>
    private static bool HasWon(string level) => PersistedDataManager.instance.GetLevelMaxScore(level) > 0;
}
