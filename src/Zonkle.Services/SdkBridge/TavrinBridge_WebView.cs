using static Zonkle.Services.SdkBridge.TavrinBridge_CallbackHelper;

namespace Zonkle.Services.SdkBridge;

/// <summary>Shows a page to sign in on. The game has none.</summary>
public static class TavrinBridge_WebView
{
    /// <summary>Gets the address where the page ended.</summary>
    public delegate void Callback(string? url);

    public static void ShowAuthView(string url, string redirectUrl, Callback callback) =>
        SdkLibrary.Call<object?>("TavrinBridge_WebView_showAuthView", url, redirectUrl, new Action<nint, nint>(OnCallback), Key(callback));

    private static void OnCallback(nint url, nint key)
    {
        string? end = MarshalUtility.ReadString(url);
        Queue<Callback>(key, callback => callback(end));
    }
}
