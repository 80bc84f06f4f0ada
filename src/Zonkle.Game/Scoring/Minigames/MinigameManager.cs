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
    private bool _minimumPlayTimeMet;
    private CranwickGameManager? _cranwicks;

    /// <summary>The game is on, or its points are still being counted.</summary>
    public bool isPlayed => _hasBegun && !(Managers.objectRegistry.feverScoreTally._isMinigameTallyComplete && _cranwicks?.CanLevelComplete() != false);

    public event Action? OnMinigameStarted;

    /// <summary>The minigame has lasted long enough: its points can be counted.</summary>
    public event Action? OnMinigameComplete;

    public bool CanLevelComplete() => _minimumPlayTimeMet;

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
        _cranwicks = (Managers.masterPowersManager.currentMasterPower?.minigameTemplate ?? bubbleOrganTemplate)
            .Instantiate(Managers.objectRegistry.levelObjects).Get<CranwickGameManager>();
        Managers.objectRegistry.minigamePrompt?.Activate();
        this.InvokeAsync(minimumPlayTime, () =>
        {
            _minimumPlayTimeMet = true;
            OnMinigameComplete.Raise();
        });
        board.AllowLevelToComplete += CanLevelComplete;
        OnMinigameStarted.Raise();
    }
}
