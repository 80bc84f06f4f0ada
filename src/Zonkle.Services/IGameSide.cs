namespace Zonkle.Services;

/// <summary>What the services need of the game that they serve: how far the player is, texts in his language, and the ways to ask him.</summary>
public interface IGameSide
{
    private static readonly PerHost<IGameSide?> Given = new();

    /// <summary>The game hands it over at its start.</summary>
    static IGameSide Current
    {
        get => Given.Value ?? throw new InvalidOperationException($"No game is served yet: set {nameof(IGameSide)}.{nameof(Current)} first.");
        set => Given.Value = value;
    }

    /// <summary>The number of the furthest level that he has played.</summary>
    int MaxLevelPlayed { get; }

    /// <summary>A board is open, where a question would come between the player and his shot.</summary>
    bool IsOnBoard { get; }

    /// <summary>The text of a key in the player's language. Each replacement's key is replaced by its value.</summary>
    string GetText(string key, IEnumerable<KeyValuePair<string, string>>? replacements = null);

    /// <summary>Shows a question, and gives the id of the choice. There is one at a time.</summary>
    void Ask(PracticeQuestion question, Action<string> answered);

    /// <summary>The questions of the first start: the year of birth, and whether ads may fit the player.</summary>
    void AskAtFirstStart(Action<int, bool> answered);

    /// <summary>Lets the player correct the year of birth that he told.</summary>
    void AskYearOfBirth(int told, Action<int> answered);

    /// <summary>Whether partners may pick ads by how he plays.</summary>
    void AskAboutPartnerAds(bool isAllowed, Action<bool> answered);

    /// <summary>Shows the film of a template, with or without a prize at its end, and tells whether the player watched it to that end.</summary>
    void ShowVideo(string template, bool hasPrize, Action<bool> closed);

    /// <summary>An achievement is complete.</summary>
    void ShowNewAchievement(string identifier);

    void ShowAchievements();
}
