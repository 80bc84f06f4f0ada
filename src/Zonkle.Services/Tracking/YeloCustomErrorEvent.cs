namespace Tracking;

/// <summary>An error that the game describes by itself.</summary>
public sealed class YeloCustomErrorEvent() : YeloEvent("error_custom");
