namespace Zonkle.Game.Masters;

/// <summary>A tap bursts the flying ball into flowers.</summary>
public sealed class TapToExplode : MasterPower;
