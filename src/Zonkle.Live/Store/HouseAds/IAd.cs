using Zonkle.Engine.Json;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>One advertisement of the house.</summary>
public interface IAd
{
    bool IsLoaded { get; }

    /// <summary>Shows the advertisement. The callback comes in any case, at the end, and tells whether the player clicked.</summary>
    void Show(Action<bool> ShowCompleted);
}

/// <summary>Makes advertisements of one kind.</summary>
public interface IAdProvider
{
    /// <summary>The server's name for the kind.</summary>
    string AdType { get; }

    /// <summary>Answers once, with an ad that is loaded or never will be.</summary>
    void CreateAd(JsonMap? Payload, Action<IAd> CreateAdCallback);
}

/// <summary>Takes the place of an advertisement that can't be shown.</summary>
public sealed class EmptyAd : IAd
{
    public static readonly EmptyAd Instance = new();

    public bool IsLoaded => false;

    public void Show(Action<bool> ShowCompleted) => ShowCompleted(false);
}
