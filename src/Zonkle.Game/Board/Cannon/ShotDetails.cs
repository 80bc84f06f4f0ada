namespace Zonkle.Game.Board.Cannon;

/// <summary>One aim that was tried.</summary>
public sealed class ShotDetails
{
    /// <summary>The cannon's rotation in degrees, from -180 to 180.</summary>
    public float angle;

    /// <summary>The shot's score.</summary>
    public float quality;

    public Quaternion GetRotation(Shooter shooter)
    {
        Vector3 euler = Node.ToEuler(shooter.GetRotation());
        return Node.FromEuler(new Vector3(euler.X, euler.Y, angle));
    }

    /// <summary>Turns the cannon to exactly the angle that was tried: a rounding error would grow with every bounce.</summary>
    public void Apply(Shooter shooter) => shooter.rotationPoint.Angle = angle;
}
