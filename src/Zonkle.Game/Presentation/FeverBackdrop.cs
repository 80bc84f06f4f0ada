using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

/// <summary>The night sky with its northern lights, which rises behind the board when the finale begins.</summary>
public sealed class FeverBackdrop : Component
{
    [Within(0.01, 10)]
    public float riseTime = 1.2f;

    /// <summary>From where it rises, below its place.</summary>
    public float riseDistance = 4f;

    /// <summary>The day's scenery, which the night covers once it has risen: drawing it too would cost a software device a third of its frame.</summary>
    public Node[] hidden = [];

    public override void OnStart()
    {
        Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;
        Node.SetActive(false);
    }

    private void OnFeverModeChanged(FeverManager.Mode mode)
    {
        if (Node.ActiveSelf) return;
        Node.SetActive(true);
        Vector3 place = Node.LocalPosition;
        Node.LocalPosition = place - new Vector3(0f, riseDistance, 0f);
        Node.TweenMoveTo(place, riseTime).Eased(Ease.OutCubic).OnComplete(() =>
        {
            foreach (Node layer in hidden) layer.SetActive(false);
        });
        foreach (SpriteRenderer layer in Node.GetAllBelow<SpriteRenderer>()) EffectManager.FadeSprite(layer, riseTime, fadeIn: true);
    }
}
