using System.Globalization;
using Zonkle.Engine.Logging;
using Zonkle.Progress.Texts;

namespace Zonkle.Progress.Tunables;

/// <summary>Asks for an update when the tunables demand a newer game than this one.</summary>
public sealed class AppInfoManager : Component
{
    public const string KeyAppMinVersion = "appMinVersion_android";
    public const string KeyAppUpdateURL_RestOfWorld = "appUpdateURL_row";

    /// <summary>Keys of the alert's texts.</summary>
    public string forceUpdateDialogTitle = "ForceUpdateTitle";
    public string forceUpdateDialogText = "ForceUpdateText";

    private ServerTunablesManager? _tunables;
    private ServerTunablesManager.TunablesSource _tunablesSource;

    public override void OnCreate()
    {
        _tunables = Host.Scenes.FindComponent<ServerTunablesManager>();
        if (_tunables is not null) _tunables.OnTunablesLoaded += CheckAppMinVersion;
    }

    public override void OnDestroy()
    {
        if (_tunables is not null) _tunables.OnTunablesLoaded -= CheckAppMinVersion;
    }

    /// <summary>A player who comes back from the store's page without an update is asked again.</summary>
    public override void OnFocus(bool focused)
    {
        if (focused) CheckAppMinVersion(_tunablesSource);
    }

    public string GetBundleVersion() => Platform.GetBundleVersion();

    public void CheckAppMinVersion(ServerTunablesManager.TunablesSource source)
    {
        _tunablesSource = source;
        if (!IsOlder(GetBundleVersion(), ServerTunablesManager.QueryString(KeyAppMinVersion, "0")!)) return;
        Log.Warning("show native force update");
        LocalizationManager texts = LocalizationManager.GetInstance();
        NativeAlertHelper.ShowNativeAlert(
            texts.GetLocalizedString(forceUpdateDialogTitle), texts.GetLocalizedString(forceUpdateDialogText),
            Node, nameof(OpenAppUpdateURL), "", cancelable: false);
    }

    /// <summary>The alert's button.</summary>
    public void OpenAppUpdateURL(string param) => Platform.OpenAddress(ServerTunablesManager.QueryString(KeyAppUpdateURL_RestOfWorld, null));

    /// <summary>Compares numbers joined by dots; missing parts and parts that are no number count as 0.</summary>
    internal static bool IsOlder(string version, string minimum)
    {
        string[] own = version.Split('.');
        string[] wanted = minimum.Split('.');
        for (int i = 0; i < wanted.Length; i++)
        {
            long difference = Part(own, i).CompareTo(Part(wanted, i));
            if (difference != 0) return difference < 0;
        }
        return false;
    }

    private static long Part(string[] parts, int index) =>
        index < parts.Length && long.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out long number) ? number : 0;
}
