namespace Zonkle.Game.Masters;

/// <summary>How boosts reach the player: one by one, or as a bundle that he has bought or won.</summary>
public sealed partial class BoostManager
{
    /// <summary>Asks before something is bought; without it a purchase begins at once.</summary>
    public Template? purchaseConfirmationDialogTemplate;

    /// <summary>Where the player buys, for reports.</summary>
    public string telemetryLocation { get; set; } = Place.InSession;

    /// <summary>The usual amount of a boost.</summary>
    public void GrantBoosts(Boost.BoostType boostType, Action? onCompleteCallback, bool isSeeded) =>
        GrantBoosts(boostType, AddBoostsAmount, onCompleteCallback, isSeeded, isFree: false);

    /// <param name="isSeeded">A gift of the game to learn with.</param>
    /// <param name="isFree">A prize: nobody has paid for it.</param>
    public void GrantBoosts(Boost.BoostType boostType, int boostAmount, Action? onCompleteCallback, bool isSeeded, bool isFree)
    {
        ChangeCount(boostType, boostAmount);
        onCompleteCallback?.Invoke();
        if (!isSeeded && !isFree) Saved.RecordUserHasMonetized();
        if (isSeeded || !isFree) OnBoostsGranted.Raise(boostType, isSeeded);
        Saved.SaveImmediate(true, false);
        OnBoostInventoryChanged.Raise(boostType);
    }
}
