/*
 * Tracks one rewarded ad through loading, ready and showing, and turns the SDK's placement events
 * into the events that the game listens to. InitRewardVideo subscribes and asks for the first ad;
 * from then on the SDK's answers arrive in OnPlacementEvent, which moves the three flags and
 * raises the matching event on _events. RequestRewardedAd is the gate for rewarded loads and
 * refuses while one of those flags is set, so a handler must clear its flag before asking again.
 * Interstitials share the subscription and the showing flag, but keep no loading or ready state
 * here.
 */
using Zonkle.Services.ZibSdk;
using Zonkle.Services.ZibSdk.Ads;

namespace Zonkle.Live.Store;

/// <summary>
/// Stands between the game and the maker's advertising: it knows whether a video is being loaded, ready or shown, and
/// loads the next one after every showing.
/// </summary>
public sealed class ZibAdsMediator : IMediator
{
    private const string REWARDED_AD_TYPE = "rewardedInterstitial";
    private const string INTERSTITIAL_AD_TYPE = "interstitial";
    /// <summary>
    /// Load, IsLoaded and Show must name the same placement, or the check would ask about a
    /// different ad than the one requested.
    /// </summary>
    private const string DEFAULT_PLACEMENT = "*";

    private readonly ZibAdsMediatorEvents _events = new();
    private bool _isInitialized;

    /// <summary>Where the mediator listens; null while it doesn't.</summary>
    private IAdvertising? _subscribedTo;

    private bool _isRewardedAdLoading;
    /// <summary>
    /// The last known answer only: CanShowRewardVideo and EnsureAdReady overwrite it with what the
    /// SDK says, and ShowRewardVideo asks the SDK directly.
    /// </summary>
    private bool _isRewardedAdReady;
    /// <summary>
    /// Set by rewarded ads and interstitials alike, so a running interstitial also holds back a
    /// rewarded load.
    /// </summary>
    private bool _isAdCurrentlyShowing;

    public ZibAdsMediator() => ZDebug.Log("[REVSDK] ZibAdsMediator created");

    public IMediatorEvents Events => _events;

    /// <summary>There once the SDK is ready.</summary>
    private static IAdvertising Advertising => ZibRevSDKManager.Instance.RevSDKInst!.ZibAds!;

    public bool isInitialisationComplete() => _isInitialized;

    /// <summary>
    /// Can be called again: the old subscription is dropped first, so events don't arrive twice and
    /// the current advertising object is the one heard. The arguments are not used.
    /// </summary>
    public void InitRewardVideo(string appKey, string uuid, object? userInfo)
    {
        ZDebug.Log("[REVSDK] InitRewardVideo");
        UnsubscribeFromSDKEvents();
        SubscribeToSDKEvents();
        if (!IsSDKReady()) ZDebug.LogWarning("[REVSDK] SDK not ready, ad load deferred");
        else RequestRewardedAd();
        // Set even when the SDK wasn't ready. That lets later calls of CanShowRewardVideo or
        // EnsureAdReady get past their first check and make up for the deferred load.
        _isInitialized = true;
    }

    public void InitInterstitial(string appKey, string uuid, object? userInfo) { }

    public void InitOfferWall(string appKey, string uuid) { }

    public void ShowOfferWall(object? userInfo) { }

    public void CleanUp()
    {
        ZDebug.Log("[REVSDK] ZibAdsMediator cleanup");
        UnsubscribeFromSDKEvents();
        _isInitialized = _isRewardedAdLoading = _isRewardedAdReady = false;
    }

    public bool LoadRewardVideo() => RequestRewardedAd();

    public bool LoadInterstitial() => RequestInterstitialAd();

    /// <summary>
    /// More than a query: when no ad is loaded it starts a load and returns false, so a caller that
    /// asks again later can get true.
    /// </summary>
    public bool CanShowRewardVideo()
    {
        if (!_isInitialized)
        {
            ZDebug.Log("[REVSDK] CanShowRewardVideo: Not initialized");
            return false;
        }
        if (_isRewardedAdLoading)
        {
            ZDebug.Log("[REVSDK] CanShowRewardVideo: Ad is loading");
            return false;
        }
        bool isLoaded = CheckSDKAdLoaded(REWARDED_AD_TYPE);
        ZDebug.Log($"[REVSDK] CanShowRewardVideo: SDK isLoaded={isLoaded}, localReady={_isRewardedAdReady}");
        // Must come before the request below. With a stale true, for an ad the SDK no longer
        // holds, RequestRewardedAd would answer "already ready" and load nothing.
        _isRewardedAdReady = isLoaded;
        if (isLoaded) return true;
        ZDebug.Log("[REVSDK] CanShowRewardVideo: No ad available, triggering load");
        RequestRewardedAd();
        return false;
    }

    /// <summary>
    /// Depends on InitRewardVideo too, since InitInterstitial does nothing and leaves
    /// _isInitialized alone. Unlike the rewarded check, a false here starts no load; that takes a
    /// call to LoadInterstitial.
    /// </summary>
    public bool CanShowInterstitial()
    {
        if (!_isInitialized || !IsSDKReady())
        {
            ZDebug.Log("[REVSDK] CanShowInterstitial: " + (_isInitialized ? "SDK not ready" : "Not initialized"));
            return false;
        }
        bool isLoaded = CheckSDKAdLoaded(INTERSTITIAL_AD_TYPE);
        ZDebug.Log($"[REVSDK] CanShowInterstitial: {isLoaded}");
        return isLoaded;
    }

    /// <summary>
    /// True means that the show was requested, not that the ad is on screen or a reward is due.
    /// Those are told later through the events, and the flags change only then.
    /// </summary>
    public bool ShowRewardVideo()
    {
        ZDebug.Log("[REVSDK] ShowRewardVideo requested");
        if (!IsSDKReady())
        {
            ZDebug.LogWarning("[REVSDK] Cannot show ad - SDK not ready");
            return false;
        }
        if (!CheckSDKAdLoaded(REWARDED_AD_TYPE))
        {
            ZDebug.LogWarning("[REVSDK] Cannot show ad - no ad loaded");
            return false;
        }
        Advertising.Show(REWARDED_AD_TYPE, DEFAULT_PLACEMENT);
        return true;
    }

    public bool ShowInterstitial()
    {
        ZDebug.Log("[REVSDK] ShowInterstitial requested");
        if (!IsSDKReady()) return false;
        if (!CheckSDKAdLoaded(INTERSTITIAL_AD_TYPE))
        {
            ZDebug.LogWarning("[REVSDK] No interstitial ad loaded");
            return false;
        }
        Advertising.Show(INTERSTITIAL_AD_TYPE, DEFAULT_PLACEMENT);
        return true;
    }

    /// <summary>
    /// Does the refresh and reload of CanShowRewardVideo without an answer, and leaves the SDK
    /// alone while an ad is showing or loading.
    /// </summary>
    public void EnsureAdReady()
    {
        if (!_isInitialized || _isAdCurrentlyShowing || _isRewardedAdLoading) return;
        _isRewardedAdReady = CheckSDKAdLoaded(REWARDED_AD_TYPE);
        if (_isRewardedAdReady) return;
        ZDebug.Log("[REVSDK] EnsureAdReady: Loading ad...");
        RequestRewardedAd();
    }

    /// <summary>
    /// The pattern also fails, without throwing, when Instance or RevSDKInst is null. Advertising
    /// suppresses its null checks, so it may be read only after this has returned true.
    /// </summary>
    private static bool IsSDKReady() => ZibRevSDKManager.Instance is { InitComplete: true, RevSDKInst.ZibAds: not null };

    private static bool CheckSDKAdLoaded(string adType) => IsSDKReady() && Advertising.IsLoaded(adType, DEFAULT_PLACEMENT);

    /// <summary>
    /// Returns true only when a load was really started; false covers both "not needed" and "not
    /// possible". The result comes later as a "loadFinished" event.
    /// </summary>
    private bool RequestRewardedAd()
    {
        string? reason = _isAdCurrentlyShowing ? "Ad is currently showing, skipping load request"
            : _isRewardedAdLoading ? "Already loading rewarded ad"
            : _isRewardedAdReady ? "Rewarded ad already ready" : null;
        if (reason is not null)
        {
            ZDebug.Log("[REVSDK] " + reason);
            return false;
        }
        if (!IsSDKReady())
        {
            ZDebug.LogWarning("[REVSDK] Cannot load - SDK not ready");
            return false;
        }
        // A mediator that was set up before the advertising had started would never hear the end of this load.
        SubscribeToSDKEvents();
        // Raised before the call to Load, so that a "loadFinished" arriving during that call
        // clears it. Set afterwards, it would stay true and block the following loads.
        _isRewardedAdLoading = true;
        ZDebug.Log("[REVSDK] Loading rewarded ad...");
        Advertising.Load(REWARDED_AD_TYPE, DEFAULT_PLACEMENT);
        return true;
    }

    private static bool RequestInterstitialAd()
    {
        if (!IsSDKReady()) return false;
        ZDebug.Log("[REVSDK] Loading interstitial ad...");
        Advertising.Load(INTERSTITIAL_AD_TYPE, DEFAULT_PLACEMENT);
        return true;
    }

    /// <summary>
    /// Does nothing when already subscribed or when the SDK isn't ready, so it can be called before
    /// every load.
    /// </summary>
    private void SubscribeToSDKEvents()
    {
        if (_subscribedTo is not null || !IsSDKReady()) return;
        // The object itself is kept, so that the handlers are later removed from the one they were
        // added to, even if the manager holds another by then.
        _subscribedTo = Advertising;
        _subscribedTo.PlacementEventReceived += OnPlacementEvent;
        _subscribedTo.RewardReceived += OnRewardReceived;
        ZDebug.Log("[REVSDK] Subscribed to SDK events");
    }

    private void UnsubscribeFromSDKEvents()
    {
        if (_subscribedTo is null) return;
        _subscribedTo.PlacementEventReceived -= OnPlacementEvent;
        _subscribedTo.RewardReceived -= OnRewardReceived;
        _subscribedTo = null;
        ZDebug.Log("[REVSDK] Unsubscribed from SDK events");
    }

    private void OnPlacementEvent(PlacementEvent evt)
    {
        ZDebug.Log($"[REVSDK] PlacementEvent: {evt.AdvertisementType} | {evt.Status}{(evt.Error is null ? "" : " | Error: " + evt.Error.Message)}");
        // Other ad types are logged and change nothing, just as statuses without a case are
        // ignored by the two methods below.
        if (evt.AdvertisementType == REWARDED_AD_TYPE) OnRewardedEvent(evt);
        else if (evt.AdvertisementType == INTERSTITIAL_AD_TYPE) OnInterstitialEvent(evt);
    }

    private void OnRewardedEvent(PlacementEvent evt)
    {
        switch (evt.Status)
        {
            case "loadFinished":
                // Loading ends on failure as well. A failed load isn't repeated here; the next
                // CanShowRewardVideo, EnsureAdReady or LoadRewardVideo may try again.
                _isRewardedAdLoading = false;
                _isRewardedAdReady = evt.Error is null;
                if (_isRewardedAdReady)
                {
                    ZDebug.Log("[REVSDK] Rewarded ad loaded successfully");
                    _events.RewardVideoAdLoaded();
                }
                else
                {
                    ZDebug.LogError("[REVSDK] Rewarded ad load failed: " + evt.Error!.Message);
                    _events.RewardVideoAdFailedToLoad();
                }
                break;
            // With an error this case doesn't match, so the flags stay as they are and no opening
            // is told.
            case "showStarted" when evt.Error is null:
                _isRewardedAdReady = false;
                _isAdCurrentlyShowing = true;
                ZDebug.Log("[REVSDK] Rewarded ad started showing");
                _events.RewardVideoAdOpening();
                break;
            case "showFinished":
                // Both flags have to fall before the request below, which refuses while either is
                // set. If a handler of the closing event already asks for a load, the request
                // below finds it loading and is skipped.
                _isRewardedAdReady = _isAdCurrentlyShowing = false;
                ZDebug.Log("[REVSDK] Rewarded ad finished showing");
                _events.RewardVideoAdClosed();
                RequestRewardedAd();
                break;
            case "expired":
                // An expired ad still counts as ready until this is cleared, and the reload would
                // be refused.
                _isRewardedAdReady = false;
                ZDebug.Log("[REVSDK] Rewarded ad expired, reloading...");
                RequestRewardedAd();
                break;
        }
    }

    private void OnInterstitialEvent(PlacementEvent evt)
    {
        switch (evt.Status)
        {
            case "loadFinished" when evt.Error is null:
                ZDebug.Log("[REVSDK] Interstitial ad loaded");
                _events.InterstitialAdLoaded();
                break;
            // Reached only with an error, because the case above takes each "loadFinished" without
            // one; the order of the two matters.
            case "loadFinished":
                ZDebug.LogError("[REVSDK] Interstitial load failed: " + evt.Error.Message);
                _events.InterstitialAdLoadFailed();
                break;
            case "showStarted" when evt.Error is null:
                _isAdCurrentlyShowing = true;
                ZDebug.Log("[REVSDK] Interstitial ad started showing");
                _events.InterstitialAdOpened();
                break;
            case "showFinished":
                _isAdCurrentlyShowing = false;
                ZDebug.Log("[REVSDK] Interstitial ad finished showing");
                _events.InterstitialAdClosed();
                break;
        }
    }

    /// <summary>
    /// Passes on that a reward is due, but not its amount, which is only logged. The flags are left
    /// to the placement events.
    /// </summary>
    private void OnRewardReceived(Reward reward)
    {
        ZDebug.Log($"[REVSDK] Reward received: {reward.Amount}");
        _events.RewardVideoAdRewarded();
    }
}
