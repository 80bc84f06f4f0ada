using System.Numerics;

namespace Zonkle.Engine.Scenes;

/// <summary>Where a node stands: local numbers as they were set, world ones worked out when asked for.</summary>
public sealed partial class Node
{
    private const float DegreesToRadians = MathF.PI / 180f;

    private Vector3 _localPosition;
    private Vector3 _localEuler;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _toWorld = Matrix4x4.Identity;
    private bool _moved = true;

    /// <summary>Counts up with every move of this node or one above it; for whoever keeps something derived from its place.</summary>
    public int MoveCount { get; private set; }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = Quaternion.Normalize(value);
            _localEuler = ToEuler(_localRotation);
            MarkMoved();
        }
    }

    /// <summary>Rotation in degrees about x, y and z, each from 0 to 360; applied z first, then x, then y.</summary>
    public Vector3 LocalEuler
    {
        get => _localEuler;
        set
        {
            _localEuler = new Vector3(Turn(value.X), Turn(value.Y), Turn(value.Z));
            _localRotation = FromEuler(_localEuler);
            MarkMoved();
        }
    }

    /// <summary>The rotation in the plane in degrees, from 0 to 360, counter-clockwise.</summary>
    public float LocalAngle
    {
        get => _localEuler.Z;
        set => LocalEuler = new Vector3(_localEuler.X, _localEuler.Y, value);
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocalPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? _localRotation : Quaternion.Normalize(Parent.Rotation * _localRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    /// <summary>The rotation in the plane as seen in the world, in degrees from 0 to 360.</summary>
    public float Angle
    {
        get => IsFlat ? Turn(_localEuler.Z + (Parent?.Angle ?? 0f)) : ToEuler(Rotation).Z;
        set => LocalAngle = value - (Parent?.Angle ?? 0f);
    }

    /// <summary>The product of all scales from the top down.</summary>
    public Vector3 WorldScale
    {
        get => Parent is null ? _localScale : Parent.WorldScale * _localScale;
        set
        {
            Vector3 above = Parent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(Divide(value.X, above.X), Divide(value.Y, above.Y), Divide(value.Z, above.Z));
        }
    }

    /// <summary>From the node's own space to the world's.</summary>
    public Matrix4x4 ToWorld
    {
        get
        {
            if (!_moved) return _toWorld;
            Matrix4x4 local = Matrix4x4.CreateScale(_localScale) * Turned();
            local.Translation = _localPosition;
            _toWorld = Parent is null ? local : local * Parent.ToWorld;
            _moved = false;
            return _toWorld;
        }
    }

    public Vector3 Up => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, ToWorld));

    public Vector3 Right => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, ToWorld));

    public Vector3 ToWorldPoint(Vector3 localPoint) => Vector3.Transform(localPoint, ToWorld);

    public Vector3 ToLocalPoint(Vector3 worldPoint) =>
        Matrix4x4.Invert(ToWorld, out Matrix4x4 toLocal) ? Vector3.Transform(worldPoint, toLocal) : Vector3.Zero;

    /// <summary>Turns about x, y and z in degrees, in the node's own space or the world's.</summary>
    public void Rotate(Vector3 degrees, bool inWorld = false)
    {
        if (!inWorld && degrees is { X: 0f, Y: 0f })
            LocalAngle = _localEuler.Z + degrees.Z;
        else if (inWorld)
            Rotation = FromEuler(degrees) * Rotation;
        else
            LocalRotation = _localRotation * FromEuler(degrees);
    }

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * DegreesToRadians, degrees.X * DegreesToRadians, degrees.Z * DegreesToRadians);

    public static Vector3 ToEuler(Quaternion q)
    {
        float sinPitch = Math.Clamp(2f * (q.W * q.X - q.Y * q.Z), -1f, 1f);
        float pitch = MathF.Asin(sinPitch);
        float yaw, roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            yaw = 2f * MathF.Atan2(q.Y, q.W);
            roll = 0f;
        }
        else
        {
            yaw = MathF.Atan2(2f * (q.W * q.Y + q.X * q.Z), 1f - 2f * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2f * (q.W * q.Z + q.X * q.Y), 1f - 2f * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Turn(pitch / DegreesToRadians), Turn(yaw / DegreesToRadians), Turn(roll / DegreesToRadians));
    }

    private bool IsFlat => _localEuler is { X: 0f, Y: 0f };

    private Matrix4x4 Turned()
    {
        if (!IsFlat) return Matrix4x4.CreateFromQuaternion(_localRotation);
        return _localEuler.Z == 0f ? Matrix4x4.Identity : Matrix4x4.CreateRotationZ(_localEuler.Z * DegreesToRadians);
    }

    private void MarkMoved()
    {
        MoveCount++;
        _moved = true;
        foreach (Node child in _children) child.MarkMoved();
    }

    private static float Turn(float degrees)
    {
        if (degrees is >= 0f and < 360f) return degrees;
        float rest = degrees % 360f;
        if (rest < 0f) rest += 360f;
        return rest >= 360f ? 0f : rest;
    }

    private static float Divide(float value, float by) => by == 0f ? 0f : value / by;
}
