using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Masters;

/// <summary>Single plays with Masters who are not met yet, kept in the player's inventory.</summary>
public sealed partial class MasterPowersManager
{
    public const string MasterCreditInventoryCategory = "Credits";

    public event Action? OnCreditsInventoryChanged;

    public static int GetCreditCount(MasterPower power) =>
        PersistedDataManager.instance.GetInventoryItemCount(MasterCreditInventoryCategory, power.creditsStoreItemID.ToString());

    /// <summary>Whether a Master who isn't met yet comes for single plays.</summary>
    public static bool AreCreditsOffered(MasterPower power) => GameDataTunables.IsConsumableMastersEnabled()
        && (power.creditsUnlockedAtLevel.Length == 0 || !PersistedDataManager.instance.IsLevelLocked(power.creditsUnlockedAtLevel));

    public void UseCredit(MasterPowerID masterPowerID)
    {
        consumableMasterActive = true;
        if (GetMasterPower(masterPowerID) is { } hired) ModifyCreditCount(hired, -1);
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
