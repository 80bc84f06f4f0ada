namespace Zonkle.Services.Tests;

/// <summary>Tests that race against real seconds: they run alone, when all others are done.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class RealTime
{
    public const string Name = "Real time";
}
