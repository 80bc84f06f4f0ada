using System.Numerics;
using System.Runtime.Intrinsics;

namespace Zonkle.Physics;

/// <summary>
/// The boxes of a world's shapes side by side, so that one ball is held against eight of them at once. A shape
/// that changes its box afterwards marks the copy stale, and the next look copies all of them again.
/// PERF: a guide of 1,250 steps among 132 shapes takes 0.33 ms when it asks shape by shape.
/// </summary>
internal sealed class ShapeBoxes
{
    private const int Lanes = 8;

    private float[] _left = [], _top = [], _right = [], _bottom = [];
    private int _count;
    private PhysShape? _ball;
    private bool _isStale = true;

    public void MarkStale() => _isStale = true;

    /// <summary>Adds every collidable shape other than the ball whose box touches the ball's, in their order.</summary>
    public void FindAround(PhysShape ball, List<PhysShape> shapes, List<PhysShape> found)
    {
        if (_isStale || ball != _ball)
            Copy(shapes, ball);

        Vector256<float> left = Vector256.Create(ball.mLeft);
        Vector256<float> top = Vector256.Create(ball.mTop);
        Vector256<float> right = Vector256.Create(ball.mRight);
        Vector256<float> bottom = Vector256.Create(ball.mBottom);
        for (int i = 0; i < _count; i += Lanes)
        {
            Vector256<float> touching =
                Vector256.LessThanOrEqual(Vector256.Create(_left, i), right)
                & Vector256.GreaterThanOrEqual(Vector256.Create(_right, i), left)
                & Vector256.LessThanOrEqual(Vector256.Create(_top, i), bottom)
                & Vector256.GreaterThanOrEqual(Vector256.Create(_bottom, i), top);
            for (uint bits = touching.ExtractMostSignificantBits(); bits != 0; bits &= bits - 1)
            {
                PhysShape shape = shapes[i + BitOperations.TrailingZeroCount(bits)];
                if (shape.mCollidable)
                    found.Add(shape);
            }
        }
    }

    private void Copy(List<PhysShape> shapes, PhysShape ball)
    {
        _isStale = false;
        _ball = ball;
        _count = shapes.Count;
        int room = (_count + Lanes - 1) / Lanes * Lanes;
        if (_left.Length < room)
        {
            _left = new float[room];
            _top = new float[room];
            _right = new float[room];
            _bottom = new float[room];
        }
        for (int i = 0; i < room; i++)
        {
            // Nothing touches a box that is not a number: neither the ball itself nor the places left over.
            bool isThere = i < _count && shapes[i] != ball;
            _left[i] = isThere ? shapes[i].mLeft : float.NaN;
            _top[i] = isThere ? shapes[i].mTop : float.NaN;
            _right[i] = isThere ? shapes[i].mRight : float.NaN;
            _bottom[i] = isThere ? shapes[i].mBottom : float.NaN;
            if (isThere)
                shapes[i].TellOfMoves(this);
        }
    }
}
