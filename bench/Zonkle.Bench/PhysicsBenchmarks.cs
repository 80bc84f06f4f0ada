using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Zonkle.Physics;

namespace Zonkle.Bench;

/// <summary>
/// What the aiming guide and the shot refinement ask of the physics: one ball among 100 pegs and 30 bricks.
/// </summary>
[MemoryDiagnoser]
public class PhysicsBenchmarks
{
    private const float Step = 0.02f;
    private const int Angles = 25;

    private readonly PhysWorld _world = new();
    private readonly PhysShapeCircle _ball;

    public PhysicsBenchmarks()
    {
        _world.SetForce("gravity", new DromVector2(0f, -2f));
        AddField();
        _world.CreateShape_Line(false).Init(-5.5f, -20f, -5.5f, 20f);
        _world.CreateShape_Line(false).Init(5.5f, -20f, 5.5f, 20f);
        _ball = _world.CreateShape_Circle(true);
        _ball.SetRadius(0.2f);
        _ball.SetMass(1f);
        _ball.SetRestitution(0.85f);
        _ball.SetActive(true);
    }

    /// <summary>25 seconds of flight; a lost ball is launched again at the next angle.</summary>
    [Benchmark]
    public DromVector2 Flight()
    {
        int launch = 0;
        Launch(launch);
        for (int i = 0; i < 1250; i++)
        {
            _world.UpdateOneBall(Step, _ball, out _, null);
            if (_ball.my < -9f)
                Launch(++launch % Angles);
        }
        return _ball.GetPos();
    }

    /// <summary>5 seconds of flight at each angle.</summary>
    [Benchmark]
    public DromVector2 AimSearch()
    {
        DromVector2 sum = default;
        for (int angle = 0; angle < Angles; angle++)
        {
            Launch(angle);
            for (int i = 0; i < 250; i++)
                _world.UpdateOneBall(Step, _ball, out _, null);
            sum += _ball.GetPos();
        }
        return sum;
    }

    /// <summary>The same flight in play: every shape is stepped, every contact reported.</summary>
    [Benchmark]
    public DromVector2 LiveFlight()
    {
        int launch = 0;
        Launch(launch);
        for (int i = 0; i < 1250; i++)
        {
            _world.UpdateWorld(Step);
            if (_ball.my < -9f)
                Launch(++launch % Angles);
        }
        return _ball.GetPos();
    }

    /// <summary>
    /// The figures in seconds rather than minutes: the fastest of many runs, since other work on the machine
    /// only ever adds.
    /// </summary>
    public static void PrintFigures()
    {
        var benchmarks = new PhysicsBenchmarks();
        Print("guide, 1,250 steps", benchmarks.Flight);
        Print("aim search, 25 x 250 steps", benchmarks.AimSearch);
        Print("play, 1,250 steps", benchmarks.LiveFlight);
    }

    private static void Print(string name, Func<DromVector2> run)
    {
        // The first second goes to the compiler, which optimises what it has seen running.
        var warmUp = Stopwatch.StartNew();
        while (warmUp.ElapsedMilliseconds < 1000)
            run();

        const int runs = 1000;
        double fastest = double.MaxValue;
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < runs; i++)
        {
            long start = Stopwatch.GetTimestamp();
            run();
            fastest = Math.Min(fastest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Console.WriteLine($"{name,-28} {fastest:0.000} ms  {allocated / runs} bytes  ends at {run()}");
    }

    private void Launch(int index)
    {
        float angle = (-80f + index * (160f / (Angles - 1))) * (PhysCommon.PHYS_PI / 180f);
        _ball.SetPos(0f, 8f);
        _ball.SetVelocity(8f * MathF.Sin(angle), -8f * MathF.Cos(angle));
    }

    private void AddField()
    {
        int bricks = 0;
        for (int row = 0; row < 13; row++)
        {
            for (int column = 0; column < 10; column++)
            {
                float x = column - (row % 2 == 0 ? 4.75f : 4.25f);
                float y = 6f - row;
                if (row < 10 && column < 9 && column % 3 == 1 + row % 2)
                    AddBrick(x, y, 20f + 5f * (7 * bricks++ % 30));
                else
                    AddPeg(x, y);
            }
        }
    }

    private void AddPeg(float x, float y)
    {
        PhysShapeCircle peg = _world.CreateShape_Circle(false);
        peg.SetRadius(0.2f);
        peg.SetPos(x, y);
    }

    private void AddBrick(float x, float y, float degrees)
    {
        const float halfWidth = 0.35f;
        const float halfHeight = 0.11f;
        PhysShapePoly brick = _world.CreateShape_Poly(false, 5);
        brick.InitFromPoints([new(-halfWidth, -halfHeight), new(-halfWidth, halfHeight), new(halfWidth, halfHeight), new(halfWidth, -halfHeight)]);
        brick.SetPos(x, y);
        brick.SetRotation(degrees * (PhysCommon.PHYS_PI / 180f));
    }
}
