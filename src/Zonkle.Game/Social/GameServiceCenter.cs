namespace Zonkle.Game.Social;

/// <summary>The account that shows achievements: nobody is signed in.</summary>
public sealed class GameServiceCenter : Component
{
    /// <summary>The player began to sign in with Apple; the next merge of save data takes notice.</summary>
    public bool isStartedAppleSigning { get; set; }

    public bool IsAuthenticated() => false;

    public bool IsAppleSignedIn() => false;

    public void PostAchievement(string identifier, float percentComplete) { }
}
