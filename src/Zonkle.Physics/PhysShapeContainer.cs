namespace Zonkle.Physics;

/// <summary>What a shape sees of the world that holds it.</summary>
public interface PhysShapeContainer
{
    PhysShapeLine CreateShape_Line(bool resolvable);

    void RemoveShape(PhysShape? shape);

    /// <summary>Reports a contact; the collider is the moving circle.</summary>
    void HandleCollision(PhysShape collider, PhysShape collidee, float impactParameter);
}
