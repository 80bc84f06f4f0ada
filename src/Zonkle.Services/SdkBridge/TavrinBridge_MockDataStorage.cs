namespace Zonkle.Services.SdkBridge;

/// <summary>Stands in the library's list without anything to do.</summary>
public sealed class TavrinBridge_MockDataStorage;
