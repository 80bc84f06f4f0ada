namespace Zonkle.Game.Presentation;

/// <summary>Takes its object out of the game after a while.</summary>
public sealed class DestroyAfterDelay : Component
{
    private float _elapsed;

    [Within(0, 600)]
    public float delay;

    public override void OnUpdate()
    {
        _elapsed += Clock.Delta;
        if (_elapsed > delay) Host.Destroy(Node);
    }
}
