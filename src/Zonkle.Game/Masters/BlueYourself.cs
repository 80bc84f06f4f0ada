namespace Zonkle.Game.Masters;

/// <summary>Blue pegs explode.</summary>
public sealed class BlueYourself : MasterPower
{
    public bool _explodingNearbyPegs { get; private set; }

    public void OnBluePegHit(Peg peg) { }
}
