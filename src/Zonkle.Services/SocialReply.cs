using Zonkle.Engine.Json;

namespace Zonkle.Services;

/// <summary>What the social network answers.</summary>
/// <param name="Result">What it says; null when it can't be read.</param>
public sealed record SocialReply(JsonMap? Result, string Error = "", bool IsCancelled = false);
