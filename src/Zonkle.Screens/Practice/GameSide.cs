/*
 * Passes the services' questions on to the game's managers and to the forms, which hand the
 * player's answer to the callback instead of returning it. It keeps no state of its own.
 */
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens.Practice;

/// <summary>Tells the services how far the player is, and lets them ask on the sheets of this folder.</summary>
internal sealed class GameSide : IGameSide
{
    public int MaxLevelPlayed => PersistedDataManager.instance.GetMaxLevelPlayed();

    /// <summary>
    /// Stays true after a level is finished, as long as the board's managers exist.
    /// </summary>
    public bool IsOnBoard => Managers.InstanceInitialized();

    public string GetText(string key, IEnumerable<KeyValuePair<string, string>>? replacements) =>
        LocalizationManager.GetInstance().GetLocalizedString(key, replacements);

    public void Ask(PracticeQuestion question, Action<string> answered) => PracticeSheet.Show(question, answered);

    public void AskAtFirstStart(Action<int, bool> answered) => WelcomeForm.Ask(answered);

    public void AskYearOfBirth(int told, Action<int> answered) => YearOfBirthForm.Ask(told, answered);

    /// <summary>
    /// Closing the form without a choice answers with isAllowed.
    /// </summary>
    public void AskAboutPartnerAds(bool isAllowed, Action<bool> answered) => PartnerAdsForm.Ask(isAllowed, answered);

    public void ShowVideo(string template, bool hasPrize, Action<bool> closed) => PracticeVideo.Show(template, hasPrize, closed);

    /// <summary>
    /// Returns at once: the notice is queued, and waits for earlier ones and for room on the
    /// screen.
    /// </summary>
    public void ShowNewAchievement(string identifier) => PennantNotice.Show(identifier);

    public void ShowAchievements() => DialogManager.SpawnDialog(EngineHost.Current.Content.GetTemplate("global/pennants"));
}
