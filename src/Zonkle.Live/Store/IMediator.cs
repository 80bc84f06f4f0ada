namespace Zonkle.Live.Store;

/// <summary>Loads and shows advertisements, whoever makes them.</summary>
public interface IMediator
{
    IMediatorEvents Events { get; }

    void InitInterstitial(string appKey, string uuid, object? userInfo);

    void InitRewardVideo(string appKey, string uuid, object? userInfo);

    void InitOfferWall(string appKey, string uuid);

    void CleanUp();

    bool CanShowInterstitial();

    bool CanShowRewardVideo();

    /// <summary>Whether a load began.</summary>
    bool LoadInterstitial();

    /// <summary>Whether a load began: there is only one at a time, and none while a video is ready.</summary>
    bool LoadRewardVideo();

    /// <summary>Loads a video when there is none.</summary>
    void EnsureAdReady();

    bool ShowInterstitial();

    bool ShowRewardVideo();

    void ShowOfferWall(object? userInfo);

    bool isInitialisationComplete();
}

/// <summary>What becomes of the ads that are loaded and shown. A handler that is added twice is called once.</summary>
public interface IMediatorEvents
{
    event Action OnRewardVideoAdLoaded;

    event Action OnRewardVideoAdFailedToLoad;

    event Action OnRewardVideoAdStarted;

    event Action OnRewardVideoAdOpening;

    /// <summary>The video was watched to its end.</summary>
    event Action OnRewardVideoAdRewarded;

    event Action OnRewardVideoAdClosed;

    event Action OnRewardVideoAdLeavingApplication;

    event Action OnInterstitialAdLoaded;

    event Action OnInterstitialAdFailedToLoad;

    event Action OnInterstitialAdOpening;

    event Action OnInterstitialAdClosed;
}
