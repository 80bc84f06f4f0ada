/*
 * Hovering, touching and disabling all lead to one show-or-hide step, which acts only on a change;
 * the name and the plate's width are set once, at the start.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;

namespace Zonkle.Screens.Map;

/// <summary>Tells a level's name while the mouse is over it, or a finger on it.</summary>
public sealed class MetaMapNodeName : TouchReceiver
{
    public Node sign = null!;
    public SpriteRenderer plate = null!;
    public TextRenderer text = null!;

    /// <summary>Units that the plate is wider than the name.</summary>
    [Within(0, 5)] public float margin = 0.5f;

    [Within(0.01, 5)] public float hopSeconds = 0.16f;

    public override void OnStart()
    {
        string level = Node.GetAbove<MetaMapNode>()!.levelSceneName;
        text.Text = SharedManagers.localizationManager.GetLocalizedString("LevelName_" + level);
        // Needs the text set first: a name 2 units wide with a margin of 0.5 gives a plate of 2.5.
        plate.Size = plate.Size with { X = text.DrawnBounds.Size.X + margin };
    }

    public override void OnDisable() => Show(false);

    protected override void OnHover(bool isOver) => Show(isOver);

    protected override void OnTouchBegan(Touch touch) => Show(true);

    protected override void OnTouchEnded(Touch touch) => Show(false);

    protected override void OnTouchLost(Touch touch) => Show(false);

    private void Show(bool isShown)
    {
        // A touch on a sign that hovering has already opened doesn't make it hop again.
        if (sign.ActiveSelf == isShown) return;
        sign.SetActive(isShown);
        sign.StopTweens();
        // A hop that was cut short leaves the scale somewhere on its way.
        sign.LocalScale = Vector3.One;
        if (isShown) sign.TweenScaleFrom(new Vector3(0.6f, 0.6f, 1f), hopSeconds).Eased(Ease.OutBack);
    }
}
