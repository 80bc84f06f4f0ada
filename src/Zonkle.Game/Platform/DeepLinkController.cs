namespace Zonkle.Game.Platform;

/// <summary>Follows the links that open the game: each names a command.</summary>
public sealed class DeepLinkController : Component
{
    private const string Links = "com.qz.android_platform.DeepLinkController";

    /// <summary>Asks whether to connect; without it the login begins at once.</summary>
    public Template? facebookLoginDialogPrefab;

    public override void OnStart()
    {
        SystemSide.Call<object?>(Links, "RegisterDeepLinkObject", Node.Name);
        foreach (string scheme in (ReadOnlySpan<string>)["reduzir", "reduzir-android"]) SystemSide.Call<object?>(Links, "RegisterDeepLinkScheme", scheme);
        SystemSide.Call<object?>(Links, "RegisterDeepLinkCommand", "facebook", nameof(LoginToFacebook));
        SystemSide.Call<object?>(Links, "RegisterDeepLinkCommand", "testlink", nameof(TestDeepLink));
    }

    // Named by the links' commands

    public void LoginToFacebook(string param)
    {
        ZDebug.Log("DeepLinkController::LoginToFacebook with param " + param);
        if (facebookLoginDialogPrefab is null) FacebookManager.GetInstance().FBLogin("DeepLink");
        else DialogManager.SpawnDialog(facebookLoginDialogPrefab);
    }

    public void TestDeepLink(string param) => ZDebug.Log("DeepLinkController::TestDeepLink with param " + param);
}
