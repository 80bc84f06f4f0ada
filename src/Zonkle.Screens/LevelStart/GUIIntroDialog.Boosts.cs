using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Screens.Lessons;

namespace Zonkle.Screens.LevelStart;

/// <summary>What the player takes along.</summary>
public sealed partial class GUIIntroDialog
{
    /// <summary>What may be offered here, in this order; the tiles take the first that help on this level.</summary>
    public List<Boost.BoostType> selectableBoostTypes = [];
    public List<IntroDialogBoost> introDialogBoosts = [];

    /// <summary>Tells that burning balls will begin by themselves.</summary>
    public Node? pyroBallBadge;

    private void SetupBoosts()
    {
        BoostManager boosts = SharedManagers.boostManager;
        // Nobody should pay for a duel that he is meant to lose.
        List<Boost.BoostType> usable = Managers.bossBattleManager.isScriptedLoss ? [] : selectableBoostTypes.FindAll(boosts.CanActivateBoost);
        for (int i = 0; i < introDialogBoosts.Count; i++)
        {
            Boost.BoostType type = i < usable.Count ? usable[i] : Boost.BoostType.Unknown;
            introDialogBoosts[i].SetupBoostButton(type, boosts.GetBoost(type)?.iconSpriteName ?? "");
        }
        ShowPyroBallBadge();
        boosts.OnBoostInventoryChanged += OnBoostInventoryChanged;
    }

    /// <summary>Teaches at most one new boost, on the first attempt, and shows no other one then. Returns its lesson, if there is one.</summary>
    private TutorialHandler? TeachNewBoost()
    {
        if (!SharedManagers.levelManager.IsFirstAttemptAtCurrentLevel() || introDialogBoosts.Find(static tile => tile.TeachIfNew()) is not { } taught) return null;
        foreach (IntroDialogBoost tile in introDialogBoosts)
            if (tile != taught) tile.unlockedButton.SetActive(false);
        return taught.Node.Require<TutorialHandler>();
    }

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
