using Zonkle.Game.Presentation;

namespace Zonkle.Game.Duels;

/// <summary>What a Master says after a duel that carries the story on.</summary>
public sealed record ClosingWords : MasterDialogData
{
    /// <summary>What is seen behind the speaker.</summary>
    public Template? backdrop;

    /// <summary>Without one he begins calmly, and is excited by the time of his next words, as in all other speeches.</summary>
    public CharacterAnimation.State? mood;
}
