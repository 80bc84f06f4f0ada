namespace Zonkle.Services;

/// <summary>What a stand-in asks the player, in the words that he reads.</summary>
/// <param name="Title">What it is about, like "400 coins".</param>
/// <param name="Text">The lines below it.</param>
/// <param name="Choices">Up to four buttons, the main one first.</param>
public sealed record PracticeQuestion(string Title, string Text, params PracticeChoice[] Choices)
{
    /// <summary>The sprite above the title.</summary>
    public string? Picture { get; init; }

    /// <summary>Who signs in: the name and the face on the sailor's pass above the title.</summary>
    public (string Name, string Face)? Pass { get; init; }

    /// <summary>What stands on the tag beside the picture; null for no tag.</summary>
    public string? Price { get; init; }
}

/// <summary>A button of a practice sheet; the id is the answer.</summary>
public sealed record PracticeChoice(string Id, string Text);
