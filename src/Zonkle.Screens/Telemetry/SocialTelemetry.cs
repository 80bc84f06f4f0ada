/*
 * Follows logins, friends, requests and mail. OnCreate subscribes a handler to each source; the
 * handlers send events and also keep the latest state in the shared Player and Round fields, from
 * which later reports read it. Steps of a login and the start and end of a request overwrite the
 * same social fields, so these describe only the last of them.
 */
using Zonkle.Live.Social;
using Zonkle.Screens.Messages;

using static Zonkle.Live.Social.FacebookManager;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports what happens between the player and his friends.</summary>
public sealed class SocialTelemetry : Component
{
    private const string Connection = "2645";
    private const string Requests = "2647";
    private const string Mail = "2648";

    private static FacebookManager Friends => SharedManagers.facebookManager;

    private static PlayerTelemetry Player => MetricsManager.Player;

    public override void OnCreate()
    {
        Friends.OnLoginChanged += static isLoggedIn => Player.telemetry_fb = isLoggedIn;
        Friends.OnFriendsDataAvailable += FriendsKnown;
        Friends.OnLoginStep += LoginWentOn;
        Friends.OnRequestStep += RequestWentOn;
        // The message manager has to exist by now, because the exclamation mark only quiets the
        // compiler.
        MessageManager.instance!.OnMail += MailSeen;
    }

    private static void FriendsKnown()
    {
        string[] friends = Friends.GetFBAppFriendsIds()!;
        // This count is lost when the round's fields are reset and returns with the next friends
        // data, while the one below lasts with the player.
        MetricsManager.Round.telemetry_gf = friends.Length;
        Player.telemetry_fbf = friends.Count(Friends.DoesFBFriendHaveAppInstalled);
    }

    private static void LoginWentOn(LoginStep step, string place)
    {
        // The fields call a login complete that has only begun.
        (string what, string result, string field, string reward) = step switch
        {
            LoginStep.Chosen => ("CONNECT", "", "COMPLETE", "+1 Life"),
            LoginStep.Declined => ("CANCEL", "", "CANCEL", "+1 Life"),
            LoginStep.GivenUp => ("CANCEL", "", "CANCEL", ""),
            LoginStep.Failed => ("CONNECT", "FAIL", "FAIL", "+1 Life"),
            _ => ("CONNECT", "COMPLETE", "COMPLETE", "+1 Life"),
        };
        bool isIn = step == LoginStep.Succeeded;
        // The reward and the social id are sent only for a login that succeeded. The event writes
        // "+1_Life" where the fields below say "+1 Life".
        MetricsManager.SendQZDPCustomEvents(Connection, place, what, result, "", isIn ? "+1_Life" : "", isIn ? Friends.fbUserId : "", false);
        // The arguments left out default to empty texts and so clear the ids of an earlier
        // request.
        MetricsManager.SetSocialFields(place, "FBCONNECT", what, field, reward);
    }

    private static void RequestWentOn(RequestStep step, Request request)
    {
        string type = $"{request.Type}";
        switch (step)
        {
            case RequestStep.Offered:
                Send("SHOW");
                MetricsManager.SetSocialFields(request.Place, "SHOW", "", "", "");
                break;
            // Choosing and declining send an event but leave the social fields as the offer set
            // them.
            case RequestStep.SelectedAll: Send("SELECT_ALL"); break;
            case RequestStep.SelectedNone: Send("DESELECT_ALL"); break;
            case RequestStep.Declined: Send("TVX_CANCEL"); break;
            case RequestStep.Canceled: SendEnd("CANCEL"); break;
            case RequestStep.Sent:
                // Set at once, since SyncPersistedFields would bring it from the save data only on
                // its next run.
                Player.telemetry_fbs = true;
                SendEnd("SEND");
                break;
        }

        void Send(string what, string result = "") =>
            MetricsManager.SendQZDPCustomEvents(Requests, request.Place, what, result, type, request.Id, request.Recipients, false);

        // Canceled and sent requests both carry "COMPLETE", so only the word in front tells them
        // apart.
        void SendEnd(string what)
        {
            Send(what, "COMPLETE");
            MetricsManager.SetSocialFields(request.Place, what, "", "COMPLETE", "", type, request.Id, request.Recipients);
        }
    }

    private static void MailSeen(MessageManager.MailStep step, string? place, MessageData? message)
    {
        // Steps other than these two are sent with an empty action. A missing place becomes the
        // text "null", and a missing message leaves its three values empty.
        string what = step switch { MessageManager.MailStep.Accepted => "ACCEPT", MessageManager.MailStep.Deleted => "DELETE", _ => "" };
        MetricsManager.SendQZDPCustomEvents(Mail, place ?? "null", what, $"{message?.requestType}", message?.messageID ?? "", message?.senderID ?? "", "", false);
    }
}
