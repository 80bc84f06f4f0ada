/*
 * Turns the mediator's interstitial events into the callbacks that IAdProvider and IAd promise.
 * CreateAd listens, starts loading and answers with a showable advertisement or the empty one; the
 * advertisement's Show then listens for the closing in the same way. Handlers are removed as soon
 * as they have served, since the mediator outlives each request.
 */
using Zonkle.Engine.Json;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>Lends the house an advertisement of the partners' mediator.</summary>
public sealed class FenlowDFPAdProvider : IAdProvider
{
    public string AdType => "google_dfp";

    private static IMediator? Mediator => SharedManagers.adsMediatorManager.Mediator;

    public void CreateAd(JsonMap? Payload, Action<IAd> CreateAdCallback)
    {
        ZDebug.Log("FenlowDFPAdProvider::CreateAd");
        if (Mediator is not { } mediator)
        {
            CreateAdCallback(EmptyAd.Instance);
            return;
        }
        // Subscribed before loading starts, so that an event raised during the call isn't missed.
        mediator.Events.OnInterstitialAdLoaded += OnLoaded;
        mediator.Events.OnInterstitialAdFailedToLoad += OnFailed;
        if (!mediator.LoadInterstitial()) OnFailed();

        void OnLoaded() => Answer(new DFPMotraAd(mediator));

        void OnFailed() => Answer(EmptyAd.Instance);

        void Answer(IAd ad)
        {
            // Both handlers go, whichever event came; one left behind would answer this old
            // request again at the next load.
            mediator.Events.OnInterstitialAdLoaded -= OnLoaded;
            mediator.Events.OnInterstitialAdFailedToLoad -= OnFailed;
            CreateAdCallback(ad);
        }
    }

    private sealed class DFPMotraAd(IMediator mediator) : IAd
    {
        public bool IsLoaded => true;

        public void Show(Action<bool> ShowCompleted)
        {
            mediator.Events.OnInterstitialAdClosed += OnClosed;
            // An advertisement that has run out meanwhile isn't shown, and would never close.
            if (!mediator.ShowInterstitial()) OnClosed();

            void OnClosed()
            {
                mediator.Events.OnInterstitialAdClosed -= OnClosed;
                // Closing tells nothing of a click, so false is reported in either case.
                ShowCompleted(false);
            }
        }
    }
}
