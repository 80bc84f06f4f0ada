using Zonkle.Engine.Scenes;
using Zonkle.Game.App;

namespace Zonkle.Game.Social;

/// <summary>The social network: nobody is logged in.</summary>
public sealed class FacebookManager : Component
{
    /// <summary>Whether logging in earns a life.</summary>
    public bool IncentivisedLoginEnabled { get; set; }

    /// <summary>How many lives it earns at least.</summary>
    public int IncentivisedValue { get; set; }

    public static FacebookManager GetInstance() => AppWide<FacebookManager>.GetOrCreate("_facebookManager");

    public static bool IsFBLoggedIn() => false;
}
