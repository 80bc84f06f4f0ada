/*
 * Moves the bubble each frame at the constant velocity from Activate; until that call it stays
 * put.
 */
namespace Zonkle.Game.Scoring.Minigames;

/// <summary>Drifts off until it is out of sight.</summary>
public sealed class BubbleOrganBubble : Component
{
    /// <summary>
    /// Measured along X or Y from the parent key's origin, not the screen's centre.
    /// </summary>
    private const float MaxDimension = 20f;

    private Vector3 _velocity;

    public void Activate(Vector3 velocity) => _velocity = velocity;

    public override void OnUpdate()
    {
        Vector3 next = Node.LocalPosition + _velocity * Clock.Delta;
        if (MathF.Abs(next.X) >= MaxDimension || MathF.Abs(next.Y) >= MaxDimension) Host.Destroy(Node);
        else Node.LocalPosition = next;
    }
}
