using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>What the cannon simulated for this frame.</summary>
/// <param name="Points">The ball's centre at every step of the physics.</param>
/// <param name="Contacts">The ball's centre at each contact.</param>
/// <param name="Offset">Where the pattern of the dashes begins.</param>
/// <param name="Flown">What the ball has already used up of the path, in world units.</param>
/// <param name="HasSlide">The ball slides along bricks.</param>
public readonly record struct GuidePath(List<DromVector2> Points, List<DromVector2> Contacts, float Offset, float Flown, bool HasSlide)
{
    /// <summary>Where the path has its first contact; its end without one.</summary>
    public int FirstContactIndex
    {
        get
        {
            int index = Contacts.Count > 0 ? Points.IndexOf(Contacts[0]) : -1;
            return index >= 0 ? index : Points.Count - 1;
        }
    }
}
