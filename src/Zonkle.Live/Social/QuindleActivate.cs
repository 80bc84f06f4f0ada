using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Json;
using Zonkle.Progress.Texts;
using Zonkle.Progress.Tunables;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Social;

/// <summary>
/// The help desk's page. Its address carries a token that tells who asks, if he shares that: a few facts about player and
/// device, under a passphrase and a salt that the help desk knows too. Both stand in services.json.
/// </summary>
public static class QuindleActivate
{
    private const string Tpgid = "zonkle-twomp-mobile";
    private const string FranchiseURL = "zonkle";
    private const string ProductURL = "zonkle-twomp-mobile";

    private const int MD5Iterations = 20;
    private const float TabletInches = 6f;
    private const int TabletPixels = 1024;

    public static void OpenHelp()
    {
        Platform.OpenAddress(
            $"{GameDataTunables.GetQuindleHelpUrl()}/{LocalizationManager.GetInstance().currentLocal[..2]}/{FranchiseURL}/{ProductURL}/5"
            + $"?platform={GetPlatformString()}&tpgid={Tpgid}&tptk={Uri.EscapeDataString(GetToken())}");
    }

    private static string GetToken()
    {
        // Without a secret the facts would be open to everybody.
        string secret = ServiceSettings.Get("helpTokenSecret");
        if (secret.Length == 0 || !PlayerConsent.Current.MaySend) return "";
        try
        {
            return Encrypt(JsonText.Write(DescribePlayer()), secret);
        }
        catch (CryptographicException exception)
        {
            // Some Linux systems come without OpenSSL's old ciphers. The player needs the page all the same.
            ZDebug.LogWarning($"The help desk won't hear who asks: {exception.Message}");
            return "";
        }
    }

    private static JsonMap DescribePlayer()
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        return new JsonMap
        {
            ["customerID"] = saved.GetPlayerID(),
            ["fbID"] = FacebookManager.IsFBLoggedIn() ? saved.GetFBID() ?? "" : "",
            ["language"] = Platform.GetCurrentLanguage(),
            ["deviceName"] = Environment.MachineName,
            ["deviceModel"] = Hardware.Model,
            ["deviceOSVersion"] = RuntimeInformation.OSDescription,
            ["clientVersion"] = Platform.GetBundleVersion(),
            ["lifetimePurchaseCount"] = $"{saved.GetLifetimePurchaseCount()}",
            ["level"] = GetLastLevel(),
            ["age"] = $"{ZibRevSDKManager.Instance.GetUserAge()}",
        };
    }

    /// <summary>The level last played, in this run or before.</summary>
    private static string GetLastLevel()
    {
        LevelManager levels = SharedManagers.levelManager;
        int index = levels.lastLevelIndex ?? levels.furthestLevelIndex;
        return index >= 0 ? levels.GetLevelSceneName(index) : LevelManager.FirstLevelTutorial;
    }

    /// <summary>The help desk knows two kinds of devices only.</summary>
    private static string GetPlatformString()
    {
        IDisplay display = EngineHost.Current.Display;
        return IsTablet(display.Width, display.Height, display.DotsPerInch) ? "android-tablet" : "android-phone";
    }

    public static bool IsTablet(int width, int height, float dotsPerInch) =>
        dotsPerInch < 0.001f
            ? Math.Max(width, height) >= TabletPixels
            : new Vector2(width, height).Length() / dotsPerInch >= TabletInches;

    /// <summary>DES, since that is what the help desk reads; key and initialization vector are derived from both secrets.</summary>
    private static string Encrypt(string json, string tokenSecret)
    {
        byte[] digest = [.. Encoding.UTF8.GetBytes(tokenSecret), .. Convert.FromHexString(ServiceSettings.Get("helpTokenSalt"))];
        for (int i = 0; i < MD5Iterations; i++) digest = MD5.HashData(digest);
        using var des = DES.Create();
        des.Key = digest[..8];
        return Convert.ToBase64String(des.EncryptCbc(Encoding.UTF8.GetBytes(json), digest[8..]));
    }
}
