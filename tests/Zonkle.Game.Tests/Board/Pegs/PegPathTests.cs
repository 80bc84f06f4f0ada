/*
 * Builds small boards from JSON layouts through TestLevel and checks what pegs laid along lines,
 * circles, ovals and curves do: how they slide, join, collide, turn, change colour and refill.
 * Each test reads its pegs by a path such as "row/3", the id of the layout entry followed by the
 * index along the path. The collision tests fill a PhysWorld of their own from the pegs, while the
 * others move the game forward with Run and then read the board. TestLevel is disposed at the end
 * of each test, and the static Managers are read while it lives.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Tests.Board.Pegs;

public sealed class PegPathTests
{
    /// <summary>
    /// Removing row/3 from a line of five leaves three neighbours and one peg alone. With threshold
    /// 3 that gives one slide, from the three; with threshold 1 each of the four pegs left counts,
    /// which gives four.
    /// </summary>
    [Theory]
    [InlineData("line", "5", 3, "3", 1)]
    [InlineData("line", "5", 1, "3", 4)]
    [InlineData("line", "5", 3, "", 1)]
    [InlineData("circle", "6", 3, "3", 2)]
    [InlineData("circle", "10", 3, "", 3)]
    public void Slides_need_neighbours(string shape, string count, int threshold, string gap, int slides)
    {
        // The shape name serves twice: as the JSON key, and to choose between "length" for a line
        // and "radius" for the rest.
        using var level = new TestLevel($$"""
            { "layout": [ { "id": "row", "{{shape}}": { "{{(shape == "line" ? "length" : "radius")}}": 4, "count": {{count}}, "slide": true } } ] }
            """);
        // An empty gap means that the row stays whole.
        if (gap != "") level.Manager.RemovePeg(level.Peg("row/" + gap));
        Assert.True(level.Manager.HasSlideGroups());
        Assert.Equal(slides, level.Manager.GetNumSlidesPossible(threshold));
    }

    /// <summary>Bricks that lie end to end must leave no crack, in the picture or for the ball.</summary>
    [Theory]
    [InlineData("""{ "circle": { "radius": 2, "size": [1, 0.4], "of": "brick" } }""", 12, true)]
    [InlineData("""{ "oval": { "width": 8, "height": 4, "arc": [270, 450], "of": "brick" } }""", 10, false)]
    [InlineData("""{ "curve": { "through": [[-3, 0], [-1, 1], [1, -1], [3, 0]], "of": "brick" } }""", 7, false)]
    [InlineData("""{ "circle": { "radius": 3, "arc": [-60, 60], "of": "brick" }, "rotation": 40, "scale": [-1.2, 1.2] }""", 6, false)]
    public void Curved_bricks_meet(string path, int count, bool closed)
    {
        // The path's opening brace is cut off so that its properties continue this layout entry,
        // and its last brace then closes the entry. The position off the centre makes the outlines
        // depend on the conversion to world space.
        using var level = new TestLevel($$"""{ "layout": [ { "id": "row", "position": [0.5, 1], {{path[1..]}} ] }""");
        // Node names are the indices along the path. They are compared as numbers, since as text
        // "10" would come before "2" and bricks that don't touch would be paired.
        Vector3[][] outlines = [.. level.Pegs.OrderBy(peg => int.Parse(peg.Node.Name)).Select(peg =>
        {
            Mesh mesh = peg.Node.Require<MeshRenderer>().Mesh;
            // World points include the rotation and the mirrored scale of the last case, so gaps
            // are measured as they appear on the board.
            return mesh.Vertices.ToArray().Select(peg.Node.ToWorldPoint).ToArray();
        })];
        Assert.Equal(count, outlines.Length);
        // In a closed path brick 0 also meets the last one: with 12 bricks, (0 + 12 - 1) % 12 is
        // 11. An open path starts at 1, because its two ends have no partner.
        for (int i = closed ? 0 : 1; i < count; i++)
        {
            Vector3[] before = outlines[(i + count - 1) % count], after = outlines[i];
            // The gap is the distance between the two nearest vertices, one from each neighbour.
            float gap = before.Min(a => after.Min(b => Vector3.Distance(a, b)));
            Assert.InRange(gap, 0f, 0.005f);
        }
    }

    [Fact]
    public void A_ball_follows_the_inside_of_a_ring()
    {
        using var level = new TestLevel("""{ "layout": [ { "id": "ring", "circle": { "radius": 3, "of": "brick" } } ] }""");
        var world = new PhysWorld();
        foreach (Peg brick in level.Pegs) brick.AddPhysicsToWorld(world);
        PhysShapeCircle ball = world.CreateShape_Circle(true);
        ball.SetRadius(0.2f);
        ball.SetRolly(1000f);
        ball.SetActive(true);
        ball.SetPos(0f, -2f);
        ball.SetVelocity(4f, 0f);

        // This is how far the ball's centre can get from the ring's centre: the path radius less
        // half the brick's thickness, scaled by the board's 0.85, less the ball's own radius. That
        // is 0.85 * 2.816 - 0.2, about 2.19.
        float inner = 0.85f * (3f - 0.368f / 2f) - 0.2f;
        float furthest = 0f, highest = -9f, straightest = 1f;
        for (int step = 0; step < 200; step++)
        {
            world.UpdateWorld(0.02f);
            furthest = MathF.Max(furthest, ball.GetPos().Magnitude());
            highest = MathF.Max(highest, ball.GetYPos());
            // The ring is centred on the origin, so a clean contact normal points straight against
            // the ball's position and this value is 1. A ball caught on a seam gets a tilted
            // normal and a lower value; 0.995 allows nearly 6 degrees.
            if (ball.IsSliding()) straightest = MathF.Min(straightest, -ball.GetCollideNormal().Dot(ball.GetPos().Normalize()));
        }
        Assert.InRange(furthest, inner - 0.05f, inner + 0.02f);
        // Starting at height -2, the ball has to climb the wall to pass 1.5, which rules out a
        // ball that stays at the bottom.
        Assert.True(highest > 1.5f, $"it only came to {highest}");
        Assert.True(straightest > 0.995f, "a seam between two bricks threw it off");
    }

    [Fact]
    public void What_a_turning_path_carries_collides_where_it_is_drawn()
    {
        using var level = new TestLevel("""
            { "layout": [ { "id": "wheel", "children": [
                { "id": "rim", "circle": { "radius": 2, "count": 4 } }, { "id": "spoke", "line": { "length": 1.2, "of": "brick" } } ] } ] }
            """);
        // Both shapes enter a world before the wheel turns, so the later measurements also show
        // that nothing of the old pose is kept.
        var world = new PhysWorld();
        Peg peg = level.Peg("wheel/rim/0"), brick = level.Peg("wheel/spoke/0");
        foreach (Peg each in (Peg[])[peg, brick]) each.AddPhysicsToWorld(world);
        Managers.objectRegistry.levelObjects.Find("wheel")!.LocalAngle = 90f;
        level.Game.Run(0.05f);
        // The round peg is carried around by the wheel but stays upright itself, whereas the brick
        // turns with it.
        Assert.Equal(0f, peg.Node.Angle, 0.01f);

        world = new PhysWorld();
        foreach (Peg each in (Peg[])[peg, brick])
        {
            // The pegs are marked dirty before they join the new world, after the turn has changed
            // their place.
            each.MarkDirty();
            each.AddPhysicsToWorld(world);
        }
        PhysShape round = peg.GetPhysShape()!, upright = brick.GetPhysShape()!;
        // The rim's radius of 2 times 0.85 gives 1.7, now to the left of the centre. The brick
        // stands on end after the quarter turn: its length 0.956 is measured from top to bottom
        // and its thickness 0.368 from side to side.
        Assert.Equal(-1.7f, round.GetXPos(), 0.001f);
        Assert.Equal(0.85f * 0.282f * 2f, round.GetRight() - round.GetLeft(), 0.001f);
        Assert.Equal(0.85f * 0.956f, upright.GetBottom() - upright.GetTop(), 0.001f);
        Assert.Equal(0.85f * 0.368f, upright.GetRight() - upright.GetLeft(), 0.001f);
    }

    /// <summary>
    /// Scaling by -1 on both axes amounts to a half turn, while one axis alone mirrors the picture.
    /// </summary>
    [Theory]
    [InlineData("[-1, 1]")]
    [InlineData("[1, -1]")]
    [InlineData("[-1, -1]")]
    public void Mirrored_and_turned_groups_show_pegs_upright_and_numbers_readable(string scale)
    {
        using var level = new TestLevel($$"""
            { "layout": [ { "id": "wheel", "scale": {{scale}}, "children": [
                { "id": "rim", "circle": { "radius": 2, "count": 4 } }, { "template": "elements/puffer", "name": "puffer" } ] } ] }
            """);
        Node peg = level.Peg("wheel/rim/0").Node, wheel = Managers.objectRegistry.levelObjects.Find("wheel")!;
        Node number = wheel.GetBelow<TimeBomb>()!.timerText.Node;
        foreach (float angle in (float[])[0f, 50f])
        {
            wheel.LocalAngle = angle;
            level.Game.Run(0.05f);
            // Both axes are needed: a picture mirrored from left to right still has its Up at 1,
            // but its Right at -1.
            foreach (Node picture in (Node[])[peg, number])
                Assert.Equal((1f, 1f), (MathF.Round(picture.Up.Y, 3), MathF.Round(picture.Right.X, 3)));
        }
    }

    [Fact]
    public void A_curved_brick_stays_curved_in_every_colour()
    {
        using var level = new TestLevel("""{ "layout": [ { "id": "ring", "circle": { "radius": 3, "of": "brick" } } ] }""");
        Peg brick = level.Peg("ring/0");
        MeshRenderer curve = brick.Node.Require<MeshRenderer>();
        // The brick has two renderers. The flat sprite must stay hidden while the mesh takes over
        // the textures, or a straight brick would cover the curved one.
        Assert.False(brick.Node.Require<SpriteRenderer>().Visible);
        brick.type = Peg.Type.Red;
        level.Game.Run(0.05f);
        Assert.Equal("brick1", curve.Material.Texture);
        brick.OnCollision(null);
        level.Game.Run(0.5f);
        Assert.Equal("brick1_lit", curve.Material.Texture);
        Assert.True(curve.Visible);
    }

    [Fact]
    public void A_grid_refills_itself_between_shots()
    {
        // The grid has 5 * 4 = 20 places, and with a red chance of 1 the limit of 3 decides how
        // many become red.
        using var level = new TestLevel("""
            { "orange": 3, "layout": [ { "id": "grid", "components": { "PegGrid": {
                "width": 5, "height": 4, "pegPrefab": "pegs/peg", "maxSimultaneousRedPegs": 3, "redPegChance": 1, "newPegTweenTime": 0.2 } } } ] }
            """);
        Assert.Equal(BoardManager.State.RefillPegs, Managers.boardManager.state);
        // The first refill of a level is announced.
        level.Game.Run(4f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Equal(20, level.Pegs.Count);
        Assert.Equal(3, level.Count(Peg.Type.Red));

        // The array is a copy, because RemovePeg changes the pegs that level.Pegs gives.
        foreach (Peg peg in level.Pegs.Where(peg => peg.type == Peg.Type.Red).ToArray()) level.Manager.RemovePeg(peg);
        level.NextShot();
        level.Game.Run(1f);
        Assert.Equal(20, level.Pegs.Count);
        Assert.Equal(3, level.Count(Peg.Type.Red));
        // The grid is full this time, so the board must be ready again after a short wait instead
        // of hanging in the refill.
        level.NextShot();
        level.Game.Run(0.3f);
        Assert.Equal(BoardManager.State.ReadyToShoot, Managers.boardManager.state);
        Assert.Empty(level.Game.Problems);
    }
}
