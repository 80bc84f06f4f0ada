namespace Zonkle.Game.Masters;

/// <summary>Blue pegs explode.</summary>
public sealed class BlueYourself : MasterPower
{
    public bool _explodingNearbyPegs { get; private set; }

    public override void OnStart() => Managers.pegManager.OnPegTouched += OnPegTouched;

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Managers.pegManager.OnPegTouched -= OnPegTouched;
    }

    public void OnBluePegHit(Peg peg) { }

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        // What an explosion touches has no toucher, and sets off no other one.
        if (toucher is null || peg.type != Peg.Type.Default || _explodingNearbyPegs) return;
        if (Managers.masterPowersManager.IsActive(masterPowerID)) OnBluePegHit(peg);
    }
}
