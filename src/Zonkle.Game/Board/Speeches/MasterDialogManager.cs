using Zonkle.Engine.Input;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Board.Speeches;

/// <summary>
/// What the Masters have to say: before a level that the player hasn't won, after the duel that the story loses, and
/// at the end of the map.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class MasterDialogManager : Component
{
    /// <summary>What Masters say before this level, in order.</summary>
    public List<MasterDialogData> dialogList = [];
    public Template masterDialogPrefab = null!;

    /// <summary>The level before which they spoke last in this run of the game: nobody repeats himself at the next try.</summary>
    private static readonly PerHost<string> LastLevelShown = new(static _ => "");

    private IReadOnlyList<MasterDialogData> _currentDialogList = [];
    private Action? _currentCompleteCallback;
    private bool _useTextIndex;
    private IMasterDialog? _dialog;

    public event Action? OnMasterDialogsComplete;

    /// <summary>A Master begins to speak; the number is the speech's place in its list.</summary>
    public event Action<int>? OnMasterSpeaks;

    public override void OnCreate() => OnMasterDialogsComplete += SharedManagers.levelManager.OnMasterDialogsComplete;

    public void ShowMasterDialogs()
    {
        LevelManager levels = SharedManagers.levelManager;
        string level = Host.Scenes.CurrentName;
        string judged = levels.isLevelInSeries() ? levels.GetFinalLevelInSeries(level)! : level;
        bool isNews = dialogList.Count > 0 && PersistedDataManager.instance.GetLevelMaxStars(judged) == 0 && LastLevelShown.Value != level;
        if (isNews) LastLevelShown.Value = level;
        Show(isNews ? dialogList : [], OnMasterDialogsComplete, useTextIndex: true);
    }

    /// <summary>Plays a list of the caller's, which has its own texts.</summary>
    public void ShowMasterDialogList(IReadOnlyList<MasterDialogData> customDialogList, Action completeCallback) =>
        Show(customDialogList, completeCallback, useTextIndex: false);

    private void Show(IReadOnlyList<MasterDialogData> list, Action? complete, bool useTextIndex)
    {
        (_currentDialogList, _currentCompleteCallback, _useTextIndex) = (list, complete, useTextIndex);
        ShowDialog(0);
    }

    private void ShowDialog(int index)
    {
        if (index == _currentDialogList.Count)
        {
            CloseDialog();
            _currentCompleteCallback.Raise();
            return;
        }
        OnMasterSpeaks.Raise(index);
        MasterDialogData data = _currentDialogList[index];
        if (data.overrideWithPrefab is { } other) ShowOther(other, index);
        else ShowMaster(data, index);
    }

    private void ShowMaster(MasterDialogData data, int index)
    {
        _dialog ??= DialogManager.SpawnDialog(masterDialogPrefab).Require<IMasterDialog>();
        if (_useTextIndex) _dialog.InitializeFrom(data, index);
        else _dialog.InitializeFromData(data);
        _dialog.SetDismissAction(() => ShowDialog(index + 1));
        Managers.soundManager.MasterDialogBoxOpen(data.masterSpritePrefab);
    }

    private void ShowOther(Template template, int index)
    {
        CloseDialog();
        Node dialog = DialogManager.SpawnDialog(template);
        // The handler knows which of several buttons closes the dialog.
        if (dialog.GetBelow<GUIFUEDialogHandler>() is { } handler) handler.OnRelease += Dismiss;
        else dialog.GetBelow<TouchItem>()!.Clicked += Dismiss;

        void Dismiss()
        {
            if (dialog.Alive() is null) return;
            Host.Destroy(dialog);
            ShowDialog(index + 1);
        }
    }

    private void CloseDialog()
    {
        if (_dialog is Component dialog) DialogManager.Answer(dialog, null);
        _dialog = null;
    }
}
