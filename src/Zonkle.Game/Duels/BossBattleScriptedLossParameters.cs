namespace Zonkle.Game.Duels;

/// <summary>A duel that the story wants the player to lose.</summary>
public sealed record BossBattleScriptedLossParameters
{
    public bool isScriptedLoss;

    /// <summary>Where the boss points the cannon before it looks for an aim, and how far around it looks, in degrees.</summary>
    public float bossShotAngle;

    [Within(0, 360)]
    public float bossShotRefinementRange;

    /// <summary>What Masters say after the level.</summary>
    public List<MasterDialogData> lossDialogList = [];
}
