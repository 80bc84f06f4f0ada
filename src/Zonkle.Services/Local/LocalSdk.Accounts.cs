/*
 * Plays the Apple sign-in and the push registration as entries that Call finds by reflection, so
 * renaming a method here breaks its lookup without a compile error. Each half keeps its state in a
 * LocalService of its own, and the status entries only look at what is kept there. An entry that
 * takes handlers also takes a key behind each, and has to release those keys itself when no more
 * calls will come.
 */
using StatusHandler = System.Action<int, nint, nint>;

namespace Zonkle.Services.Local;

/// <summary>The Apple account, and the service that would send messages to this device.</summary>
public static partial class LocalSdk
{
    private const string UserKey = "user", AliasKey = "alias", DisabledKey = "disabled";

    private static readonly PerHost<LocalService> Apple = new(_ => new LocalService("apple"));
    private static readonly PerHost<LocalService> Push = new(_ => new LocalService("push"));

    private static int TavrinBridge_Apple_getState() =>
        (int)(Apple.Value.Kept.ContainsKey(UserKey) ? TavrinBridge_Apple.State.LOGGED_IN : TavrinBridge_Apple.State.LOGGED_OUT);

    private static string? TavrinBridge_Apple_getUserId() => Apple.Value.Kept.GetText(UserKey);

    private static void TavrinBridge_Apple_login(Action<nint, nint> handler, nint key)
    {
        var question = new PracticeQuestion(
            Text("PracticeSignInTitleID"), Text("PracticeSignInTextID"),
            new("login", Text("PracticeAllowID")), new("fail", Text("PracticeFailID")), new("cancel", Text("PracticeCancelID")))
        {
            Pass = (LocalSocialNetwork.PlayerName, LocalSocialNetwork.PlayerFace),
        };
        Apple.Value.Ask(question, choice =>
        {
            // "fail", "cancel" and a "login" while offline leave the kept user as it was.
            bool isIn = choice == "login" && !LocalService.IsOffline;
            if (isIn)
            {
                Apple.Value.Kept[UserKey] = ZonkleUtil.Instance.EncryptedPlayerId;
                Apple.Value.Keep();
            }
            // 0 stands for success; otherwise the game gets a handle to an UNKNOWN error made with
            // the choice. The key is released only after the handler has received it.
            handler(isIn ? 0 : Hand(new LocalError((int)TavrinBridge_Error.Code.UNKNOWN, choice)), key);
            Keys.Value.Dispose(key);
        });

        static string Text(string id) => IGameSide.Current.GetText(id);
    }

    private static void TavrinBridge_Apple_logout()
    {
        // A second logout finds no user and writes nothing.
        if (Apple.Value.Kept.Remove(UserKey)) Apple.Value.Keep();
    }

    /// <summary>Nobody sends anything: the device is only written down.</summary>
    private static void TavrinBridge_PushQuib_start(
        string? userAlias, double dateOfBirth, bool sandbox, StatusHandler registered, nint registeredKey,
        StatusHandler failed, nint failedKey, StatusHandler tracked, nint trackedKey, StatusHandler received, nint receivedKey)
    {
        Push.Value.Kept[AliasKey] = userAlias;
        Push.Value.Kept.Remove(DisabledKey);
        Push.Value.Keep();
        Push.Value.Note("registered");
        Push.Value.Answer(() =>
        {
            // The alias itself serves as the token, lent only until this answer ends.
            using var token = new MarshalUtility.LentText(userAlias);
            registered(0, token.Pointer, registeredKey);
            // The other three handlers are never called, yet their keys have to go too.
            Array.ForEach([registeredKey, failedKey, trackedKey, receivedKey], Keys.Value.Dispose);
        });
    }

    private static void TavrinBridge_PushQuib_startDisabled(
        string? userAlias, double dateOfBirth, int reason, bool sandbox, StatusHandler registered, nint registeredKey,
        StatusHandler failed, nint failedKey, StatusHandler tracked, nint trackedKey, StatusHandler received, nint receivedKey)
    {
        // Swaps the alias for the reason, as a start does the reverse, so the two states exclude
        // each other. No handler is called, so all four keys are released at once.
        Push.Value.Kept.Remove(AliasKey);
        Push.Value.Kept[DisabledKey] = $"{(TavrinBridge_PushQuib.DisabledReason)reason}";
        Push.Value.Keep();
        Array.ForEach([registeredKey, failedKey, trackedKey, receivedKey], Keys.Value.Dispose);
    }

    private static bool TavrinBridge_PushQuib_getRegistrationStatus() => Push.Value.Kept.ContainsKey(AliasKey);

    private static string TavrinBridge_PushQuib_getDisableStatus() => Push.Value.Kept.GetText(DisabledKey) ?? "";
}
