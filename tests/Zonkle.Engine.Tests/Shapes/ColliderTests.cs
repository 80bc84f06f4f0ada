/*
 * Checks that box and sphere colliders take position, scale and rotation from their node and its
 * parent.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;

namespace Zonkle.Engine.Tests.Shapes;

public sealed class ColliderTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void Shapes_follow_their_node_through_scale_and_rotation()
    {
        Node board = _content.Host.Scenes.Create("Board");
        board.LocalScale = new Vector3(0.5f, 0.5f, 1f);
        Node thing = _content.Host.Scenes.Create("Thing", board);
        thing.LocalPosition = new Vector3(4, 0, 0);
        thing.LocalAngle = 90f;

        // The node stands at world (2, 0). The box of 4 by 2 is halved to 2 by 1 and then turned
        // upright, so it covers x 1.5 to 2.5 and y -1 to 1. Unturned, it would contain (2.9, 0).
        var box = thing.Add<BoxCollider>(c => c.Size = new Vector2(4, 2));
        Assert.Equal(1f, box.WorldBounds.Size.X, 5);
        Assert.Equal(2f, box.WorldBounds.Size.Y, 5);
        Assert.True(box.Covers(new Vector2(2f, 0.9f)));
        Assert.False(box.Covers(new Vector2(2.9f, 0f)));

        // The centre offset (2, 0) is halved and turned to (0, 1), which puts the sphere at (2,
        // 1), reaching from y 0.5 to 1.5.
        var sphere = thing.Add<SphereCollider>(c => (c.Radius, c.Center) = (1f, new Vector2(2, 0)));
        Assert.Equal(0.5f, sphere.WorldRadius, 5);
        Assert.True(sphere.Covers(new Vector2(2f, 1.4f)));
        Assert.False(sphere.Covers(new Vector2(2f, 0.4f)));
    }
}
