/*
 * Repeats a tap from the moment the component is enabled: the raised picture shrinks to its normal
 * size, then the touching one replaces it and listeners are told.
 */
using Zonkle.Engine.Tweens;

namespace Zonkle.Screens.Lessons;

/// <summary>Two pictures of a hand that show how to tap: it comes down, and it touches.</summary>
public sealed class HandTapAnimation : Component
{
    private const float RaisedScale = 1.5f;

    public Node hand1 = null!;
    public Node hand2 = null!;

    [Within(0.05, 60)]
    public float tapTime = 0.5f;

    /// <summary>
    /// Seconds the touching picture stays; a whole cycle is tapTime plus this, 1 second by default.
    /// </summary>
    [Within(0.05, 60)]
    public float betweenTapsTime = 0.5f;

    public event Action? Tapped;

    public override void OnEnable() => StartTask(Tap());

    private IEnumerator<Wait> Tap()
    {
        while (true)
        {
            Show(isDown: false);
            hand1.TweenValue(RaisedScale, 1f, tapTime, scale => hand1.LocalScale = new Vector3(scale, scale, 1f));
            // As long as the tween, so the pictures change just as the scale reaches 1.
            yield return Wait.Seconds(tapTime);
            Show(isDown: true);
            Tapped.Raise();
            yield return Wait.Seconds(betweenTapsTime);
        }
    }

    private void Show(bool isDown)
    {
        hand1.SetActive(!isDown);
        hand2.SetActive(isDown);
    }
}
