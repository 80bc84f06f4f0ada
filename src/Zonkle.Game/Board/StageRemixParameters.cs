namespace Zonkle.Game.Board;

/// <summary>Levels whose Master is chosen by a spinner before the first shot.</summary>
public sealed record StageRemixParameters
{
    public bool isStageRemixLevel { get; set; }

    public Template? stageRemixSpinDialogPrefab { get; init; }

    public Template? altStageRemixSpinDialogPrefab { get; init; }
}
