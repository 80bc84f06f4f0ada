using Zonkle.Services.Local;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Live.Social;

/// <summary>The account that shows achievements, and signing in with Apple.</summary>
public sealed class GameServiceCenter : Component
{
    /// <summary>How something ended. Only the two results of a sign-in ever come.</summary>
    public enum GameCenterCallBackCode
    {
        ERROR = -1,
        AUTHENTICATING = 0,
        AUTHENTICATION_SUCCESS = 1,
        AUTHENTICATION_FAILED = 2,
        AUTHENTICATION_AUTO_LOGIN = 3,
    }

    public enum ViewType { ALL = 0, LEADER_BOARDS_VIEW = 1, ACHIEVEMENTS_VIEW = 2, CHALLENGES_VIEW = 3 }

    private LocalGamesServices _plugin = null!;

    /// <summary>The player lets the game report his progress.</summary>
    private bool _mayReport;

    /// <summary>How a sign-in, or a report of progress, ended.</summary>
    public event Action<GameCenterCallBackCode>? gameServiceCenterCallback;

    public event Action<bool>? AppleSignInCallBack;

    /// <summary>The player has begun to sign in with Apple. The report of the next merge of save data takes this into account.</summary>
    public bool isStartedAppleSigning { get; set; }

    public override void OnCreate() => _plugin = LocalGamesServices.Instance;

    public override void OnStart()
    {
        ZDebug.Log("[GameCenterService]:On Start");
        Authenticate();
    }

    // The games services

    public bool IsAuthenticated() => _plugin.IsSignedIn;

    /// <summary>Signs in; <see cref="gameServiceCenterCallback"/> tells how it ended.</summary>
    public void Authenticate() => _plugin.SignIn(isIn =>
    {
        ZDebug.Log("[MotraGooglePlayServiceWrapper]:Login Result:" + isIn);
        Tell(isIn);
        if (!isIn) return;
        _mayReport = _plugin.HasPermission;
        ZDebug.Log("[MotraGooglePlayServiceWrapper]:games_lite_premission." + _mayReport);
    });

    public void SignOut()
    {
        _mayReport = false;
        ZDebug.Log("[MotraGooglePlayServiceWrapper]:SignOut called.");
        _plugin.SignOut();
    }

    /// <summary>Reports how much of an achievement is done.</summary>
    public void PostAchievement(string identifier, float percentComplete)
    {
        if (!_mayReport)
        {
            ZDebug.LogError("GAMES_LITE_SCOPE permission denied");
            return;
        }
        int steps = (int)MathF.Round(percentComplete);
        _plugin.Increment(identifier, steps, isKept =>
        {
            ZDebug.Log($"[PostAchievement]:{(isKept ? "Sucess" : "Failed")}:{identifier},{steps}");
            Tell(isKept);
        });
    }

    public void Show(ViewType viewType)
    {
        if (viewType != ViewType.ACHIEVEMENTS_VIEW) ZDebug.LogError("[Game Service Center]:Unsupported Show type:" + viewType);
        else if (!_mayReport) ZDebug.LogError("GAMES_LITE_SCOPE permission denied");
        else
        {
            ZDebug.Log("Show Achievements MotraGooglePlayServiceWrapper");
            _plugin.ShowAchievements();
        }
    }

    // Apple

    public bool IsAppleSignedIn() => TavrinBridge_Apple.GetComponent().GetState() == TavrinBridge_Apple.State.LOGGED_IN;

    /// <summary>Signs in with Apple; <see cref="AppleSignInCallBack"/> tells how it ended.</summary>
    public void SignInWithApple()
    {
        isStartedAppleSigning = true;
        TavrinBridge_Apple.GetComponent().Login(OnAppleAnswered);
    }

    public void SignOutApple() => TavrinBridge_Apple.GetComponent().Logout();

    private void OnAppleAnswered(TavrinBridge_Error error)
    {
        bool isIn = error.GetCode() == TavrinBridge_Error.Code.NOT_A_ERROR;
        if (isIn)
        {
            PersistedDataManager.instance.ClearCaldenThrottles();
            PersistedDataManager.instance.SetAppleID("");
        }
        AppleSignInCallBack.Raise(isIn);
    }

    private void Tell(bool isSuccess)
    {
        GameCenterCallBackCode code = isSuccess ? GameCenterCallBackCode.AUTHENTICATION_SUCCESS : GameCenterCallBackCode.AUTHENTICATION_FAILED;
        ZDebug.Log("Game Service Callback: " + code);
        gameServiceCenterCallback.Raise(code);
    }
}
