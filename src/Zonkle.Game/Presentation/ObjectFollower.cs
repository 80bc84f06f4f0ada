namespace Zonkle.Game.Presentation;

/// <summary>Moves smoothly towards another object.</summary>
public class ObjectFollower : Component
{
    public Node? objectToFollow;

    /// <summary>The share of the way covered in one fixed step.</summary>
    [Within(0, 1)]
    public float tweenSpeed = 0.1f;

    public bool followX = true;
    public bool followY = true;
    public bool followZ;

    public override void OnFixedUpdate()
    {
        if (objectToFollow.Alive() is not { } target) return;
        Vector3 here = Node.Position;
        Vector3 there = target.Position;
        var goal = new Vector3(followX ? there.X : here.X, followY ? there.Y : here.Y, followZ ? there.Z : here.Z);
        Node.Position = (1f - tweenSpeed) * here + tweenSpeed * goal;
    }
}
