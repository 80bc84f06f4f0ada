namespace Zonkle.Game.Board;

/// <summary>Who is created, started and stepped before whom on a board.</summary>
public static class BoardOrder
{
    public const int Hub = -1000;
    public const int Registry = -900;
    public const int Pools = -800;
    public const int Managers = -500;

    /// <summary>Movers stand before the physics manager, so that a fixed step sees moved shapes where they are.</summary>
    public const int Movers = -450;
    public const int Physics = -400;
    public const int Cannon = -300;

    // What lies on the board keeps the default, 0.

    public const int Followers = 200;

    /// <summary>The cover starts after the board's objects: it hides those that are visible by then, and later shows only these again.</summary>
    public const int Cover = 900;

    /// <summary>The board manager starts after everything else in the scene, since the others subscribe to it when they start.</summary>
    public const int Last = 1000;
}
