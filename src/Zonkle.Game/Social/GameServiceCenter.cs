namespace Zonkle.Game.Social;

/// <summary>The account that shows achievements: nobody is signed in.</summary>
public sealed class GameServiceCenter : Component
{
    public enum GameCenterCallBackCode
    {
        ERROR = -1,
        AUTHENTICATING = 0,
        AUTHENTICATION_SUCCESS = 1,
        AUTHENTICATION_FAILED = 2,
        AUTHENTICATION_AUTO_LOGIN = 3,
    }

    /// <summary>The player began to sign in with Apple; the next merge of save data takes notice.</summary>
    public bool isStartedAppleSigning { get; set; }

    /// <summary>How a sign-in, or a report of progress, ended.</summary>
    public event Action<GameCenterCallBackCode>? gameServiceCenterCallback;

    public event Action<bool>? AppleSignInCallBack;

    public bool IsAuthenticated() => false;

    public void Authenticate() => gameServiceCenterCallback.Raise(GameCenterCallBackCode.AUTHENTICATION_FAILED);

    public void SignOut() { }

    public void SignInWithApple() => AppleSignInCallBack.Raise(false);

    public bool IsAppleSignedIn() => false;

    public void PostAchievement(string identifier, float percentComplete) { }
}
