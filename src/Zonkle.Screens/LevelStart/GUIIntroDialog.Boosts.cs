using Zonkle.Game.Board;
using Zonkle.Game.Boosts;

namespace Zonkle.Screens.LevelStart;

/// <summary>What the player takes along.</summary>
public sealed partial class GUIIntroDialog
{
    /// <summary>What may be offered here, in this order; the tiles take the first that help on this level.</summary>
    public List<Boost.BoostType> selectableBoostTypes = [];
    public List<IntroDialogBoost> introDialogBoosts = [];

    /// <summary>In place of the tiles where nothing may be taken along.</summary>
    public Node noBoosts = null!;

    /// <summary>Tells that burning balls will begin by themselves.</summary>
    public Node? pyroBallBadge;

    private void SetupBoosts()
    {
        BoostManager boosts = SharedManagers.boostManager;
        // Nobody should pay for a duel that he is meant to lose.
        List<Boost.BoostType> usable = Managers.bossBattleManager.isScriptedLoss ? [] : selectableBoostTypes.FindAll(boosts.CanActivateBoost);
        // The tiles that are needed stand in the middle.
        Vector3 gap = introDialogBoosts is [var first, var second, ..] ? second.Node.LocalPosition - first.Node.LocalPosition : default;
        Vector3 shift = gap * (0.5f * Math.Max(0, introDialogBoosts.Count - usable.Count));
        for (int i = 0; i < introDialogBoosts.Count; i++)
        {
            Boost.BoostType type = i < usable.Count ? usable[i] : Boost.BoostType.Unknown;
            introDialogBoosts[i].SetupBoostButton(type, boosts.GetBoost(type)?.iconSpriteName ?? "");
            introDialogBoosts[i].Node.SetActive(type != Boost.BoostType.Unknown);
            introDialogBoosts[i].Node.LocalPosition += shift;
        }
        noBoosts.SetActive(usable.Count == 0);
        ShowPyroBallBadge();
        boosts.OnBoostInventoryChanged += OnBoostInventoryChanged;
    }

    /// <summary>Teaches at most one new boost, on the first attempt; true if there was one.</summary>
    private bool TeachNewBoost() =>
        SharedManagers.levelManager.IsFirstAttemptAtCurrentLevel() && introDialogBoosts.Exists(static tile => tile.TeachIfNew());

    private void OnBoostInventoryChanged(Boost.BoostType type)
    {
        introDialogBoosts.Find(tile => tile.boostType == type && tile.unlockedButton.ActiveSelf)?.UpdateBoostButton();
        ShowPyroBallBadge();
    }

    private void ShowPyroBallBadge() => pyroBallBadge?.SetActive(SharedManagers.boostManager.ShouldForcePyroBall());

    private void ActivateBoosts()
    {
        foreach (IntroDialogBoost tile in introDialogBoosts)
            if (tile.IsBoostEnabled()) SharedManagers.boostManager.ActivateBoost(tile.boostType);
    }
}
