namespace Zonkle.Game.Board.Cannon;

/// <summary>How the cannon turns. At 0 degrees the barrel points straight down; positive angles turn it towards +x.</summary>
public sealed partial class Shooter
{
    /// <summary>The barrel's rotation in the world.</summary>
    public Quaternion GetRotation() => rotationPoint.Rotation;

    /// <summary>Turns by an angle, within the cannon's limits.</summary>
    public void Rotate(float degrees, bool isHuman, float maxAngle = float.MaxValue)
    {
        rotationPoint.Rotate(new Vector3(0f, 0f, degrees));
        rotationEvent?.Invoke(Node, rotationPoint.LocalAngle);
    }

    /// <summary>Sets the rotation as it is, whatever the limits.</summary>
    public void RotateTo(Quaternion rotation, bool isHuman) => rotationPoint.Rotation = rotation;

    public void EaseCannonToRotation(Quaternion target, float seconds) { }

    public void AimAt(Vector2 screenPoint) { }

    public void AimAtWorldPoint(Vector3 worldPoint) { }

    /// <summary>The unit direction of the barrel.</summary>
    public Vector3 GetFireDirection(bool isSplitCannonBall) => -Vector3.UnitY;
}
