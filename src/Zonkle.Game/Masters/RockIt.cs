namespace Zonkle.Game.Masters;

/// <summary>The rocket boost.</summary>
public sealed class RockIt : Boost
{
    public bool IsActive() => false;

    public void OnReadyToShoot() { }
}
