namespace Zonkle.Game.Presentation;

/// <summary>Scenery that follows a moving camera a little, as if it were far away.</summary>
public sealed class ParallaxLayer : Component
{
    private Vector3 place;

    /// <summary>The share of the camera's way: 0 stands with the board, 1 goes along fully.</summary>
    [Within(0, 1)]
    public float distance;

    public override void OnCreate() => place = Node.LocalPosition;

    public override void OnBeforeDraw()
    {
        if (Host.Service<Painter>().MainCamera is not { } camera) return;
        Vector3 position = camera.Node.LocalPosition;
        Node.LocalPosition = place + new Vector3(position.X * distance, position.Y * distance, 0f);
    }
}
