using Zonkle.Progress.Save.Calden;

namespace Zonkle.Progress;

/// <summary>The player's login at the social network.</summary>
public interface ISocialLogin
{
    private static readonly PerHost<Func<ISocialLogin>?> Given = new();

    /// <summary>Set by the layer above: returns the login, and makes it on the first call.</summary>
    static Func<ISocialLogin> Make { set => Given.Value = value; }

    static ISocialLogin Current =>
        (Given.Value ?? throw new InvalidOperationException($"Nobody can log in yet: set {nameof(ISocialLogin)}.{nameof(Make)} first."))();

    /// <summary>Id and token while he is logged in.</summary>
    Account? CurrentAccount { get; }

    /// <summary>Whether logging in earns lives, and how many at least.</summary>
    bool incentivisedLoginEnabled { get; }
    int incentivisedValue { get; }

    void FBLogout();
}
