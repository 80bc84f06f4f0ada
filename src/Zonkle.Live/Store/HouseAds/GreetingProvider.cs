using Zonkle.Engine.Json;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>What the house shows where no server has anything to advertise: a postcard of the crew.</summary>
public sealed class GreetingProvider : IAdProvider
{
    public string AdType => "greeting";

    public void CreateAd(JsonMap? Payload, Action<IAd> CreateAdCallback) => CreateAdCallback(new Greeting());

    private sealed class Greeting : IAd
    {
        public bool IsLoaded => true;

        public void Show(Action<bool> ShowCompleted) => CrewPostcard.Show(() => ShowCompleted(false));
    }
}
