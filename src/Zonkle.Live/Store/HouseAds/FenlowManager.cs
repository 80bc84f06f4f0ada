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

    /// <summary>Holds the advertisement that was loaded last. An earlier one that still waits for its turn isn't shown any more: both use the same sprite.</summary>
    private FenlowBase? _lastLoaded;

    /// <summary>Asks whether there is something to show at a place of the game. Where other things open by themselves, it waits for its turn.</summary>
    public static void ShowPlacement(string location, Action<Action>? showInTurn = null) => Instance.Value.Alive()?.Request(location, showInTurn);

    public override void OnCreate()
    {
        Instance.Value = this;
        _timeSessionStarted = _timeLastAdShown = Clock.UtcNow;
    }

    public override void OnPause(bool paused)
    {
        if (paused) _timeSessionPaused = Clock.UtcNow;
        else if ((int)(Clock.UtcNow - _timeSessionPaused).TotalMinutes >= SessionTimeoutMinutes) _timeSessionStarted = Clock.UtcNow;
    }

    public void Request(string location) => Request(location, null);

    private void Request(string location, Action<Action>? showInTurn)
    {
        if (_isShowing) return;
        _adRequestTimeoutSeconds = ServerTunablesManager.QueryInt("fenlowTimeoutSeconds", 2);
        ZDebug.Log($"Fenlow timeout is {_adRequestTimeoutSeconds} seconds");
        var parameters = new OrderedDictionary<string, string> { ["GameLocation"] = location };
        AddSegmentationParams(parameters);
        double requested = _timeAdRequested = Clock.RealTime;
        var client = new FenlowBase(
            Host, ServiceSettings.Get("adServer"), ProductID, PlatformID, LocalizationManager.GetInstance().GetTwoLetterLocale(), [new FenlowNativeAdProvider(Host, pictureTemplate), new FenlowDFPAdProvider()]);
        client.Load(PlacementName, parameters, loadSuccessful =>
        {
            if (loadSuccessful) _lastLoaded = client;
            // An answer to an earlier request is for a place that the player has left.
            if (requested == _timeAdRequested) OnPlacementLoaded(client, loadSuccessful, showInTurn ?? (static show => show()));
        });
    }

    private void OnPlacementLoaded(FenlowBase client, bool loadSuccessful, Action<Action> showInTurn)
    {
        ZDebug.Log("ShowFenlow response: " + loadSuccessful);
        if ((int)(Clock.RealTime - _timeAdRequested) > _adRequestTimeoutSeconds)
        {
            ZDebug.Log("ShowFenlow response exceeded timeout, dismissing ad");
            return;
        }
        if (loadSuccessful) showInTurn(() => Show(client));
    }

    private void Show(FenlowBase client)
    {
        if (_isShowing || client != _lastLoaded) return;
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
