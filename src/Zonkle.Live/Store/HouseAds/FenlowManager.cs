/*
 * Asks the house's ad server for something to show at a place of the game, and shows it if the
 * answer comes in time. ShowPlacement passes the place to the instance that OnCreate stored, and
 * does nothing without one. Request builds a new client with its providers and starts a load;
 * OnPlacementLoaded then decides whether the result is shown. From there until OnFenlowClosed
 * _isShowing is set, and new requests are dropped.
 */
using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Progress.Texts;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>
/// The house's own advertisements at some places of the game, where the settings name a server for them. What comes too
/// late is not shown.
/// </summary>
public sealed partial class FenlowManager : Component, IPlacements
{
    private const string PlacementName = "main";
    private const string ProductID = "zonkle";
    private const string PlatformID = "android";
    private const int SessionTimeoutMinutes = 10;

    private static readonly PerHost<FenlowManager?> Instance = new();

    public Template pictureTemplate = null!;

    private DateTime _timeSessionStarted;
    private DateTime _timeSessionPaused;
    private DateTime _timeLastAdShown;
    private double _timeAdRequested;
    private int _adRequestTimeoutSeconds = 2;
    private bool _isShowing;

    /// <summary>Asks whether there is something to show at a place of the game.</summary>
    public static void ShowPlacement(string location) => Instance.Value.Alive()?.Request(location);

    public override void OnCreate()
    {
        Instance.Value = this;
        _timeSessionStarted = _timeLastAdShown = Clock.UtcNow;
    }

    public override void OnPause(bool paused)
    {
        // Whole minutes count: a pause of 9 min 59 s gives 9 and keeps the session, one of 10 min
        // starts a new one.
        if (paused) _timeSessionPaused = Clock.UtcNow;
        else if ((int)(Clock.UtcNow - _timeSessionPaused).TotalMinutes >= SessionTimeoutMinutes) _timeSessionStarted = Clock.UtcNow;
    }

    public void Request(string location)
    {
        if (_isShowing) return;
        _adRequestTimeoutSeconds = ServerTunablesManager.QueryInt("fenlowTimeoutSeconds", 2);
        ZDebug.Log($"Fenlow timeout is {_adRequestTimeoutSeconds} seconds");
        var parameters = new OrderedDictionary<string, string> { ["GameLocation"] = location };
        AddSegmentationParams(parameters);
        _timeAdRequested = Clock.RealTime;
        var client = new FenlowBase(Host, ServiceSettings.Get("adServer"), ProductID, PlatformID, LocalizationManager.GetInstance().GetTwoLetterLocale());
        client.AddProvider(new FenlowNativeAdProvider(Host, pictureTemplate));
        client.AddProvider(new FenlowDFPAdProvider());
        client.Load(PlacementName, parameters, loadSuccessful => OnPlacementLoaded(client, loadSuccessful));
    }

    private void OnPlacementLoaded(FenlowBase client, bool loadSuccessful)
    {
        ZDebug.Log("ShowFenlow response: " + loadSuccessful);
        // The cast drops the fraction: with a timeout of 2, an answer after 2.9 s counts as 2 and
        // still passes, one after 3.0 s is dismissed.
        if ((int)(Clock.RealTime - _timeAdRequested) > _adRequestTimeoutSeconds)
        {
            ZDebug.Log("ShowFenlow response exceeded timeout, dismissing ad");
            return;
        }
        // Tested again because loads can overlap: the flag is set only here, so two requests may
        // both have passed the test in Request.
        if (!loadSuccessful || _isShowing) return;
        _isShowing = true;
        _timeLastAdShown = Clock.UtcNow;
        client.Show(OnFenlowClosed);
    }

    private void OnFenlowClosed(bool clicked)
    {
        _isShowing = false;
        ZDebug.Log("OnFenlowClosed clicked: " + clicked);
    }
}
