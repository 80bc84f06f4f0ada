/*
 * Steps boxes full of random shapes and compares where the balls go, or how much memory the steps
 * take. A Field builds its box from one seed, and MoveSomething goes on drawing from the same
 * generator, so two fields with equal seeds stay alike as long as both are asked for the same
 * things in the same order. One test sets the preview step against the world step, one folds the
 * flights into a hash and compares it with a recorded number, and one counts allocated bytes.
 */
namespace Zonkle.Physics.Tests;

/// <summary>
/// The same shot must take the same path to the last bit: in the aiming guide, in play, on every run and
/// after every change made for speed.
/// </summary>
public class ReplayTests
{
    private const int Steps = 400;

    [Fact]
    public void The_guide_and_play_agree_to_the_last_bit()
    {
        for (int seed = 0; seed < 150; seed++)
        {
            var guide = new Field(seed, balls: 1);
            var play = new Field(seed, balls: 1);
            for (int i = 0; i < Steps; i++)
            {
                guide.Arena.World.UpdateOneBall(Arena.Step, guide.Balls[0], out _, null);
                play.Arena.World.UpdateWorld(Arena.Step);
                // Both fields must be disturbed after the same step: a call left out on one side
                // would shift its random draws, and the boxes would differ from then on.
                guide.MoveSomething(i);
                play.MoveSomething(i);
                Assert.Equal(play.Balls[0].GetPos(), guide.Balls[0].GetPos());
                Assert.Equal(play.Balls[0].GetVelocity(), guide.Balls[0].GetVelocity());
            }
        }
    }

    // Recorded from the plainest form of the code. A change of a rule may change these numbers; one made for
    // speed may not. No sines are involved, so they hold on every machine.
    [Theory]
    [InlineData(1, 2525189102340956708)]
    [InlineData(4, 5752700121198337242)]
    public void Flights_keep_the_recorded_bits(int balls, ulong recorded)
    {
        // The start value of the 64-bit FNV-1a hash; Mix multiplies by the prime that belongs to
        // it. One hash runs through all seeds, steps and balls, so their order counts too.
        ulong hash = 14695981039346656037;
        for (int seed = 0; seed < 150; seed++)
        {
            var field = new Field(seed, balls);
            for (int i = 0; i < Steps; i++)
            {
                field.Arena.World.UpdateWorld(Arena.Step);
                field.MoveSomething(i);
                foreach (PhysShapeCircle ball in field.Balls)
                {
                    Mix(ref hash, ball.GetPos());
                    Mix(ref hash, ball.GetVelocity());
                }
            }
        }
        Assert.Equal(recorded, hash);
    }

    [Fact]
    public void Steps_allocate_nothing()
    {
        var field = new Field(5, balls: 2);
        // Room for 200 owners is made beforehand, so that a growing set isn't counted as memory
        // taken by the steps.
        var touched = new HashSet<IPhysOwner?>(200);
        // The first steps run uncounted, so that what is made once, such as buffers growing to
        // their size, is there before the measuring. The counter covers this thread alone, which
        // keeps tests running beside it out of the result.
        Run(20);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Run(200);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        void Run(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                field.Arena.World.UpdateWorld(Arena.Step);
                field.Arena.World.UpdateOneBall(Arena.Step, field.Balls[0], out _, touched);
            }
        }
    }

    /// <summary>
    /// Works on the raw bits, so that even 0 and -0, which compare as equal, give different hashes.
    /// It takes 32 bits at a time where FNV-1a takes bytes, and the product wraps around.
    /// </summary>
    private static void Mix(ref ulong hash, DromVector2 v)
    {
        hash = (hash ^ BitConverter.SingleToUInt32Bits(v.x)) * 1099511628211;
        hash = (hash ^ BitConverter.SingleToUInt32Bits(v.y)) * 1099511628211;
    }

    /// <summary>A closed box full of random shapes.</summary>
    private sealed class Field
    {
        public readonly Arena Arena = new(gravity: 2f);
        public readonly PhysShapeCircle[] Balls;
        private readonly Random _random;
        private readonly List<PhysShape> _shapes = [];

        /// <summary>
        /// The order of the random draws is part of the recorded hashes: another obstacle, or a
        /// draw more or less, changes everything that comes after it.
        /// </summary>
        public Field(int seed, int balls)
        {
            _random = new Random(seed);
            Arena.Line(-5.5f, -9f, -5.5f, 9f);
            Arena.Line(5.5f, -9f, 5.5f, 9f);
            Arena.Line(-5.5f, 9f, 5.5f, 9f);
            // The floor slopes, from -9 at the left wall to -8 at the right one.
            Arena.Line(-5.5f, -9f, 5.5f, -8f);
            Balls = new PhysShapeCircle[balls];
            for (int i = 0; i < 90; i++)
            {
                // Balls are added among the obstacles, at i = 3, 23, 43 and so on, with x at 0,
                // 0.5, 1. Four balls thus come at 3, 23, 43 and 63. The loop has room for five;
                // the places of further ones would stay null.
                if (i % 20 == 3 && i / 20 < balls)
                    Balls[i / 20] = Arena.Ball(i / 20 * 0.5f, 8.5f, Between(-8f, 8f), Between(-8f, 0f));
                AddObstacle(Between(-5.3f, 5.3f), Between(-7.5f, 7.5f));
            }
        }

        /// <summary>
        /// Acts at steps 0, 7, 14 and so on. One shape is shifted and given a velocity; a second
        /// draw, which may hit the same shape, makes its shape collidable in three cases of four,
        /// so that shapes vanish and come back during a flight.
        /// </summary>
        public void MoveSomething(int step)
        {
            if (step % 7 != 0)
                return;
            PhysShape shape = _shapes[_random.Next(_shapes.Count)];
            shape.Translate(Between(-0.3f, 0.3f), Between(-0.3f, 0.3f));
            shape.SetVelocity(Between(-1f, 1f), Between(-1f, 1f));
            _shapes[_random.Next(_shapes.Count)].SetCollidable(_random.Next(4) != 0);
        }

        private float Between(float low, float high) => low + (high - low) * _random.NextSingle();

        /// <summary>
        /// Shortens each coordinate to between 0.1 and 0.6 of itself and keeps its sign: (-1, 1)
        /// lands at x from -0.6 to -0.1 and y from 0.1 to 0.6. A 0 stays 0 but still uses up a
        /// draw.
        /// </summary>
        private DromVector2 Corner(float x, float y) => new(x * Between(0.1f, 0.6f), y * Between(0.1f, 0.6f));

        private void AddObstacle(float x, float y)
        {
            // Of six equal chances one gives a line, two a four-sided shape around its middle, one
            // a dart and two a peg. The dart is usually concave: its corner at y 0.02 to 0.12 cuts
            // in from below, under the tip at 0.1 to 0.6.
            PhysShape shape = _random.Next(6) switch
            {
                0 => Arena.Line(x, y, x + Between(-1f, 1f), y + Between(-1f, 1f)),
                1 or 2 => Arena.Poly(x, y, Corner(-1f, -1f), Corner(-1f, 1f), Corner(1f, 1f), Corner(1f, -1f)),
                3 => Arena.Poly(x, y, Corner(-1f, -1f), Corner(0f, 0.2f), Corner(1f, -1f), Corner(0f, 1f)),
                _ => Arena.Peg(x, y),
            };
            _shapes.Add(shape);
        }
    }
}
