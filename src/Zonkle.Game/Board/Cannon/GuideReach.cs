namespace Zonkle.Game.Board.Cannon;

/// <summary>How far the long guide of a cannon looks ahead.</summary>
/// <param name="Seconds">Of flight.</param>
/// <param name="Contacts">After which it ends.</param>
/// <param name="ShowsSlides">It looks different while the ball slides along bricks.</param>
/// <param name="IsExact">The player aims by the guide alone: the lens stays closed, and his aim is corrected less.</param>
public readonly record struct GuideReach(
    [property: Within(0, 100)] float Seconds, [property: Within(1, 1000)] int Contacts, bool ShowsSlides, bool IsExact)
{
    /// <summary>The reach of Orvik's guide. Templates of other powers name only what differs.</summary>
    public GuideReach() : this(6f, 2, ShowsSlides: true, IsExact: true) { }
}
