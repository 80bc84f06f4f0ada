using Zonkle.Game.Save;

namespace Zonkle.Game.Masters;

/// <summary>Single plays with Masters who are not met yet, kept in the player's inventory.</summary>
public sealed partial class MasterPowersManager
{
    public const string MasterCreditInventoryCategory = "Credits";

    private MasterPower? _hired;

    public event Action? OnCreditsInventoryChanged;

    public static int GetCreditCount(MasterPower power) =>
        PersistedDataManager.instance.GetInventoryItemCount(MasterCreditInventoryCategory, power.creditsStoreItemID.ToString());

    public void UseCredit(MasterPowerID masterPowerID)
    {
        consumableMasterActive = true;
        _hired = GetMasterPower(masterPowerID);
        if (_hired is not null) ModifyCreditCount(_hired, -1);
    }

    /// <summary>Gives the play back when the level is left before the first shot: the hired Master has done nothing yet.</summary>
    public void ReturnCredit()
    {
        if (_hired is null) return;
        ModifyCreditCount(_hired, 1);
        _hired = null;
        consumableMasterActive = false;
    }

    public void ModifyCreditCount(MasterPower power, int amount)
    {
        if (power.creditsStoreItemID == StoreItemID.Unknown) return;
        PersistedDataManager.instance.ModifyInventoryItemCount(MasterCreditInventoryCategory, power.creditsStoreItemID.ToString(), amount);
        PersistedDataManager.instance.Save();
        OnCreditsInventoryChanged.Raise();
    }

    /// <summary>Gives the player his first plays with each Master when their level is reached, once for each save.</summary>
    public void SeedCredits()
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        foreach (MasterPower power in _powers.Values)
        {
            if (power is not { creditsSeedAmount: > 0, creditsUnlockedAtLevel.Length: > 0 }) continue;
            string item = power.creditsStoreItemID.ToString();
            if (saved.IsLevelLocked(power.creditsUnlockedAtLevel) || saved.GetInventoryItemSeeded(MasterCreditInventoryCategory, item)) continue;
            ModifyCreditCount(power, power.creditsSeedAmount);
            saved.RecordInventoryItemSeeded(MasterCreditInventoryCategory, item);
        }
    }
}
