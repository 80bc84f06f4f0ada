/*
 * Waits for a consent update, then builds one mediator and drives it through its events and two
 * timed tasks. OnStart only subscribes; the first update reaches Setup, which hooks the events,
 * initializes the video and starts the periodic check. A failed load schedules a retry, while the
 * reward event is passed on to outside listeners. The mediator field doubles as the "is set up"
 * mark: Setup does nothing while it is filled, and CleanUp empties it, so Restart must run them in
 * that order.
 */
using Zonkle.Services.ZibSdk;

namespace Zonkle.Live.Store;

/// <summary>Keeps a rewarded video ready from the player's first answer about ads on, and shows it when asked.</summary>
public sealed class AdsMediatorManager : Component
{
    private const float INITIAL_CHECK_DELAY = 1f;
    private const float AD_READY_CHECK_INTERVAL = 2f;
    private const float RETRY_DELAY_ON_FAILURE = 2f;

    private IMediator? _mediator;
    private TaskHandle? _retry;
    private TaskHandle? _periodicCheck;

    /// <summary>A video was watched to its end: whoever offered it gives the reward.</summary>
    public event Action? OnRewardVideoAdRewarded;

    public IMediator? Mediator => _mediator;

    /// <summary>No video is open.</summary>
    public bool safeToRestart { get; private set; } = true;

    public bool IsInitialized => isInitialisationComplete();

    public override void OnStart()
    {
        ZibRevSDKManager.Instance.OnUpdateConsent += OnConsentUpdated;
        ZDebug.Log("[REVSDK] Subscribed to consent events");
    }

    public override void OnPause(bool paused)
    {
        // IsInitialized is true only with a mediator present, which is why the null check can be
        // waived here.
        if (!paused && IsInitialized) _mediator!.EnsureAdReady();
    }

    public override void OnDestroy() => CleanUp();

    public bool isInitialisationComplete() => _mediator is not null && _mediator.isInitialisationComplete();

    public bool CanShowRewardVideoAd() => _mediator is not null && _mediator.CanShowRewardVideo();

    public void ShowRewardVideoAd()
    {
        if (_mediator is null) return;
        // Cleared before the call, so that a close event raised during it is not overwritten
        // afterwards.
        safeToRestart = false;
        _mediator.ShowRewardVideo();
    }

    /// <summary>Sets up the mediator, unless that has been done.</summary>
    public void Setup()
    {
        if (_mediator is not null)
        {
            ZDebug.Log("[REVSDK] Setup already complete, skipping.");
            return;
        }
        ZDebug.Log("[REVSDK] Initializing mediator: ZibAds");
        _mediator = new ZibAdsMediator();
        // Hooked up before the initialization, so that an event raised during it is already heard.
        _mediator.Events.OnRewardVideoAdFailedToLoad += OnAdLoadFailed;
        _mediator.Events.OnRewardVideoAdClosed += OnAdClosed;
        _mediator.Events.OnRewardVideoAdRewarded += OnAdRewarded;
        _mediator.InitRewardVideo("", "", null);
        ZDebug.Log("[REVSDK] ZibAds mediator initialized.");
        _periodicCheck?.Stop();
        _periodicCheck = StartTask(PeriodicAdCheckRoutine());
    }

    public void Restart()
    {
        ZDebug.Log("[REVSDK] Restarting ad system...");
        CleanUp();
        Setup();
    }

    /// <summary>Restarts unless a video is open; tells whether it did.</summary>
    public bool SafeRestart()
    {
        bool isSafe = safeToRestart;
        if (isSafe) Restart();
        return isSafe;
    }

    public void CleanUp()
    {
        // The check loop looks only at the field. Left running through a Restart, it would find
        // the new mediator and go on beside the new loop.
        _periodicCheck?.Stop();
        _retry?.Stop();
        if (_mediator is not null)
        {
            // Unhooked before the mediator's own cleanup, so that a failure raised during it can't
            // schedule another retry.
            _mediator.Events.OnRewardVideoAdFailedToLoad -= OnAdLoadFailed;
            _mediator.Events.OnRewardVideoAdClosed -= OnAdClosed;
            _mediator.Events.OnRewardVideoAdRewarded -= OnAdRewarded;
            _mediator.CleanUp();
            _mediator = null;
        }
        ZibRevSDKManager.Instance.OnUpdateConsent -= OnConsentUpdated;
        ZDebug.Log("[REVSDK] Cleanup complete.");
    }

    private void OnConsentUpdated()
    {
        // Consent may be updated repeatedly; a mediator that already exists is left as it is.
        if (_mediator is null) Setup();
    }

    private void OnAdRewarded()
    {
        ZDebug.Log("RVRewarded!");
        OnRewardVideoAdRewarded.Raise();
    }

    /// <summary>
    /// The reward alone doesn't permit a restart; the close event does.
    /// </summary>
    private void OnAdClosed() => safeToRestart = true;

    /// <summary>Several failures in a row lead to one new load after the last.</summary>
    private void OnAdLoadFailed()
    {
        ZDebug.Log("[REVSDK] Ad load failed, scheduling retry...");
        // Each failure starts the wait again: failures at 0 and 1.5 seconds give one load at about
        // 3.5.
        _retry?.Stop();
        _retry = StartTask(RetryLoadRoutine());
    }

    private IEnumerator<Wait> RetryLoadRoutine()
    {
        yield return Wait.Seconds(RETRY_DELAY_ON_FAILURE);
        ZDebug.Log("[REVSDK] Retrying ad load...");
        _mediator?.LoadRewardVideo();
    }

    private IEnumerator<Wait> PeriodicAdCheckRoutine()
    {
        yield return Wait.Seconds(INITIAL_CHECK_DELAY);
        // Checks come about 1, 3 and 5 seconds after Setup, and so on until the mediator is gone.
        while (_mediator is not null)
        {
            _mediator.EnsureAdReady();
            yield return Wait.Seconds(AD_READY_CHECK_INTERVAL);
        }
    }
}
