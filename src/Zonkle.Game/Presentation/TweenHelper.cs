/*
 * Runs value tweens on a node under a name of the helper's own and hands each value to the
 * callback. Punch and Tween start them and note the first value, to which Cancel can return.
 */
using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>Moves a value to another, or there and back, and tells every step to whoever shows it.</summary>
public sealed class TweenHelper(Node hostObject, Action<float> onUpdate)
{
    /// <summary>
    /// The number keeps helpers on one node apart, so Cancel stops only its own tweens.
    /// </summary>
    private readonly string _tweenHandle = "tween-" + Counter.Value++;
    private static readonly PerHost<int> Counter = new();
    private float _initialValue;

    /// <summary>To a value and back again.</summary>
    public TweenHelper Punch(
        float initialValue, float punchedValue, float durationIn = 0.2f, float durationOut = 1f, Ease easeIn = Ease.InOutSine, Ease easeOut = Ease.OutExpo)
    {
        _initialValue = initialValue;
        // The way back starts when the way out completes, under the same name, so Cancel reaches
        // either half.
        hostObject.TweenValue(initialValue, punchedValue, durationIn, onUpdate).Named(_tweenHandle).Eased(easeIn).OnComplete(() =>
            hostObject.TweenValue(punchedValue, initialValue, durationOut, onUpdate).Named(_tweenHandle).Eased(easeOut));
        return this;
    }

    public TweenHelper Tween(float initialValue, float finalValue, float durationIn = 0.2f, Ease easeIn = Ease.InOutSine)
    {
        _initialValue = initialValue;
        hostObject.TweenValue(initialValue, finalValue, durationIn, onUpdate).Named(_tweenHandle).Eased(easeIn);
        return this;
    }

    public void Cancel(bool revertToInitialValue = true)
    {
        hostObject.StopTweens(_tweenHandle);
        // Comes after the stop, so that no later step overwrites it.
        if (revertToInitialValue) onUpdate(_initialValue);
    }
}
