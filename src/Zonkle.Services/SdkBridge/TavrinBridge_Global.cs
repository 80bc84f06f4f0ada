/*
 * Holds the fixed strings by which the game recognises the notifications of the platform's library
 * and picks values out of the data that comes with them. There is no logic here: a listener
 * compares a notification's name with one of the first group, then looks up its data under the
 * keys of the second and third. The strings have to match the library's letter for letter, since a
 * wrong one still compiles and simply finds nothing. As constants they are copied into an assembly
 * that uses them when it is compiled, so after a change such assemblies need building again.
 */
namespace Zonkle.Services.SdkBridge;

/// <summary>Names that the platform's library uses in what it tells.</summary>
public static class TavrinBridge_Global
{
    public const string TAVRIN_ID = "Tavrin";
    public const string TAVRIN_DOMAIN = "com.qz.tavrin";

    // Notifications

    public const string NOTIFICATION_NETWORK_STATUS_CHANGE = "tavrin.notification.networkStatusChange";
    public const string NOTIFICATION_LANGUAGE_CHANGE = "tavrin.notification.languageChange";
    public const string NOTIFICATION_LOGIN_STATUS_CHANGE = "tavrin.notification.loginStatusChange";
    /// <summary>
    /// Begins with "tavrin.pushquib", not "tavrin.notification" like its neighbours, so a filter on
    /// that beginning would miss it.
    /// </summary>
    public const string NOTIFICATION_PUSHQUIB_SETUP_COMPLETE = "tavrin.pushquib.componentSetupComplete";
    public const string NOTIFICATION_IDENTITY_AUTHENTICATION_UPDATE = "tavrin.notification.identity.authentication.update";
    public const string NOTIFICATION_IDENTITY_PID_INFO_UPDATE = "tavrin.notification.identity.authenticator.pid.info.update";
    public const string NOTIFICATION_IDENTITY_PERSONA_INFO_UPDATE = "tavrin.notification.identity.authenticator.persona.info.update";
    public const string NOTIFICATION_IDENTITY_USER_INFO_UPDATE = "tavrin.notification.identity.authenticator.user.info.update";
    public const string NOTIFICATION_IDENTITY_MAIN_AUTHENTICATOR_CHANGE = "tavrin.notification.identity.main.authenticator.change";

    // Their data

    public const string DICTIONARY_KEY_ERROR_CODE = "code";
    public const string DICTIONARY_KEY_REASON_STRING = "reason";
    public const string DICTIONARY_KEY_ERROR_DOMAIN = "domain";
    public const string DICTIONARY_KEY_CAUSE_ERROR = "cause";
    public const string DICTIONARY_KEY_RESULT_BOOLEAN = "result";
    public const string DICTIONARY_KEY_ERROR_OBJECT = "error";
    public const string DICTIONARY_KEY_STATE_STRING = "state";
    public const string DICTIONARY_KEY_STATUS_STRING = "status";
    public const string DICTIONARY_KEY_MODE_STRING = "mode";
    /// <summary>
    /// Success is the text "1" and failure the text "0", although the key for the result has
    /// BOOLEAN in its name: compare with these strings, since bool.Parse throws on "1".
    /// </summary>
    public const string DICTIONARY_VALUE_RESULT_SUCCESS = "1";
    public const string DICTIONARY_VALUE_RESULT_FAILURE = "0";

    // Accounts

    public const string AUTHENTICATOR_ANONYMOUS = "anonymous";
    public const string AUTHENTICATOR_FACEBOOK = "facebook";
    public const string IDENTITY_DICTIONARY_KEY_AUTHENTICATOR_ID = "authenticatorId";
    public const string IDENTITY_DICTIONARY_KEY_PIDMAP_ID = "pidMapId";
}
