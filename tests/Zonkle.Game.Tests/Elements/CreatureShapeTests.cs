/*
 * Checks that the circle a creature collides with matches its collider in size and its node in
 * place. Each element is tried twice on one board: standing still but mirrored, enlarged and
 * turned, and riding on a wheel. The range is run for half a second first, so the rider has moved
 * and its shape must have followed.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Tests.Board;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Elements;

public sealed class CreatureShapeTests
{
    [Theory]
    [InlineData("puffer")]
    [InlineData("hopping-puffer")]
    [InlineData("vole")]
    [InlineData("crab")]
    [InlineData("beacon")]
    public void They_are_touched_where_they_are_drawn(string element)
    {
        using var range = new ShootingRange($$"""
            { "template": "elements/{{element}}", "name": "still", "position": [2, 1], "scale": [-1.5, 1.5], "rotation": 30 },
            { "name": "Wheel", "position": [-2, 0], "components": { "MoverRotate": { "time": 3 } },
              "children": [ { "template": "elements/{{element}}", "name": "rider", "position": [1, 0] } ] }
            """);
        range.Aim(80f);
        range.Fire();
        range.Game.Run(0.5f);
        foreach ((string path, float scale) in (ReadOnlySpan<(string, float)>)[("still", 1.5f), ("Wheel/rider", 1f)])
        {
            Node node = Managers.objectRegistry.levelObjects.Find(path)!;
            var shape = (PhysShapeCircle)node.Require<ZonklePhysicsComponent>().GetPhysShape()!;
            // The mirrored one has a scale of -1.5 across, yet its radius must grow by plain 1.5.
            // The board's own scale comes on top for both.
            Assert.Equal(node.Require<SphereCollider>().Radius * scale * Managers.boardManager.boardScale, shape.GetRadius(), 0.001f);
            Assert.Equal(0f, Vector2.Distance(new Vector2(node.Position.X, node.Position.Y), new Vector2(shape.GetXPos(), shape.GetYPos())), 0.001f);
        }
    }
}
