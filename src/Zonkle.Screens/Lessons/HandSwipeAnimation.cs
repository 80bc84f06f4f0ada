using Zonkle.Engine.Tweens;

namespace Zonkle.Screens.Lessons;

/// <summary>A hand that shows how to drag: to and fro across the screen's middle.</summary>
public sealed class HandSwipeAnimation : Component
{
    private const float FadeSeconds = 0.25f;

    /// <summary>How far it goes to either side, in world units.</summary>
    public float horizontalRange = 2f;

    [Within(0.05, 60)]
    public float swipeTime = 1f;

    [Within(0, 60)]
    public float pauseBetweenSwipes;

    /// <summary>After so many swipes the hand goes away for a while; 0 for never.</summary>
    public int swipesPerLoop;

    [Within(0, 60)]
    public float pauseBetweenLoops;

    /// <summary>Something that goes along with the finger.</summary>
    public Template? fxTemplate;
    public Node? fxParent;

    public override void OnStart()
    {
        MoveTo(-horizontalRange);
        if (fxParent is not null) fxTemplate?.Instantiate(fxParent);
    }

    public override void OnEnable() => StartTask(Swipe());

    public override void OnDisable() => Node.StopTweens();

    private IEnumerator<Wait> Swipe()
    {
        Fade(1f);
        for (int done = 1; ; done++)
        {
            Node.TweenValue(-horizontalRange, horizontalRange, swipeTime, MoveTo).Eased(Ease.InOutSine);
            yield return Wait.Seconds(swipeTime);
            Node.TweenValue(horizontalRange, -horizontalRange, swipeTime, MoveTo).Eased(Ease.InOutSine);
            yield return Wait.Seconds(swipeTime);
            if (swipesPerLoop <= 0 || done < swipesPerLoop)
            {
                if (pauseBetweenSwipes > 0f) yield return Wait.Seconds(pauseBetweenSwipes);
                continue;
            }
            done = 0;
            Node.TweenValue(1f, 0f, FadeSeconds, Fade);
            yield return Wait.Seconds(FadeSeconds + pauseBetweenLoops);
            Node.TweenValue(0f, 1f, FadeSeconds, Fade);
            yield return Wait.Seconds(FadeSeconds);
        }
    }

    private void MoveTo(float x) => Node.Position = Node.Position with { X = x };

    /// <summary>The hand is drawn in several pictures, which lie below this node.</summary>
    private void Fade(float alpha)
    {
        foreach (SpriteRenderer picture in Node.GetAllBelow<SpriteRenderer>()) picture.Alpha = alpha;
    }
}
