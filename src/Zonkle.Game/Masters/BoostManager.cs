namespace Zonkle.Game.Masters;

/// <summary>The player's boosts. None can be used yet, so all are locked; what the store gives out is kept for later.</summary>
public sealed class BoostManager : Component
{
    private readonly List<Boost.BoostType> active = [];

    public event Action<Boost.BoostType>? OnBoostActivated;

    public event Action<Boost.BoostType>? OnBoostDeactivated;

    private const string BoostInventoryCategory = "Boosts";

    /// <summary>Each template there is a boost.</summary>
    private const string BoostsFolder = "boosts";

    private readonly Dictionary<Boost.BoostType, Boost> boosts = [];

    /// <summary>The rocket, once it can be used.</summary>
    public RockIt? rockIt => GetBoost(Boost.BoostType.RockIt) as RockIt;

    public override void OnCreate()
    {
        foreach (Template template in Host.Content.GetTemplates(BoostsFolder))
        {
            var boost = template.Instantiate<Boost>(Node);
            boosts.Add(boost.boostType, boost);
        }
    }

    public Boost? GetBoost(Boost.BoostType boostType) => boosts.GetValueOrDefault(boostType);

    public bool IsBoostUnlocked(Boost.BoostType boostType) => false;

    public static int GetBoostInventoryCount(Boost.BoostType boostType) =>
        PersistedDataManager.instance.GetInventoryItemCount(BoostInventoryCategory, boostType.ToString());

    public bool ShouldForcePyroBall() => false;

    public void ActivateBoost(Boost.BoostType boostType)
    {
        if (!IsBoostUnlocked(boostType)) return;
        active.Add(boostType);
        OnBoostActivated.Raise(boostType);
    }

    public void DeactivateAllBoosts()
    {
        foreach (Boost.BoostType boostType in active) OnBoostDeactivated.Raise(boostType);
        active.Clear();
    }

    /// <summary>True while a lightning strike waits for its target, strikes, or struck with the last shot.</summary>
    public bool IsLightningStrikeActive() => false;

    /// <summary>Tells the player that a boost came when nobody waited for it any more; "" for none.</summary>
    public string GetDeferredGrantMessage(Boost.BoostType boostType) => boostType switch
    {
        Boost.BoostType.ExtraBallsPointOfLoss => DialogManager.Localized("DeferredPurchaseMoreBalls"),
        Boost.BoostType.ExtraLivesDeferred => DialogManager.Localized("DeferredPurchaseExtraLives"),
        Boost.BoostType.CrewGateDeferred => DialogManager.Localized("DeferredPurchaseCrewGate"),
        Boost.BoostType.CoinsDeferred => DialogManager.Localized("DeferredPurchaseCoins"),
        _ => "",
    };

    /// <summary>Gives the player all that is in a bundle, and saves.</summary>
    public void GrantBundleContents(MTXBundle bundle, Action? onCompleteCallback, bool purchase)
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        if (purchase) saved.RecordUserHasMonetized();
        foreach (MTXBundleItem item in (MTXBundleItem[])[bundle.primaryOffer, .. bundle.bonusOffers])
        {
            switch (item.GetItemAsBoost())
            {
                case Boost.BoostType.Unknown:
                    break;
                case Boost.BoostType.CoinsDeferred:
                    SharedManagers.transactionDecider.coinManager.Deposit(item.quantity);
                    NativeAlertHelper.ShowNativeAlert("", DialogManager.Localized("MTX_COIN_DEFERRED_GRANTED"), null, "", "", cancelable: true);
                    break;
                case var boost:
                    saved.ModifyInventoryItemCount(BoostInventoryCategory, boost.ToString(), item.quantity);
                    break;
            }
        }
        onCompleteCallback?.Invoke();
        saved.SaveImmediate(true, false);
    }
}
