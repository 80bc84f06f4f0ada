namespace Zonkle.Services.SdkBridge;

/// <summary>A part of the library that does nothing.</summary>
public sealed class TavrinBridge_MockDataStorage;
