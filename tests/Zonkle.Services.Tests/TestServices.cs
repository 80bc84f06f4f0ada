/*
 * Gives tests a running host with services and plays the game's side itself. The constructor
 * starts the first run, and each later Start calls SetUp again, which makes this object the
 * current game side before the base class looks at the player's consent. Texts come back as their
 * keys, and anything that would need a player or a screen fails the test.
 */
namespace Zonkle.Services.Tests;

/// <summary>The services without a game. Nobody can be asked: tests give the answers by "answers.NAME" among the settings.</summary>
public sealed class TestServices : TestRun, IGameSide
{
    public TestServices() => Start();

    public int MaxLevelPlayed => 0;

    public bool IsOnBoard => false;

    public string GetText(string key, IEnumerable<KeyValuePair<string, string>>? replacements) => key;

    public void Ask(PracticeQuestion question, Action<string> answered) => Refuse();

    public void AskAtFirstStart(Action<int, bool> answered) => Refuse();

    public void AskYearOfBirth(int told, Action<int> answered) => Refuse();

    public void AskAboutPartnerAds(bool isAllowed, Action<bool> answered) => Refuse();

    public void ShowVideo(string template, bool hasPrize, Action<bool> closed) => Refuse();

    public void ShowNewAchievement(string identifier) => Refuse();

    public void ShowAchievements() => Refuse();

    protected override void SetUp() => IGameSide.Current = this;

    private static void Refuse() => Assert.Fail("There is no game.");
}
