using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tasks;

/// <summary>
/// Small pieces of work for later, on the game's clock. They die with the component that runs them.
/// The forms without a component give the task for callers that start it themselves.
/// </summary>
public static class BehaviourExtensions
{
    /// <summary>Runs an action after a delay; at once, inside the call, when there is none.</summary>
    public static void InvokeAsync(this Component component, float waitTime, Action action)
    {
        if (waitTime <= 0f) action();
        else component.StartTask(InvokeAsync(waitTime, action));
    }

    public static IEnumerator<Wait> InvokeAsync(float waitTime, Action action)
    {
        yield return Wait.Seconds(waitTime);
        action();
    }

    /// <summary>Runs an action once a condition holds: tested inside the call, then every frame.</summary>
    public static TaskHandle InvokeWhenConditionIsTrue(this Component component, Action action, Func<bool> condition) =>
        component.StartTask(InvokeWhenConditionIsTrue(action, condition));

    public static IEnumerator<Wait> InvokeWhenConditionIsTrue(Action action, Func<bool> condition)
    {
        yield return Wait.Until(condition);
        action();
    }

    /// <summary>Runs an action inside the call and then every frame while a condition holds, and another when it no longer does.</summary>
    public static void InvokeWhileConditionIsTrue(this Component component, Action action, Func<bool> condition, Action? onComplete = null) =>
        component.StartTask(InvokeWhileConditionIsTrue(action, condition, onComplete));

    public static IEnumerator<Wait> InvokeWhileConditionIsTrue(Action action, Func<bool> condition, Action? onComplete = null)
    {
        while (condition())
        {
            action();
            yield return Wait.Frame;
        }
        onComplete?.Invoke();
    }
}
