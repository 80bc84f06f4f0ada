/*
 * Passes a mediator's ad events on to the game's handlers. Subscribing goes through Add, which
 * ignores a handler that is already there, so one that subscribes again at every scene or dialog
 * is still called once for each event. The methods at the end are what a mediator calls to raise
 * the events.
 */
namespace Zonkle.Game.Store;

/// <summary>The handlers of a mediator, each once.</summary>
public sealed class ZibAdsMediatorEvents : IMediatorEvents
{
    private Action? onRewardVideoAdLoaded;
    private Action? onRewardVideoAdFailedToLoad;
    private Action? onRewardVideoAdStarted;
    private Action? onRewardVideoAdOpening;
    private Action? onRewardVideoAdRewarded;
    private Action? onRewardVideoAdClosed;
    private Action? onRewardVideoAdLeavingApplication;
    private Action? onInterstitialAdLoaded;
    private Action? onInterstitialAdFailedToLoad;
    private Action? onInterstitialAdOpening;
    private Action? onInterstitialAdClosed;

    /// <summary>
    /// Since a handler is held once at most, a single removal is enough however often it was added.
    /// Removing an unknown handler does nothing.
    /// </summary>
    public event Action OnRewardVideoAdLoaded { add => Add(ref onRewardVideoAdLoaded, value); remove => onRewardVideoAdLoaded -= value; }

    public event Action OnRewardVideoAdFailedToLoad { add => Add(ref onRewardVideoAdFailedToLoad, value); remove => onRewardVideoAdFailedToLoad -= value; }

    public event Action OnRewardVideoAdStarted { add => Add(ref onRewardVideoAdStarted, value); remove => onRewardVideoAdStarted -= value; }

    public event Action OnRewardVideoAdOpening { add => Add(ref onRewardVideoAdOpening, value); remove => onRewardVideoAdOpening -= value; }

    public event Action OnRewardVideoAdRewarded { add => Add(ref onRewardVideoAdRewarded, value); remove => onRewardVideoAdRewarded -= value; }

    public event Action OnRewardVideoAdClosed { add => Add(ref onRewardVideoAdClosed, value); remove => onRewardVideoAdClosed -= value; }

    public event Action OnRewardVideoAdLeavingApplication { add => Add(ref onRewardVideoAdLeavingApplication, value); remove => onRewardVideoAdLeavingApplication -= value; }

    public event Action OnInterstitialAdLoaded { add => Add(ref onInterstitialAdLoaded, value); remove => onInterstitialAdLoaded -= value; }

    public event Action OnInterstitialAdFailedToLoad { add => Add(ref onInterstitialAdFailedToLoad, value); remove => onInterstitialAdFailedToLoad -= value; }

    public event Action OnInterstitialAdOpening { add => Add(ref onInterstitialAdOpening, value); remove => onInterstitialAdOpening -= value; }

    public event Action OnInterstitialAdClosed { add => Add(ref onInterstitialAdClosed, value); remove => onInterstitialAdClosed -= value; }

    public void RewardVideoAdLoaded() => onRewardVideoAdLoaded.Raise();

    public void RewardVideoAdFailedToLoad() => onRewardVideoAdFailedToLoad.Raise();

    public void RewardVideoAdOpening() => onRewardVideoAdOpening.Raise();

    public void RewardVideoAdRewarded() => onRewardVideoAdRewarded.Raise();

    public void RewardVideoAdClosed() => onRewardVideoAdClosed.Raise();

    public void InterstitialAdLoaded() => onInterstitialAdLoaded.Raise();

    /// <summary>
    /// The names differ here and in the next method: this raises OnInterstitialAdFailedToLoad, and
    /// InterstitialAdOpened raises OnInterstitialAdOpening.
    /// </summary>
    public void InterstitialAdLoadFailed() => onInterstitialAdFailedToLoad.Raise();

    public void InterstitialAdOpened() => onInterstitialAdOpening.Raise();

    public void InterstitialAdClosed() => onInterstitialAdClosed.Raise();

    /// <summary>
    /// Takes the field by reference because delegates can't be changed: adding makes a new one,
    /// which must be stored back.
    /// </summary>
    private static void Add(ref Action? handlers, Action handler)
    {
        // Delegates are equal if method and target are. The same method of two objects therefore
        // counts as two handlers, while subscribing one object twice leaves one. A field without
        // handlers yields an empty list, so the first is simply added.
        foreach (Action known in Delegate.EnumerateInvocationList(handlers))
            if (known == handler) return;
        // New handlers go to the end; one that is already known keeps its place in the order.
        handlers += handler;
    }
}
