namespace Zonkle.Game.Elements.Markers;

/// <summary>Notes how an object was snapped to the layout's grid.</summary>
public sealed class GridSnapping : Component
{
    public Vector3 _prevPosition;
    public bool _applySnapping;
}
