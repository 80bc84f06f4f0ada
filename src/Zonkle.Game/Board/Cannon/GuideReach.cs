namespace Zonkle.Game.Board.Cannon;

/// <summary>How far the long guide of a cannon looks ahead.</summary>
/// <param name="Seconds">Of flight.</param>
/// <param name="Contacts">After which it ends.</param>
/// <param name="ShowsSlides">It looks different while the ball slides along bricks.</param>
/// <param name="IsExact">The player aims by it alone: without the lens, and with less help.</param>
public readonly record struct GuideReach(
    [property: Within(0, 100)] float Seconds, [property: Within(1, 1000)] int Contacts, bool ShowsSlides, bool IsExact)
{
    /// <summary>Orvik's. A template changes what it names.</summary>
    public GuideReach() : this(6f, 2, ShowsSlides: true, IsExact: true) { }
}
