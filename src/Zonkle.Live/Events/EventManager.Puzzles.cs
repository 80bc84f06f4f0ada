using Zonkle.Game.Boosts;
using Zonkle.Live.Store;

namespace Zonkle.Live.Events;

/// <summary>The puzzle of the day, and what it pays.</summary>
public sealed partial class EventManager
{
    private const int EVENTBOOST_AVAILABILITY = 1;

    /// <summary>
    /// The puzzle that the player is playing, until it pays. It counts for the day on which he began it, even if he wins it
    /// after midnight.
    /// </summary>
    private EventPuzzleData? _startedPuzzle;

    public bool HasCompletedTodaysPuzzle() => IsEventActive() && _currentEvent!.HasCompletedTodaysPuzzle();

    public void LoadTodaysPuzzle()
    {
        if (_currentEvent?.GetTodaysPuzzle() is { IsCompleted: false } puzzle) SharedManagers.levelManager.DoSceneLoad(puzzle.scene, true);
    }

    public bool IsCurrentLevelAnEventLevel() =>
        _events?.Values.Any(known => known.puzzles.Any(puzzle => puzzle.scene == Host.Scenes.CurrentName)) == true;

    /// <summary>The puzzle that was won and paid for last, until the map has told of it.</summary>
    public EventPuzzleData? wonPuzzle { get; set; }

    /// <summary>Pays for the puzzle that was just won for the first time; the map tells of it.</summary>
    public void MarkPuzzleCompletedAndApplyReward()
    {
        if (_startedPuzzle is not { IsCompleted: true } puzzle) return;
        _startedPuzzle = null;
        Saved.ChangeTogether(() =>
        {
            Grant(puzzle.rewardContents);
            if (puzzle.owner.ShouldApplyMaxReward()) Grant(puzzle.owner.maxRewardContents);
        });
        UpdateNotifications();
        NotifyWonTodaysPuzzle(puzzle);
    }

    private void NotifyWonTodaysPuzzle(EventPuzzleData won) => wonPuzzle = won;

    private static void Grant(IReadOnlyList<MTXBundleItem> items)
    {
        foreach (MTXBundleItem item in items)
        {
            SharedManagers.boostManager.GrantRewardBundleItem(item);
            if (item.GetItemAsBoost() == Boost.BoostType.RockIt) Saved.SetEventBoostAvailability(EVENTBOOST_AVAILABILITY);
        }
    }

    private void NoteStartedPuzzle(string sceneName)
    {
        // A new attempt is still the same puzzle.
        if (_startedPuzzle?.scene == sceneName) return;
        _startedPuzzle = _currentEvent?.GetTodaysPuzzle() is { IsCompleted: false } today && today.scene == sceneName ? today : null;
    }
}
