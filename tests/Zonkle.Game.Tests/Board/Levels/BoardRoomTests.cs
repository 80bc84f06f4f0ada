/*
 * Loads each level file in turn and checks the room around its pegs and bumpers. One test lets the
 * board run and compares the things on it pair by pair at fixed intervals; the other looks only at
 * the freshly loaded board, for gaps at the walls that are too narrow for a ball. Both turn what
 * they examine into a Capsule, which copies position and size when it is built, so the capsules
 * have to be made anew after the board has moved.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Elements.Movers;

namespace Zonkle.Game.Tests.Board.Levels;

/// <summary>Whatever moves on a board has room: nothing lies over its neighbour or in a wall, at any time.</summary>
public sealed class BoardRoomTests
{
    /// <summary>
    /// With a look each 0.2 seconds this makes about 240 looks at a moving board.
    /// </summary>
    private const float WatchedSeconds = 48f;
    private const float BetweenLooks = 0.2f;

    /// <summary>Obstacles fly in from above at first, over whatever is on their way.</summary>
    private const float UntilLanded = 1f;
    /// <summary>
    /// Overlaps and gaps up to this size count as mere touching.
    /// </summary>
    private const float Tolerance = 0.03f;
    /// <summary>
    /// Distance from the middle of the board (x = 0) to either side wall, about 5.015. Level
    /// measures are scaled by 0.85.
    /// </summary>
    private const float Wall = 5.9f * 0.85f;
    private const float BallWidth = 0.47f * 0.85f;

    /// <summary>What a closed scallop holds lies farther off than this.</summary>
    private const float Hidden = 50f;

    /// <summary>
    /// Taken from the folder, so a new level file is tested without being listed here.
    /// </summary>
    public static TheoryData<string> Levels =>
        [.. Directory.GetFiles(Path.Combine(ContentFolder.Find(), "levels"), "*.json").Select(path => Path.GetFileNameWithoutExtension(path)).Order()];

    [Theory]
    [MemberData(nameof(Levels))]
    public void Nothing_on_a_board_ever_overlaps(string level)
    {
        using var game = new TestGame();
        game.Load(level);
        // An obstacle lies wherever one may.
        Managers.curatedRandomnessManager.minObstacles = Managers.curatedRandomnessManager.maxObstacles = 99;
        game.Run(UntilLanded);
        // A set, because the same pair would otherwise be reported at each look for as long as it
        // overlaps.
        var problems = new SortedSet<string>();
        // Without movers one look is enough: the limit is then 0.2, so the loop runs at 0 and
        // stops. Inactive movers count too, as they may be switched on later.
        bool isMoving = Managers.objectRegistry.levelObjects.GetAllBelow<Mover>(includeInactive: true).Count > 0;
        for (float seconds = 0f; seconds < (isMoving ? WatchedSeconds : BetweenLooks); seconds += BetweenLooks)
        {
            // Six frames of a thirtieth of a second each, so that movement isn't computed in one
            // big jump of 0.2 seconds.
            for (int frame = 0; frame < 6; frame++) game.Host.RunFrame(BetweenLooks / 6f);
            Capsule[] things = [.. Managers.physLibManager.physicsComponents.Where(thing => thing is Peg or Bumper && MathF.Abs(thing.Node.Position.X) < Hidden).Select(thing => new Capsule(thing))];
            for (int i = 0; i < things.Length; i++)
            {
                if (things[i].Reach > Wall + Tolerance) problems.Add($"{things[i].Name} in the wall");
                // Only earlier things are compared, so a pair is checked once and nothing is
                // checked against itself.
                for (int j = 0; j < i; j++)
                    if (things[i].Overlaps(things[j])) problems.Add($"{things[j].Name} over {things[i].Name}");
            }
        }
        Assert.True(problems.Count == 0, $"{level}: {string.Join("; ", problems.Take(20))}");
    }

    /// <summary>A ball rolls off whatever it falls on: beside a wall it falls through, or finds no gap, or a solid brick above keeps it away.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void No_ball_lies_between_a_peg_and_a_wall(string level)
    {
        using var game = new TestGame();
        game.Load(level);
        // A peg that crumbles when touched can't hold a ball for long, so it is left out.
        Peg[] staying = [.. Managers.physLibManager.physicsComponents.OfType<Peg>().Where(peg => !peg.crumbleOnTouch)];
        // Indestructible pegs that touch the wall: they close off the space below them for good.
        Capsule[] lids = [.. staying.Where(peg => peg.isIndestructible).Select(peg => new Capsule(peg)).Where(lid => lid.Reach >= Wall - Tolerance)];
        // The gap is Wall minus Reach, and is bad between 0.03 and about 0.4. A reach of 4.8
        // leaves 0.215 and is reported; 4.6 leaves 0.415, so a ball falls through; 5.0 leaves
        // 0.015, which counts as closed.
        string[] holding = [.. staying.Select(peg => new Capsule(peg))
            .Where(peg => peg.Reach > Wall - BallWidth && peg.Reach < Wall - Tolerance && !Array.Exists(lids, lid => lid.Covers(peg))).Select(peg => peg.Name)];
        Assert.True(holding.Length == 0, $"{level}: {string.Join("; ", holding)}");
    }

    /// <summary>A round thing, or a brick with its rounded ends: a line with a thickness.</summary>
    private readonly struct Capsule
    {
        /// <summary>
        /// Ends of the middle line, without the rounded ends. For a round thing both are the same
        /// point.
        /// </summary>
        private readonly Vector2 _from, _to;
        private readonly float _radius;

        public Capsule(ZonklePhysicsComponent thing)
        {
            Name = $"{thing.Node.Parent?.Name}/{thing.Node.Name}";
            Vector2 middle = new(thing.Node.Position.X, thing.Node.Position.Y);
            Vector2 half = Vector2.Zero;
            if (thing.Node.Get<BoxCollider>() is { } box)
            {
                // A mirrored node has a negative scale, which would give a negative radius.
                float scale = MathF.Abs(thing.Node.WorldScale.X);
                _radius = box.Size.Y * scale / 2f;
                half = new Vector2(thing.Node.Right.X, thing.Node.Right.Y) * (box.Size.X * scale / 2f - _radius);
            }
            else
            {
                _radius = thing.Node.Require<SphereCollider>().WorldRadius;
            }
            (_from, _to) = (middle - half, middle + half);
        }

        public string Name { get; }

        /// <summary>
        /// Farthest distance from x = 0 on either side, so one comparison with Wall serves both
        /// walls.
        /// </summary>
        public float Reach => MathF.Max(MathF.Abs(_from.X), MathF.Abs(_to.X)) + _radius;

        /// <summary>Lies higher on the same side.</summary>
        public bool Covers(Capsule other) => MathF.Sign(_from.X) == MathF.Sign(other._from.X) && _from.Y > other._from.Y;

        public bool Overlaps(Capsule other)
        {
            float room = _radius + other._radius - Tolerance;
            // Cheap way out: no point of a line is farther from its start than the line is long,
            // so beyond this distance the two can't meet.
            if (Vector2.Distance(_from, other._from) > room + Vector2.Distance(_from, _to) + Vector2.Distance(other._from, other._to)) return false;
            // Nine points along this line, ends included, are measured against the whole of the
            // other line. For a round thing they coincide.
            for (int i = 0; i <= 8; i++)
                if (other.DistanceTo(Vector2.Lerp(_from, _to, i / 8f)) < room) return true;
            return false;
        }

        /// <summary>
        /// Projects the point onto the line and clamps the result to 0 to 1, so that beyond an end
        /// the distance to that end counts. The length is squared, and zero for a round thing,
        /// where dividing would give NaN.
        /// </summary>
        private float DistanceTo(Vector2 point)
        {
            Vector2 along = _to - _from;
            float length = along.LengthSquared();
            float part = length == 0f ? 0f : Math.Clamp(Vector2.Dot(point - _from, along) / length, 0f, 1f);
            return Vector2.Distance(point, _from + part * along);
        }
    }
}
