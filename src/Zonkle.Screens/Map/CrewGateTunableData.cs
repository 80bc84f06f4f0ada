using Zonkle.Live.Store;

namespace Zonkle.Screens.Map;

/// <summary>How one gate can be opened.</summary>
public sealed record CrewGateTunableData
{
    /// <summary>Hours until it opens by itself.</summary>
    public int durationInHours { get; init; } = 6;

    public int minRequiredFriends { get; init; } = 3;

    public bool showTimer { get; init; } = true;

    /// <summary>What the player buys to open it; null when the tunables name one that isn't sold.</summary>
    public MTXBundle? crewGateBundle { get; init; }
}
