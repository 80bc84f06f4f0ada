using Zonkle.Live.Social;
using Zonkle.Screens.Friends;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Screens;

/// <summary>Follows the links that open the game: each names a command.</summary>
public sealed class DeepLinkController : Component
{
    private const string Links = "com.qz.android_platform.DeepLinkController";

    /// <summary>Shows the login that the link begins.</summary>
    public Template? facebookLoginDialogPrefab;

    public override void OnStart()
    {
        foreach (string scheme in (ReadOnlySpan<string>)["reduzir", "reduzir-android"]) SystemSide.Call<object?>(Links, "RegisterDeepLinkScheme", scheme);
        SystemSide.Call<object?>(Links, "RegisterDeepLinkCommand", "facebook", nameof(LoginToFacebook));
        SystemSide.Call<object?>(Links, "RegisterDeepLinkCommand", "testlink", nameof(TestDeepLink));
        // A link may start the game for the very first time. The player isn't asked about friends before he has told
        // his year of birth, or on the way to his first level.
        this.InvokeWhenConditionIsTrue(
            () => SystemSide.Call<object?>(Links, "RegisterDeepLinkObject", Node.Name),
            static () => ZibRevSDKManager.Instance.IsAgeGateFlowComplete && !SharedManagers.levelManager.isLoadingScreenUp);
    }

    // Called by the links' commands

    public void LoginToFacebook(string param)
    {
        ZDebug.Log("DeepLinkController::LoginToFacebook with param " + param);
        // Children find no way to friends anywhere else either.
        if (!ZibRevSDKManager.Instance.IsAgeCompliant()) return;
        if (facebookLoginDialogPrefab is null || FacebookManager.IsFBLoggedIn())
        {
            FacebookManager.GetInstance().FBLogin(Place.DeepLink);
            return;
        }
        var dialog = DialogManager.SpawnDialog(facebookLoginDialogPrefab).Require<GUIFacebookLoginDialog>();
        (dialog.telemetryLocation, dialog.closeOnFailure) = (Place.DeepLink, true);
        dialog.OnFacebookButtonRelease();
    }

    public void TestDeepLink(string param) => ZDebug.Log("DeepLinkController::TestDeepLink with param " + param);
}
