using Zonkle.Game.Save.Calden;

namespace Zonkle.Game.Social;

/// <summary>The social network: nobody is logged in.</summary>
public sealed class FacebookManager : Component
{
    /// <summary>Whether logging in earns a life.</summary>
    public bool incentivisedLoginEnabled { get; set; }

    /// <summary>How many lives it earns at least.</summary>
    public int incentivisedValue { get; set; }

    /// <summary>The player's id while he is logged in.</summary>
    public string? fbUserId => CurrentAccount?.Id;

    /// <summary>Id and token while he is logged in.</summary>
    public Account? CurrentAccount => null;

    /// <summary>He began to log in; the next merge of save data takes notice.</summary>
    public bool isStartedFBSigning { get; set; }

    public static FacebookManager GetInstance() => AppWide<FacebookManager>.GetOrCreate("_facebookManager");

    public static bool IsFBLoggedIn() => false;

    /// <summary>Begins a login; the location is where the player asked for it.</summary>
    public void FBLogin(string location) => ZDebug.Log($"There is no social network to log in to from {location}.");

    public void FBLogout() { }
}
