namespace Zonkle.Game.Presentation;

/// <summary>Says how long a composite effect takes.</summary>
public sealed class ExplicitDuration : Component
{
    [Within(0, 600)]
    public float duration;
}
