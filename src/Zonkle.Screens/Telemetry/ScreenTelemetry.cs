/*
 * Translates each choice made on the map or in its dialogs into one event. OnCreate subscribes
 * ChoiceMade to the UI helper; that method sends the ways out of the challenge dialog through
 * LeaveChallenges and looks up all other choices in MapValues. Neither path asks for the player
 * data to follow.
 */
using Zonkle.Live.Challenges;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports what the player chooses on the map and in its dialogs.</summary>
public sealed class ScreenTelemetry : Component
{
    private const string MapEvent = "2646";
    private const string ChallengeEvent = "2657";

    /// <summary>
    /// The words lead from the outer button to the inner one and fill the event's values in that
    /// order, five at most.
    /// </summary>
    private static readonly Dictionary<ScreenChoice, string[]> MapValues = new()
    {
        [ScreenChoice.Settings] = ["SETTINGS"],
        [ScreenChoice.Friends] = ["FB_BUTTON_TAP"],
        [ScreenChoice.Mail] = ["MESSAGE_CENTER"],
        [ScreenChoice.Lives] = ["LIFEBANK"],
        [ScreenChoice.PlaceOnMap] = ["MAP_NODE"],
        [ScreenChoice.Music] = ["SETTINGS", "MUSIC_TOGGLE"],
        [ScreenChoice.Sounds] = ["SETTINGS", "SFX_TOGGLE"],
        [ScreenChoice.Help] = ["SETTINGS", "HELP"],
        [ScreenChoice.TermsOfService] = ["SETTINGS", "TOS"],
        [ScreenChoice.PrivacyPolicy] = ["SETTINGS", "PRIVACY_POLICY"],
        [ScreenChoice.Impressum] = ["SETTINGS", "Impressum"],
        [ScreenChoice.BackToMap] = ["SETTINGS", "RESUME"],
        [ScreenChoice.LeaveFriends] = ["SETTINGS", "FB_LOGOUT"],
        [ScreenChoice.LeaveFriendsYes] = ["SETTINGS", "FB_LOGOUT", "CONTINUE"],
        [ScreenChoice.LeaveFriendsNo] = ["SETTINGS", "FB_LOGOUT", "CANCEL"],
        [ScreenChoice.LeaveFriendsForGood] = ["SETTINGS", "FB_LOGOUT", "CONTINUE", "DISCONNECT", "+1_Life"],
        [ScreenChoice.KeepFriends] = ["SETTINGS", "FB_LOGOUT", "CONTINUE", "CANCEL"],
    };

    public override void OnCreate() => SharedManagers.uiHelper.OnChoice += ChoiceMade;

    private static void ChoiceMade(ScreenChoice choice)
    {
        switch (choice)
        {
            case ScreenChoice.CloseChallenges: LeaveChallenges("close"); break;
            // The name of the enum member is what gets reported, so renaming it changes the data.
            case ScreenChoice.PlayChallengeLevel: LeaveChallenges(nameof(ChallengeManager.ChallengeType.WinCurrentLevel)); break;
            case ScreenChoice.HelpFriendForChallenge: LeaveChallenges(nameof(ChallengeManager.ChallengeType.HelpAFriend)); break;
            default:
                // Four empty texts make even a one-word entry long enough for the five reads
                // below. A choice without an entry throws here, so a new ScreenChoice needs a row
                // in MapValues or a case of its own.
                string[] values = [.. MapValues[choice], "", "", "", ""];
                MetricsManager.SendQZDPCustomEvents(MapEvent, values[0], values[1], values[2], values[3], values[4], "", false);
                break;
        }
    }

    /// <summary>
    /// Shares its number with the prize event of ProgressTelemetry. Here the second value holds the
    /// way out and the third stays empty; there it is the other way round.
    /// </summary>
    private static void LeaveChallenges(string way) =>
        MetricsManager.SendQZDPCustomEvents(ChallengeEvent, "map", way, "", $"{SharedManagers.challengeManager.GetSpinsRemaining()}", "", "", false);
}
