namespace Zonkle.Game.Scoring.Minigames;

/// <summary>
/// Closes some finales with a short game for a bonus: that of the Master on the cannon, or the <see cref="BubbleOrgan"/>.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class MinigameManager : Component
{
    // Settings

    /// <summary>The level ends with a minigame once its third star has popped. A touched bonus peg brings one too, with or without stars.</summary>
    public bool shouldActivateMinigame;

    public Template bubbleOrganTemplate = null!;

    /// <summary>Seconds that a minigame lasts at least.</summary>
    [Within(1, 60)]
    public float minimumPlayTime = 8f;

    // State

    private bool _hasBegun;

    public bool isMinigameComplete { get; private set; }

    /// <summary>The game is on, or its points are still being counted.</summary>
    public bool isPlayed => _hasBegun && !(isMinigameComplete && Managers.objectRegistry.feverScoreTally._isMinigameTallyComplete);

    public event Action? OnMinigameStarted;

    /// <summary>The minigame is over: its points can be counted.</summary>
    public event Action? OnMinigameComplete;

    public override void OnStart()
    {
        if (shouldActivateMinigame) Managers.objectRegistry.feverStarUI.OnMaxStarPop += ActivateMinigame;
    }

    public void SetShouldActivateMinigame(bool enable)
    {
        if (shouldActivateMinigame == enable) return;
        shouldActivateMinigame = enable;
        if (enable) Managers.pegManager.OnCrumbleComplete += ActivateMinigame;
        else Managers.pegManager.OnCrumbleComplete -= ActivateMinigame;
    }

    private void ActivateMinigame()
    {
        BoardManager board = Managers.boardManager;
        // The finale may crumble pegs while balls still fall into its boats.
        if (_hasBegun || !Managers.feverManager.IsFeverModeActive() || board.ballCount > 0 || board.GetActiveBallCount() > 0) return;
        _hasBegun = true;
        Node minigame = (Managers.masterPowersManager.currentMasterPower?.minigameTemplate ?? bubbleOrganTemplate).Instantiate(Managers.objectRegistry.levelObjects);
        Managers.objectRegistry.minigamePrompt?.Activate();
        Managers.soundManager.MinigameStarts();
        board.AllowLevelToComplete += () => isMinigameComplete;
        StartTask(WaitForEnd(minigame.Get<CranwickGameManager>()));
        OnMinigameStarted.Raise();
    }

    private IEnumerator<Wait> WaitForEnd(CranwickGameManager? cranwicks)
    {
        yield return Wait.Seconds(minimumPlayTime);
        if (cranwicks is not null) yield return Wait.Until(() => cranwicks.isOver);
        isMinigameComplete = true;
        OnMinigameComplete.Raise();
    }
}
