using Zonkle.Game.Elements;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Boosts;

/// <summary>
/// A consumable that helps for one level or shot. There is one component of each kind, which lives as long as the game.
/// What it needs of a board it looks up at the moment of use.
/// </summary>
public abstract class Boost : Component, ABTestable
{
    public enum BoostType
    {
        Unknown = -1,
        ExtraGreenPegs = 0,
        ExtraPurplePegs = 1,
        SuperMaster = 2,
        RainbowBall = 3,
        TimeBombExtender = 4,
        RingOfFire = 5,
        ExtraBalls = 6,
        SuperGuide = 7,
        ExtraBallsPointOfLoss = 8,
        ExtraLivesDeferred = 9,
        CrewGateDeferred = 10,
        PyroBall = 11,
        EggNet = 12,
        UnlimitedLives = 13,
        CoinsDeferred = 14,
        BossBattleRetry = 15,
        RockIt = 16,
    }

    // Settings

    /// <summary>The level that unlocks the boost; "" for none.</summary>
    public string unlockedAtLevel = "";

    /// <summary>Names of lessons: where the player finds the boost, on the first attempt at that level; after he has won it; after losses.</summary>
    public string tutorialName = "";
    public string postLevelTutorialName = "";
    public string reminderTutorialName = "";

    /// <summary>
    /// A reminder is due each time this many more lives are lost on a level. A player who has none of the boost gets
    /// the amount below with it.
    /// </summary>
    [Within(1, 1000)] public int reminderLossFrequency = 5;
    [Within(0, 99)] public int reminderSeedAmount;

    /// <summary>What the player holds when the boost is new.</summary>
    [Within(0, 99)] public int seedAmount = 3;

    /// <summary>The test variable that sets <see cref="seedAmount"/>; "" for none.</summary>
    public string abTestVariableKey = "";

    public string BoostNameStringKey = "";
    public string purchaseConfirmationTitle = "";
    public string purchaseConfirmationDescription = "";
    public string iconSpriteName = "";
    public string largeIconSpriteName = "";

    /// <summary>It belongs to a live event, and unlocks when its level is reached.</summary>
    public bool eventRelated;

    /// <summary>What the boost does, in a few words, for the texts of lessons.</summary>
    public Dictionary<string, string> WhatItDoes => new() { ["{WHAT}"] = DialogManager.Localized(purchaseConfirmationDescription) };

    // What a kind is

    public abstract BoostType boostType { get; }

    public virtual bool CanActivate() => true;

    public virtual void Activate() { }

    /// <summary>Whether it can still be taken back for a refund.</summary>
    public virtual bool CanDeactivate() => false;

    public virtual void Deactivate() { }

    /// <summary>The message when a bought boost arrives so late that nothing waits for it any more; "" for none.</summary>
    public virtual string GetDeferredGrantMessage() => "";

    /// <summary>An egg fell below the floor; true if this boost rescues it.</summary>
    public virtual bool RescueEgg(EggHatcher egg) => false;

    // Life cycle

    public override void OnCreate()
    {
        if (abTestVariableKey.Length == 0) return;
        SharedManagers.abTestManager.RegisterTestable(this);
        SharedManagers.abTestManager.OnReceivedData += OnTestsReceived;
    }

    public override void OnStart()
    {
        if (abTestVariableKey.Length == 0) SeedBoost();
    }

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(abTestVariableKey, out string? value)) ABTestManager.TryConvertValueAbsolute(value, ref seedAmount, 0);
    }

    private void OnTestsReceived()
    {
        SharedManagers.abTestManager.OnReceivedData -= OnTestsReceived;
        SeedBoost();
    }

    // Unlocking and gifts

    public virtual bool IsUnlocked()
    {
        if (unlockedAtLevel.Length == 0 || Host.Scenes.CurrentName == unlockedAtLevel) return true;
        return eventRelated ? !PersistedDataManager.instance.IsLevelLocked(unlockedAtLevel) : SharedManagers.levelManager.HasCompletedLevel(unlockedAtLevel);
    }

    /// <summary>Fills the player's stock when the boost is new, and for levels that give some on top; true if there was anything to give.</summary>
    public bool SeedBoost()
    {
        bool isFirstAttempt = SharedManagers.levelManager.IsFirstAttemptAtCurrentLevel();
        bool given = Host.Scenes.CurrentName == unlockedAtLevel && isFirstAttempt && !BoostManager.GetBoostSeeded(boostType) && SeedAtUnlockLevel();
        return SeedForLevel(isFirstAttempt) || given;
    }

    private bool SeedAtUnlockLevel()
    {
        TakeSeedAmountFromTunables();
        int held = BoostManager.GetBoostInventoryCount(boostType);
        int amount = seedAmount - held;
        if (amount <= 0) return false;
        // One to learn with; the others come after the level is won.
        if (postLevelTutorialName.Length > 0) amount = held == 0 ? 1 : 0;
        SharedManagers.boostManager.GrantBoosts(boostType, amount, isSeeded: true, isFree: false);
        BoostManager.RecordBoostSeeded(boostType);
        return true;
    }

    private bool SeedForLevel(bool isFirstAttempt)
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled() || !Managers.InstanceInitialized() || LevelManager.IsMetamapActiveScene()) return false;
        string level = Managers.boardManager.levelDescriptiveName;
        if (BoostManager.GetBoostExtraSeeded(boostType, level)) return false;
        GameDataTunables.GetExtraBoostSeededAmmount(boostType.ToString(), level, isFirstAttempt, out int? amount);
        if (amount is not > 0) return false;
        SharedManagers.boostManager.GrantBoosts(boostType, amount.Value, isSeeded: true, isFree: false);
        BoostManager.RecordBoostExtraSeeded(boostType, level);
        return true;
    }

    /// <summary>The rest of the gift, after the level that unlocks the boost is won.</summary>
    public bool SeedBoostPostLevel()
    {
        TakeSeedAmountFromTunables();
        if (seedAmount <= 1) return false;
        SharedManagers.boostManager.GrantBoosts(boostType, seedAmount - 1, isSeeded: true, isFree: false);
        return true;
    }

    /// <summary>The player keeps losing a level for which this boost is made.</summary>
    public bool ShouldShowBoostReminder()
    {
        string level = Host.Scenes.CurrentName;
        int losses = PersistedDataManager.instance.GetLivesLostOnLevel(level);
        return !SharedManagers.levelManager.HasCompletedLevel(level) && IsUnlocked()
            && Managers.objectivesManager.GetPrimaryObjective()?.recommendedBoostType == boostType && losses > 0 && losses % reminderLossFrequency == 0;
    }

    private void TakeSeedAmountFromTunables()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.GetBoostSeededAmmount(boostType.ToString(), out int? amount);
        if (amount is > 0) seedAmount = amount.Value;
    }
}
