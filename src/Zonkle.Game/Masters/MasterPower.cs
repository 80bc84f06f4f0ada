namespace Zonkle.Game.Masters;

/// <summary>The power that a Master lends the player.</summary>
public abstract class MasterPower : Component
{
    public MasterPowersManager.MasterPowerID masterPowerID;
    public bool useCustomGuide;
    public string customShooterClipName = "";
    public Template? characterPrefab;
    public bool isCharacterAnimationFacingRight;

    public int turnsLeftWithMasterPower { get; protected set; }

    public virtual bool IsActive() => turnsLeftWithMasterPower > 0;

    public virtual void OnShotEnd() { }
}
