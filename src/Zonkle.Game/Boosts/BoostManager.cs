using Zonkle.Progress.Save;

namespace Zonkle.Game.Boosts;

/// <summary>The player's stock of boosts: counts, use and refund, and the gifts that come when a level starts. The save data keeps the counts.</summary>
public sealed class BoostManager : Component
{
    public const string BoostInventoryCategory = "Boosts";

    /// <summary>Each template there is a boost.</summary>
    private const string BoostsFolder = "boosts";

    /// <summary>Asks before something is bought; without it a purchase begins at once.</summary>
    public Template? purchaseConfirmationDialogTemplate;

    private readonly SortedDictionary<Boost.BoostType, Boost> _boosts = [];

    public event Action<Boost.BoostType>? OnBoostActivated;

    public event Action<Boost.BoostType>? OnBoostDeactivated;

    public event Action<Boost.BoostType>? OnBoostInventoryChanged;

    /// <summary>The player got boosts: true as a gift to learn with, false for money. Prizes and the contents of bundles raise nothing.</summary>
    public event Action<Boost.BoostType, bool>? OnBoostsGranted;

    /// <summary>Where the player buys, for reports.</summary>
    public string telemetryLocation { get; set; } = Place.InSession;

    public RockIt? rockIt => GetBoost(Boost.BoostType.RockIt) as RockIt;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public override void OnCreate()
    {
        foreach (Template template in Host.Content.GetTemplates(BoostsFolder))
        {
            var boost = template.Instantiate<Boost>(Node);
            _boosts.Add(boost.boostType, boost);
        }
        SharedManagers.OnBoardManagerStart += OnBoardStart;
    }

    public override void OnDestroy() => SharedManagers.OnBoardManagerStart -= OnBoardStart;

    private void OnBoardStart()
    {
        bool given = false;
        foreach (Boost boost in _boosts.Values) given |= boost.SeedBoost();
        if (given) Saved.Save();
    }

    // Stock

    public static int GetBoostInventoryCount(Boost.BoostType boostType) => Saved.GetInventoryItemCount(BoostInventoryCategory, boostType.ToString());

    public static bool GetBoostSeeded(Boost.BoostType boostType) => Saved.GetInventoryItemSeeded(BoostInventoryCategory, boostType.ToString());

    public static void RecordBoostSeeded(Boost.BoostType boostType) => Saved.RecordInventoryItemSeeded(BoostInventoryCategory, boostType.ToString());

    public static bool GetBoostExtraSeeded(Boost.BoostType boostType, string levelDescriptiveName) =>
        Saved.GetInventoryItemExtraSeeded(BoostInventoryCategory, boostType.ToString(), levelDescriptiveName);

    public static void RecordBoostExtraSeeded(Boost.BoostType boostType, string levelDescriptiveName) =>
        Saved.RecordInventoryItemExtraSeeded(BoostInventoryCategory, boostType.ToString(), levelDescriptiveName);

    /// <param name="isSeeded">A gift of the game to learn with.</param>
    /// <param name="isFree">A prize, or part of a bundle, whose sale is recorded and reported by itself.</param>
    public void GrantBoosts(Boost.BoostType boostType, int boostAmount, bool isSeeded, bool isFree)
    {
        ChangeCount(boostType, boostAmount);
        if (!isSeeded && !isFree) Saved.RecordUserHasMonetized();
        if (isSeeded || !isFree) OnBoostsGranted.Raise(boostType, isSeeded);
        Saved.SaveImmediate(true, false);
        OnBoostInventoryChanged.Raise(boostType);
    }

    private static void ChangeCount(Boost.BoostType boostType, int delta) => Saved.ModifyInventoryItemCount(BoostInventoryCategory, boostType.ToString(), delta);

    // Use

    public Boost? GetBoost(Boost.BoostType boostType) => _boosts.GetValueOrDefault(boostType);

    public bool IsBoostUnlocked(Boost.BoostType boostType) => GetBoost(boostType)?.IsUnlocked() == true;

    public bool CanActivateBoost(Boost.BoostType boostType) => GetBoost(boostType)?.CanActivate() == true;

    public void ActivateBoost(Boost.BoostType boostType)
    {
        if (!CanActivateBoost(boostType) || GetBoostInventoryCount(boostType) <= 0) return;
        ChangeCount(boostType, -1);
        Saved.IncrementBoostsUsedCount();
        Saved.RecordItemUsed(BoostInventoryCategory, boostType.ToString(), 1);
        _boosts[boostType].Activate();
        OnBoostActivated.Raise(boostType);
    }

    /// <summary>Takes a boost back that has not worked yet.</summary>
    public void DeactivateBoost(Boost.BoostType boostType)
    {
        if (GetBoost(boostType) is not { } boost || !boost.CanDeactivate()) return;
        Saved.ReturnItem(BoostInventoryCategory, boostType.ToString());
        boost.Deactivate();
        OnBoostDeactivated.Raise(boostType);
    }

    public void DeactivateAllBoosts()
    {
        foreach (Boost.BoostType boostType in _boosts.Keys) DeactivateBoost(boostType);
    }

    /// <summary>Gives the player back a boost that was meant for the whole level but couldn't help him.</summary>
    public void GiveBack(Boost.BoostType boostType)
    {
        Saved.ReturnItem(BoostInventoryCategory, boostType.ToString());
        OnBoostInventoryChanged.Raise(boostType);
    }

    /// <summary>True while a lightning strike waits for its target, strikes, or struck with the last shot.</summary>
    public bool IsLightningStrikeActive() => rockIt?.IsActive() == true;

    public bool IsEggNetOut() => GetBoost(Boost.BoostType.EggNet) is EggNet net && net.IsActivated();

    /// <summary>Burning balls come by themselves on a level that the player has not won yet.</summary>
    public bool ShouldForcePyroBall() => GetBoostInventoryCount(Boost.BoostType.PyroBall) > 0 && !SharedManagers.levelManager.HasCompletedLevel(Host.Scenes.CurrentName);

    public string GetDeferredGrantMessage(Boost.BoostType boostType) => GetBoost(boostType)?.GetDeferredGrantMessage() ?? "";
}
