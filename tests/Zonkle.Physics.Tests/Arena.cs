/*
 * Builds the small worlds of the physics tests: one PhysWorld per arena, shapes with fixed radius
 * and restitution, and comparisons with a tolerance of 0.0001. A test adds its shapes, calls
 * UpdateWorld on World and compares through Near. Balls are resolvable and active, while pegs,
 * lines and polygons are obstacles that are not resolvable.
 */
namespace Zonkle.Physics.Tests;

/// <summary>A world whose contacts multiply to restitution 0.8, with the usual ball.</summary>
internal sealed class Arena
{
    public const float Step = 0.02f;

    public readonly PhysWorld World = new();

    public Arena(float gravity = 0f)
    {
        // A positive value pulls towards negative y; at 0 no force is registered.
        if (gravity != 0f)
            World.SetForce("gravity", new DromVector2(0f, -gravity));
    }

    public PhysShapeCircle Ball(float x, float y, float vx, float vy)
    {
        PhysShapeCircle ball = World.CreateShape_Circle(resolvable: true);
        ball.SetRadius(0.2f);
        ball.SetPos(x, y);
        ball.SetVelocity(vx, vy);
        ball.SetMass(1f);
        ball.SetActive(true);
        return ball;
    }

    public PhysShapeCircle Peg(float x, float y)
    {
        PhysShapeCircle peg = World.CreateShape_Circle(resolvable: false);
        peg.SetRadius(0.2f);
        peg.SetPos(x, y);
        peg.SetRestitution(0.8f);
        return peg;
    }

    public PhysShapeLine Line(float x1, float y1, float x2, float y2)
    {
        // The order of the ends sets the normal: from left to right it points up, which matters to
        // one-way lines.
        PhysShapeLine line = World.CreateShape_Line(resolvable: false);
        line.Init(x1, y1, x2, y2);
        line.SetRestitution(0.8f);
        return line;
    }

    /// <summary>A closed polygon with outward edges, from points relative to its position.</summary>
    public PhysShapePoly Poly(float x, float y, params DromVector2[] points)
    {
        // One place more than the corners, for the point that closes the chain; without it the
        // array would have to grow.
        PhysShapePoly poly = World.CreateShape_Poly(resolvable: false, points.Length + 1);
        poly.SetRestitution(0.8f);
        poly.SetPos(x, y);
        poly.InitFromPoints(points);
        // Needs the points, so it comes last; it turns a counter-clockwise chain such as that of
        // Box.
        poly.EnsureOutward(true);
        return poly;
    }

    public PhysShapePoly Box(float x, float y, float width, float height) => Poly(
        x, y,
        new DromVector2(-width / 2f, -height / 2f), new DromVector2(width / 2f, -height / 2f),
        new DromVector2(width / 2f, height / 2f), new DromVector2(-width / 2f, height / 2f));

    public static void Near(float expected, float actual) => Assert.InRange(actual, expected - 1e-4f, expected + 1e-4f);

    public static void Near(float x, float y, DromVector2 actual)
    {
        Near(x, actual.x);
        Near(y, actual.y);
    }
}
