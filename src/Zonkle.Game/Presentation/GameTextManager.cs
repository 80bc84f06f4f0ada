using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>Hands out the texts that pop up over the board.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class GameTextManager : Component
{
    /// <summary>All texts on the board right now.</summary>
    internal List<GameTextController> Shown { get; } = [];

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

    /// <summary>Tells news of the game: the text rises, and fades in the second half of its time.</summary>
    public void Announce(string text, Vector3 position, float displayTime, string textType, float delay = 0f)
    {
        GameTextController label = ActivateGameTextAsync(delay, text, position, displayTime, textType);
        label.SetPositionTween(position, position + Vector3.UnitY, 1f);
        // Warnings of the last ball land from above.
        if (textType == ObjectPoolManager.PoolType.GameText_LastBall) label.SetScaleTween(3f * label.initialScale, label.initialScale, 4f);
        this.InvokeAsync(delay + displayTime * 0.5f, () => label.SetFadeOut(displayTime * 0.5f));
    }

    private static IEnumerator<Wait> ShowLater(GameTextController controller, int turn, float delay)
    {
        yield return Wait.Seconds(delay);
        // Returned early, the text may serve somebody else by now.
        if (controller.Turn == turn && controller.Alive() is not null) controller.Node.SetActive(true);
    }
}
