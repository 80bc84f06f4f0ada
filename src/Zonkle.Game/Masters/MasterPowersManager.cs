namespace Zonkle.Game.Masters;

/// <summary>Knows the Masters of the board and whose power counts.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class MasterPowersManager : ZonkleSerializableManager
{
    public enum MasterPowerID
    {
        NONE = 0,
        ORVIK = 1,
        EVIL_ORVIK = 2,
        BLUE_YOURSELF = 3,
        SHOTGUN = 4,
        DRAGGABLE_BUCKET = 5,
        KASSO = 8,
        SPAWN_SHOOTERS = 9,
        SUPER_SLIME = 12,
        SONIC_SCREAM = 13,
        GROWING_BALL = 14,
        SUMMONER = 15,
        TAP_TO_EXPLODE = 16,
        GOOD_GRIMBUL = 17,
    }

    public override SerializableManagerType serializableType => SerializableManagerType.MasterPowersManager;

    public MasterPowerID defaultMasterPowerID;

    /// <summary>A Master for one play is in use.</summary>
    public static bool consumableMasterActive { get; set; }

    public MasterPower? currentMasterPower { get; private set; }

    public event Action? OnMasterPowerActivate;

    public event Action? OnMasterPowerDeactivate;

    public event Action? OnMasterChanged;

    public MasterPower? SetCurrentMaster(MasterPowerID masterPowerID, bool destroyPreviousAnimation)
    {
        OnMasterChanged?.Invoke();
        return currentMasterPower;
    }

    public MasterPower? GetMasterPower(MasterPowerID masterPowerID) => null;

    public bool IsActive(MasterPowerID masterPowerID) => false;

    public void ActivateCurrentPower(Peg? activatingPeg, PhysShape? activatingCollider) => OnMasterPowerActivate?.Invoke();

    public void OnShotSetup() { }

    public void OnBallShot(bool fromPrimaryShooter) { }

    public void OnShotEnd() => OnMasterPowerDeactivate?.Invoke();
}
