using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Lessons;

namespace Zonkle.Screens.LevelStart;

/// <summary>Before a level: what it asks for, and who rides the cannon.</summary>
public sealed partial class GUIIntroDialog : Component, IIntroDialog
{
    // What the template holds

    public Label levelNameText = null!;
    public List<Node> filledStars = [];
    public List<Node> emptyStars = [];
    public SpriteWidget objectiveIconPlaceholder = null!;
    public List<Label> objectivesText = [];

    /// <summary>Shown once the player has won the last level.</summary>
    public Node[] celebrationModeItems = [];

    /// <summary>Off in a template without a choice of Masters, or without boosts to take along.</summary>
    public bool hasMaster = true;
    public bool hasBoosts = true;

    public event Action? OnPlay;

    public event Action? OnClose;

    public override void OnStart()
    {
        PrepareVideos();
        bool hasStars = SharedManagers.levelManager.keepsStars;
        int bestStars = hasStars ? PersistedDataManager.instance.GetLevelMaxStars(Host.Scenes.CurrentName) : 0;
        for (int i = 0; i < filledStars.Count; i++) filledStars[i].SetActive(i < bestStars);
        foreach (Node star in emptyStars) star.SetActive(hasStars);
        levelNameText.Text = LevelHeading.GetLevelTitle();
        LevelHeading.SetupObjectives(objectivesText, objectiveIconPlaceholder);
        foreach (Node item in celebrationModeItems) item.SetActive(SharedManagers.levelManager.HasCompletedLastLevel());

        if (hasMaster) SetupMasters();
        if (hasBoosts) SetupBoosts();
        TutorialHandler? lesson = TeachNewBoost();
        // Over a lesson a Master would lay his panel on the very boost that it is about.
        if (hasMaster) this.InvokeWhenConditionIsTrue(() => TryShowMasterCreditReminder(lesson is not null), () => lesson?.IsTutorialActive() != true);
        OfferVideo();
    }

    public override void OnDestroy()
    {
        SharedManagers.boostManager.OnBoostInventoryChanged -= OnBoostInventoryChanged;
        SharedManagers.adsMediatorManager.OnRewardVideoAdRewarded -= OnRewardVideoAdRewarded;
        Host.Destroy(_masterBanner);
    }

    // Called by the dialog's buttons

    public void OnPlayButtonRelease()
    {
        if (this.Alive() is null) return;
        if (hasMaster) TakeMaster();
        ActivateBoosts();
        DialogManager.Answer(this, OnPlay);
    }

    public void OnCloseButtonRelease() => DialogManager.Answer(this, OnClose);
}
