/*
 * Fills the sheet with the level's title, objectives and best stars, and lets the player page
 * through the playable masters where that is allowed. OnStart builds the list of masters and the
 * index into it, on which Choose, SetupMaster and the preloading task rely. Each step of paging
 * makes the chosen master the current one at once, so Play and Close only answer the dialog and
 * hand over no choice.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>Before a level: what it asks for, and who rides the cannon.</summary>
public sealed class GUIIntroDialog : Component
{
    private const float MasterPreloadInterval = 0.2f;

    // What the template holds

    public Label levelNameText = null!;
    public List<Node> filledStars = [];
    public SpriteWidget objectiveIconPlaceholder = null!;
    public List<Label> objectivesText = [];
    public Node previousMasterButton = null!;
    public Node nextMasterButton = null!;
    public Label masterNameText = null!;
    public Label masterPowerText = null!;

    private DialogCharacter _character = null!;
    private List<MasterPowersManager.MasterPowerID> _availableMasterPowerIDs = [];
    private int _currentMasterPowerIndex;

    public event Action? OnPlay;

    public event Action? OnClose;

    public override void OnStart()
    {
        int bestStars = PersistedDataManager.instance.GetLevelMaxStars(Host.Scenes.CurrentName);
        // With 2 best stars, entries 0 and 1 are shown and the rest hidden.
        for (int i = 0; i < filledStars.Count; i++) filledStars[i].SetActive(i < bestStars);
        levelNameText.Text = DialogManager.GetLevelTitle();
        DialogManager.SetupObjectives(objectivesText, objectiveIconPlaceholder);

        _character = Node.Require<DialogCharacter>();
        MasterPowersManager masters = Managers.masterPowersManager;
        _availableMasterPowerIDs = masters.GetPlayableMasterPowerIDs();
        // The default master joins the list even if it isn't among the playable ones, so IndexOf
        // finds it and the list is never empty.
        if (!_availableMasterPowerIDs.Contains(masters.defaultMasterPowerID)) _availableMasterPowerIDs.Add(masters.defaultMasterPowerID);
        _currentMasterPowerIndex = _availableMasterPowerIDs.IndexOf(masters.defaultMasterPowerID);
        SetupMaster();
        bool canChoose = CanChooseMaster();
        previousMasterButton.SetActive(canChoose);
        nextMasterButton.SetActive(canChoose);

        StartTask(PreloadMasters());
    }

    /// <summary>
    /// Needs the list from OnStart. A single master leaves nothing to choose. A level completed
    /// before gives free choice even where the default master is forced; any other level needs both
    /// no forcing and the tunable for consumable masters.
    /// </summary>
    public bool CanChooseMaster()
    {
        if (_availableMasterPowerIDs.Count <= 1) return false;
        if (SharedManagers.levelManager.HasCompletedLevel(Host.Scenes.CurrentName)) return true;
        return !Managers.masterPowersManager.forceDefaultMaster && GameDataTunables.IsConsumableMastersEnabled();
    }

    // Named by the dialog's buttons

    public void OnNextMasterButtonClick() => Choose(1);

    public void OnPrevMasterButtonClick() => Choose(-1);

    public void OnPlayButtonRelease() => DialogManager.Answer(this, OnPlay);

    public void OnCloseButtonRelease() => DialogManager.Answer(this, OnClose);

    private void Choose(int step)
    {
        int count = _availableMasterPowerIDs.Count;
        // Adding count keeps the left side from going negative, as % keeps its sign in C#: with 3
        // masters, stepping back from 0 gives (0 - 1 + 3) % 3 = 2.
        _currentMasterPowerIndex = (_currentMasterPowerIndex + step + count) % count;
        SetupMaster();
    }

    private void SetupMaster()
    {
        _character.Restore();
        MasterPower? master = Managers.masterPowersManager.SetCurrentMaster(_availableMasterPowerIDs[_currentMasterPowerIndex], false);
        masterNameText.Text = master?.GetLocalizedName() ?? "";
        masterPowerText.Text = master?.GetLocalizedPowerName() ?? "";
        // Behind the loading screen nobody would see the entrance.
        this.InvokeWhenConditionIsTrue(_character.Enter, static () => !SharedManagers.levelManager.isLoadingScreenUp);
    }

    /// <summary>Makes the characters one by one before they are asked for, as each takes a moment.</summary>
    private IEnumerator<Wait> PreloadMasters()
    {
        ShooterCharacter? rider = Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>();
        // Paging changes only the index; adding to or removing from this list while the task waits
        // would make the loop throw.
        foreach (MasterPowersManager.MasterPowerID id in _availableMasterPowerIDs)
        {
            yield return Wait.Seconds(MasterPreloadInterval);
            if (Managers.masterPowersManager.GetMasterPower(id) is { } master) rider?.GetOrCreateCachedCharacter(master);
        }
    }
}
