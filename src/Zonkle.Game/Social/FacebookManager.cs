namespace Zonkle.Game.Social;

/// <summary>The social network: nobody is logged in.</summary>
public sealed class FacebookManager : Component
{
    /// <summary>Whether logging in earns a life.</summary>
    public bool incentivisedLoginEnabled { get; set; }

    /// <summary>How many lives it earns at least.</summary>
    public int incentivisedValue { get; set; }

    public static FacebookManager GetInstance() => AppWide<FacebookManager>.GetOrCreate("_facebookManager");

    public static bool IsFBLoggedIn() => false;
}
