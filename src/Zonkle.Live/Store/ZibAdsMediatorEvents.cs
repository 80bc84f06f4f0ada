/*
 * Holds the handlers that the game registers and lets the mediator raise them. Each event is a
 * private delegate field with its own accessors: adding goes through Add, which drops duplicates,
 * and the public methods below raise the field. Names don't always match across the two sides:
 * InterstitialAdOpened raises OnInterstitialAdOpening, and InterstitialAdLoadFailed raises
 * OnInterstitialAdFailedToLoad.
 */
namespace Zonkle.Live.Store;

/// <summary>The handlers of a mediator, each once.</summary>
public sealed class ZibAdsMediatorEvents : IMediatorEvents
{
    private Action? _onRewardVideoAdLoaded;
    private Action? _onRewardVideoAdFailedToLoad;
    private Action? _onRewardVideoAdStarted;
    private Action? _onRewardVideoAdOpening;
    private Action? _onRewardVideoAdRewarded;
    private Action? _onRewardVideoAdClosed;
    private Action? _onRewardVideoAdLeavingApplication;
    private Action? _onInterstitialAdLoaded;
    private Action? _onInterstitialAdFailedToLoad;
    private Action? _onInterstitialAdOpening;
    private Action? _onInterstitialAdClosed;

    /// <summary>
    /// Since a handler is held at most once, a single removal is enough however often it was added.
    /// Removing one that isn't there changes nothing.
    /// </summary>
    public event Action OnRewardVideoAdLoaded { add => Add(ref _onRewardVideoAdLoaded, value); remove => _onRewardVideoAdLoaded -= value; }

    public event Action OnRewardVideoAdFailedToLoad { add => Add(ref _onRewardVideoAdFailedToLoad, value); remove => _onRewardVideoAdFailedToLoad -= value; }

    public event Action OnRewardVideoAdStarted { add => Add(ref _onRewardVideoAdStarted, value); remove => _onRewardVideoAdStarted -= value; }

    public event Action OnRewardVideoAdOpening { add => Add(ref _onRewardVideoAdOpening, value); remove => _onRewardVideoAdOpening -= value; }

    public event Action OnRewardVideoAdRewarded { add => Add(ref _onRewardVideoAdRewarded, value); remove => _onRewardVideoAdRewarded -= value; }

    public event Action OnRewardVideoAdClosed { add => Add(ref _onRewardVideoAdClosed, value); remove => _onRewardVideoAdClosed -= value; }

    public event Action OnRewardVideoAdLeavingApplication { add => Add(ref _onRewardVideoAdLeavingApplication, value); remove => _onRewardVideoAdLeavingApplication -= value; }

    public event Action OnInterstitialAdLoaded { add => Add(ref _onInterstitialAdLoaded, value); remove => _onInterstitialAdLoaded -= value; }

    public event Action OnInterstitialAdFailedToLoad { add => Add(ref _onInterstitialAdFailedToLoad, value); remove => _onInterstitialAdFailedToLoad -= value; }

    public event Action OnInterstitialAdOpening { add => Add(ref _onInterstitialAdOpening, value); remove => _onInterstitialAdOpening -= value; }

    public event Action OnInterstitialAdClosed { add => Add(ref _onInterstitialAdClosed, value); remove => _onInterstitialAdClosed -= value; }

    public void RewardVideoAdLoaded() => _onRewardVideoAdLoaded.Raise();

    public void RewardVideoAdFailedToLoad() => _onRewardVideoAdFailedToLoad.Raise();

    public void RewardVideoAdOpening() => _onRewardVideoAdOpening.Raise();

    public void RewardVideoAdRewarded() => _onRewardVideoAdRewarded.Raise();

    public void RewardVideoAdClosed() => _onRewardVideoAdClosed.Raise();

    public void InterstitialAdLoaded() => _onInterstitialAdLoaded.Raise();

    public void InterstitialAdLoadFailed() => _onInterstitialAdFailedToLoad.Raise();

    public void InterstitialAdOpened() => _onInterstitialAdOpening.Raise();

    public void InterstitialAdClosed() => _onInterstitialAdClosed.Raise();

    /// <summary>
    /// Compares by target and method, so the same method of the same object is found even through a
    /// new delegate. Adding A, B, A leaves A, B, each called once in that order. The field comes by
    /// reference because delegates are immutable: += builds a new one that must be stored back, and
    /// a raise already under way keeps the old list.
    /// </summary>
    private static void Add(ref Action? handlers, Action handler)
    {
        // A null list, before the first handler, enumerates as empty.
        foreach (Action known in Delegate.EnumerateInvocationList(handlers))
            if (known == handler) return;
        handlers += handler;
    }
}
