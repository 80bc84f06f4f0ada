namespace Zonkle.Progress.Levels;

/// <summary>One thing that a Master says.</summary>
public sealed record MasterDialogData
{
    /// <summary>Shown in place of the usual dialog.</summary>
    public Template? overrideWithPrefab;

    /// <summary>Who speaks, like "characters/orvik".</summary>
    public Template masterSpritePrefab = null!;

    /// <summary>Keys of the texts. Speeches before a level don't need them: their keys are made of its name.</summary>
    public string speechBubbleText = "";
    public string buttonText = "OK";
}
