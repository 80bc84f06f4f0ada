using Zonkle.Game.Presentation;

namespace Zonkle.Game.Duels;

/// <summary>What a Master says after a duel that the story loses.</summary>
public sealed record ClosingWords : MasterDialogData
{
    /// <summary>Without one he begins calmly, and is excited by the time of his next words, as in all other speeches.</summary>
    public CharacterAnimation.State? mood;
}
