using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Boosts;

// Goods that are sold like boosts but help on no board. They may arrive when the player has left the screen where he bought them.

/// <summary>All lives at once.</summary>
public sealed class ExtraLivesDeferred : Boost
{
    public override BoostType boostType => BoostType.ExtraLivesDeferred;

    public override void Activate() => LifeManager.instance.AddLives(LifeManager.CalculateMaxLives());

    public override string GetDeferredGrantMessage() => DialogManager.Localized("DeferredPurchaseExtraLives");
}

/// <summary>Does nothing by itself: the bundle that holds it opens the gate.</summary>
public sealed class CrewGateDeferred : Boost
{
    public override BoostType boostType => BoostType.CrewGateDeferred;

    public override string GetDeferredGrantMessage() => DialogManager.Localized("DeferredPurchaseCrewGate");
}

public sealed class CoinsDeferred : Boost
{
    public long coinsToAdd = 1;

    public override BoostType boostType => BoostType.CoinsDeferred;

    public override void Activate() => PersistedDataManager.instance.RecordCoinData(PersistedDataManager.instance.GetCoinBalance() + coinsToAdd);

    public override string GetDeferredGrantMessage() => DialogManager.Localized("DeferredPurchaseCoins");
}

/// <summary>Begins by itself as soon as the player has one.</summary>
public sealed class UnlimitedLives : Boost
{
    public override BoostType boostType => BoostType.UnlimitedLives;

    public override void OnStart()
    {
        base.OnStart();
        SharedManagers.boostManager.OnBoostInventoryChanged += changed =>
        {
            if (changed == boostType && BoostManager.GetBoostInventoryCount(boostType) > 0 && !PersistedDataManager.instance.GetUnlimitedLivesActive())
                SharedManagers.boostManager.ActivateBoost(boostType);
        };
    }

    public override void Activate() => PersistedDataManager.instance.SetUnlimitedLivesActive(true);
}

/// <summary>Another duel with the same rival, and something to win it with.</summary>
public sealed class BossBattleRetry : Boost
{
    [Within(0, 99)] public int RainbowBallAmount = 1;

    public override BoostType boostType => BoostType.BossBattleRetry;

    public override void Activate() =>
        PersistedDataManager.instance.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, nameof(BoostType.RainbowBall), RainbowBallAmount);
}
