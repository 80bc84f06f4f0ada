using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>
/// Hands out the texts that pop up over the board, and owns its middle: what concerns the whole board is said there one after
/// the other.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class GameTextManager : Component
{
    /// <summary>News gives way to the next when it begins to fade, but not sooner than this.</summary>
    private const float ReadingTime = 1f;

    private readonly List<Saying> _waiting = [];
    private double _freeAt;

    /// <summary>All texts on the board right now.</summary>
    internal List<GameTextController> Shown { get; } = [];

    /// <summary>Whether something waits to be said, so that whatever is shown now should make room soon.</summary>
    public bool IsSomebodyWaiting => _waiting.Count > 0;

    public override void OnCreate() => Managers.boardManager.OnStateChanged += OnBoardStateChanged;

    public override void OnLateUpdate()
    {
        if (_waiting.Count == 0 || Clock.Time < Math.Max(_freeAt, _waiting[0].NotBefore)) return;
        Saying next = _waiting[0];
        _waiting.RemoveAt(0);
        _freeAt = Clock.Time + next.Seconds;
        next.Show();
    }

    // Texts at a place

    public GameTextController ActivateGameText(string text, Vector3 position, float displayTime, string textType)
    {
        GameTextController controller = Managers.objectPoolManager.GetObject(textType, position, Quaternion.Identity).Require<GameTextController>();
        controller.Activate(text, position, displayTime, textType);
        return controller;
    }

    /// <summary>The same after a delay. The controller is there at once, so that its movement can be set.</summary>
    public GameTextController ActivateGameTextAsync(float delay, string text, Vector3 position, float displayTime, string textType)
    {
        GameTextController controller = ActivateGameText(text, position, displayTime, textType);
        controller.Node.SetActive(false);
        StartTask(ShowLater(controller, controller.Turn, delay));
        return controller;
    }

    // The middle of the board

    /// <summary>Answers a shot, with a picture or praise.</summary>
    /// <param name="seconds">How long nothing else is said.</param>
    /// <param name="show">Shows it, and returns its node.</param>
    /// <param name="delay">Seconds until it can be shown; it keeps its turn meanwhile.</param>
    public void Say(float seconds, Func<Node> show, float delay = 0f) => _waiting.Add(new Saying(seconds, show, Clock.Time + delay, IsNews: false));

    /// <summary>
    /// Tells news of the game: the text rises, and fades in the second half of its time. It is dropped if the next ball
    /// leaves first.
    /// </summary>
    public void Announce(string text, Vector3 position, float displayTime, string textType)
    {
        _waiting.Add(new Saying(MathF.Max(displayTime * 0.5f, ReadingTime), Show, Clock.Time, IsNews: true));

        Node Show()
        {
            GameTextController label = ActivateGameText(text, position, displayTime, textType);
            label.SetPositionTween(position, position + Vector3.UnitY, 1f);
            // Warnings of the last ball land from above.
            if (textType == ObjectPoolManager.PoolType.GameText_LastBall) label.SetScaleTween(3f * label.initialScale, label.initialScale, 4f);
            label.InvokeAsync(displayTime * 0.5f, () => label.SetFadeOut(displayTime * 0.5f));
            return label.Node;
        }
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state is BoardManager.State.ShotInProgress or BoardManager.State.AboutToLose or BoardManager.State.LevelFinished) _waiting.RemoveAll(static saying => saying.IsNews);
    }

    private static IEnumerator<Wait> ShowLater(GameTextController controller, int turn, float delay)
    {
        yield return Wait.Seconds(delay);
        // Returned early, the text may serve somebody else by now.
        if (controller.Turn == turn && controller.Alive() is not null) controller.Node.SetActive(true);
    }

    private readonly record struct Saying(float Seconds, Func<Node> Show, double NotBefore, bool IsNews);
}
