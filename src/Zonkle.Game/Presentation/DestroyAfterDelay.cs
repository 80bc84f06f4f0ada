namespace Zonkle.Game.Presentation;

/// <summary>Takes its object out of the game after a while.</summary>
public sealed class DestroyAfterDelay : Component
{
    private float elapsed;

    [Within(0, 600)]
    public float delay;

    public override void OnUpdate()
    {
        elapsed += Clock.Delta;
        if (elapsed > delay) Host.Destroy(Node);
    }
}
