using Zonkle.Progress.Save.Calden;
using Zonkle.Progress.Texts;
using Zonkle.Services.Local;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Social;

/// <summary>
/// The social network: logging in and out. A player who doesn't want to be followed across apps logs in with his name
/// only; then there are no friends, pictures and messages.
/// </summary>
public sealed partial class FacebookManager : Component, ISocialLogin
{
    private const string LastStatusKey = "LAST_ATT_STATUS";
    private const float FailureDelay = 0.1f;

    private LocalSocialNetwork _network = null!;

    /// <summary>From where the login under way was started.</summary>
    private string _place = "";

    public event Action? OnFacebookInit;

    /// <summary>The player has logged in with everything, or logged out.</summary>
    public event Action<bool>? OnLoginChanged;

    /// <summary>The player has logged in either way, or logged out.</summary>
    public event Action<bool>? OnLoggedSuccess;

    /// <summary>The player has logged in with his name only.</summary>
    public event Action<bool>? OnLoginLimited;

    public event Action? OnLoginFailed;

    /// <summary>The player's id while he is logged in with everything.</summary>
    public string? fbUserId { get; private set; }

    /// <summary>The player has begun to log in. The report of the next merge of save data takes this into account.</summary>
    public bool isStartedFBSigning { get; set; }

    /// <summary>Whether logging in earns a life.</summary>
    public bool incentivisedLoginEnabled { get; set; } = true;

    /// <summary>How many lives it earns at least.</summary>
    public int incentivisedValue { get; set; }

    /// <summary>Id and token while he is logged in.</summary>
    public Account? CurrentAccount => _network.IsLoggedIn ? Account.CreateFacebook(_network.UserId, _network.Token) : null;

    /// <summary>Whether the player agreed at his last login to be followed across apps.</summary>
    private static bool LastATTAcceptedStatus
    {
        get => Platform.ReadDataFromRegistry(LastStatusKey, "1") == "1";
        set => Platform.WriteDataToRegistry(LastStatusKey, value ? "1" : "0");
    }

    public static FacebookManager GetInstance() => AppWide<FacebookManager>.GetOrCreate("_facebookManager");

    public static bool IsFBLoggedIn() => GetInstance()._network.IsLoggedIn && !PlayerConsent.Current.IsChild;

    public static bool ShouldUseLimitedLogin() => !ZibRevSDKManager.Instance.IsATTAccepted();

    public override void OnCreate()
    {
        _network = LocalSocialNetwork.Instance;
        ZibRevSDKManager.Instance.OnUpdateConsent += OnUpdateConsentCallback;
    }

    public override void OnDestroy() => ZibRevSDKManager.Instance.OnUpdateConsent -= OnUpdateConsentCallback;

    public void FBLogin(string location)
    {
        _place = location;
        if (_network.IsLoggedIn)
        {
            PerformSilentLogin();
            return;
        }
        if (!NetworkHelper.CheckForActiveNetworkConnection(Node))
        {
            StartTask(ForceFailedLogin());
            return;
        }
        isStartedFBSigning = true;
        _network.LogIn(ShouldUseLimitedLogin(), LoginCallback);
    }

    public void FBLogout()
    {
        fbUserId = null;
        _network.LogOut();
        OnLoggedOut();
    }

    // The start

    private void OnUpdateConsentCallback()
    {
        if (PlayerConsent.Current.IsChild && _network.IsLoggedIn)
        {
            // At the start, the login of an earlier run is only left unused, not ended: the player may count as a child
            // because of a wrong clock, and finds his friends again once the clock is right.
            if (!_network.IsInitialized) return;
            // Children can't open the dialog in which one logs out.
            FBLogout();
        }
        if (_network.IsInitialized) return;
        fbUserFriendsReady = false;
        _network.Start(OnFBInitComplete);
    }

    private void OnFBInitComplete()
    {
        OnFacebookInit.Raise();
        if (_network.IsLoggedIn)
        {
            if (LastATTAcceptedStatus != ShouldUseLimitedLogin())
            {
                PerformSilentLogin();
            }
            else
            {
                // The player has changed his mind about being followed since the last login.
                FBLogout();
                FBLogin(_place);
            }
        }
        _network.GetAppLink(ProcessDeeplink);
        LifeManager.instance.OnFBInit();
    }

    // Logging in

    private void LoginCallback(SocialReply? result)
    {
        if (result is null || result.Error != "" || result.IsCancelled)
        {
            if (result is { IsCancelled: true, Error: "" }) ZDebug.Log("<Facebook> Request cancelled.");
            else ZDebug.LogError(result is null ? "<Facebook> Result is null!" : "<Facebook> Error: " + result.Error);
            OnLoginFailed.Raise();
        }
        else if (_network.IsLoggedIn)
        {
            OnLoggedSuccess.Raise(true);
            LastATTAcceptedStatus = !ShouldUseLimitedLogin();
            if (ShouldUseLimitedLogin())
            {
                OnLoginLimited.Raise(true);
                return;
            }
            RequestMe();
            OnLoggedIn();
            // Only for a new login: for one that lasts the save data checks at the start whether the account was deleted.
            StartTask(PersistedDataManager.instance.GetOnlineMaskedID(RememberDeletion));
        }
        else
        {
            LocalizationManager texts = LocalizationManager.GetInstance();
            NativeAlertHelper.ShowNativeAlert(texts.GetLocalizedString(NetworkHelper.ErrorTitle), texts.GetLocalizedString("ConnectionErrorFacebookDown"));
            Tell(LoginStep.Failed, _place);
            _place = "";
            OnLoginFailed.Raise();
        }
    }

    /// <summary>Takes up a login that the network still knows.</summary>
    private void PerformSilentLogin()
    {
        if (ShouldUseLimitedLogin())
        {
            OnLoginLimited.Raise(true);
            return;
        }
        RequestMe();
        OnLoggedIn();
        OnLoggedSuccess.Raise(true);
    }

    private void OnLoggedIn()
    {
        fbUserId = _network.UserId;
        OnLoginChanged.Raise(true);
        Tell(LoginStep.Succeeded, _place);
        PersistedDataManager saved = PersistedDataManager.instance;
        saved.ClearCaldenThrottles();
        saved.SetFBID(fbUserId, _network.Token);
        LifeManager.instance.OnFBLoginChanged(true);
    }

    /// <summary>
    /// Notes at a login the name by which the service knows the account. Each deletion changes that name, and the player
    /// starts over here only when it differs from the note. Without an answer the earlier note stays.
    /// </summary>
    private static void RememberDeletion(string maskedId)
    {
        if (maskedId != "") new DeletedAccountInfo(maskedId, 0).WriteDeletedAccountInfo();
    }

    private void OnLoggedOut()
    {
        ForgetFriends();
        LifeManager.instance.OnFBLoginChanged(false);
        OnLoginChanged.Raise(false);
        OnLoggedSuccess.Raise(false);
        _place = "";
        ForgetMessages();
        PersistedDataManager.instance.SetFBID(null, null);
    }

    private IEnumerator<Wait> ForceFailedLogin()
    {
        yield return Wait.RealSeconds(FailureDelay);
        if (!_network.IsLoggedIn) OnLoginFailed.Raise();
    }
}
