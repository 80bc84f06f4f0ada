using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>How the cannon turns. At 0 degrees the barrel points straight down; positive angles turn it towards +x.</summary>
public sealed partial class Shooter
{
    // Points farther than this from the muzzle are aimed at along the ball's curve.
    private const float StraightAimDistance = 10f;
    private const float Unreachable = 1000000f;

    private float _aimingTimeToGo = -1f;

    /// <summary>The cannon turned: its node, and the new angle in degrees from 0 to 360.</summary>
    public event Action<Node, float>? rotationEvent;

    /// <summary>The barrel's rotation in the world.</summary>
    public Quaternion GetRotation() => rotationPoint.Rotation;

    /// <summary>Turns by an angle in degrees, as far as the cannon's limits let it.</summary>
    /// <param name="degrees">Positive towards +x.</param>
    /// <param name="isHuman">The player's turn: ignored while the boss holds the cannon.</param>
    /// <param name="maxAngle">The limits look at the aim as if it lay no farther than this from straight down.</param>
    public void Rotate(float degrees, bool isHuman, float maxAngle = float.MaxValue)
    {
        if (isHuman && Managers.bossBattleManager.isBossControllingShooter) return;

        // Measured from straight down to either side: however far a quick turn reaches, it stops at the limit on its own side.
        float current = ToSigned(rotationPoint.LocalAngle);
        float target = current + degrees;
        float tested = Math.Clamp(target, -maxAngle, maxAngle);
        (float towardsLeft, float towardsRight) = Limits;
        if (tested > towardsRight) target = towardsRight;
        else if (tested < -towardsLeft) target = -towardsLeft;

        float turned = target - current;
        rotationPoint.LocalAngle = target;
        nextBall.Alive()?.Rotate(new Vector3(0f, 0f, -turned));
        if (_splitCannonEnabled) TurnSplitCannon(turned);
        character?.UpdateDirection();
        rotationEvent.Raise(Node, rotationPoint.LocalAngle);
    }

    /// <summary>Sets the rotation as it is, whatever the limits.</summary>
    public void RotateTo(Quaternion rotation, bool isHuman) => rotationPoint.Rotation = rotation;

    public void EaseCannonToRotation(Quaternion target, float seconds)
    {
        double start = Clock.Time;
        double finish = start + seconds;
        Quaternion from = GetRotation();
        this.InvokeWhileConditionIsTrue(
            () => RotateTo(Quaternion.Lerp(from, target, Math.Clamp((float)(Clock.Time - start) / seconds, 0f, 1f)), false),
            () =>
            {
                double now = Clock.Time;
                _aimingTimeToGo = (float)(finish - now);
                if (_aimingTimeToGo < 0f)
                {
                    _aimingTimeToGo = -1f;
                    RotateTo(target, false);
                }
                return now < finish;
            });
    }

    public void AimAt(Vector2 screenPoint)
    {
        if (Host.Scenes.FindByTag(Camera.MainTag)?.Get<Camera>() is { } camera) AimAtWorldPoint(camera.ScreenToWorld(screenPoint));
    }

    /// <summary>Turns the cannon so that its ball flies to a point.</summary>
    public void AimAtWorldPoint(Vector3 worldPoint)
    {
        Vector3 pivot = rotationPoint.Position;
        float barrel = MathF.Sqrt(VectorUtils.Get2DDistanceSquared(firePoint.Position, pivot));
        float x = worldPoint.X - pivot.X;
        float y = worldPoint.Y - pivot.Y;

        // The angle below the horizontal, and a little lead for the ball's fall.
        float aim = MathF.Atan2(-y, x);
        float lead = MathF.Min(MathF.Abs(MathF.Atan2(x, y)) * (x * x + y * y) * 0.0000013f, 1f);
        aim += x < 0f ? -lead : lead;

        if (MathF.Sqrt(x * x + y * y) > barrel + _ballRadius + StraightAimDistance) aim = SearchAim(aim, barrel, new Vector2(x, y));

        float current = ToSigned(rotationPoint.Angle);
        Rotate(-aim * 57.29578f + 90f - current, true);
        character?.UpdateDirection();
    }

    /// <summary>The unit direction of the barrel; zero for one without length.</summary>
    public Vector3 GetFireDirection(bool isSplitCannonBall)
    {
        Vector3 from = (isSplitCannonBall ? splitCannon! : rotationPoint).Position;
        Vector3 to = (isSplitCannonBall ? splitCannonFirePoint! : firePoint).Position;
        float x = to.X - from.X;
        float y = to.Y - from.Y;
        float length = MathF.Sqrt(x * x + y * y);
        return length > 1e-5f ? new Vector3(x / length, y / length, 0f) : Vector3.Zero;
    }

    /// <summary>Degrees towards -x and towards +x.</summary>
    private (float TowardsLeft, float TowardsRight) Limits =>
        !canCatchBall ? (maxRotationDegrees, maxRotationDegrees)
        : _isRightSideShooter ? (maxRotationSideUp, maxRotationSideDown)
        : (maxRotationSideDown, maxRotationSideUp);

    /// <summary>Of 20 angles around an aim, the one whose curve passes nearest to the target, which is relative to the pivot.</summary>
    private float SearchAim(float aim, float barrel, Vector2 target)
    {
        float gravity = Managers.physLibManager.gravityStrength;
        float best = aim;
        float smallest = Unreachable;
        for (int k = -10; k < 10; k++)
        {
            float angle = aim + k * 0.01f;
            (float sin, float cos) = MathF.SinCos(angle);
            float error = Miss(new Vector2(barrel * cos, -barrel * sin), sin, cos);
            if (error >= smallest) continue;
            smallest = error;
            best = angle;
        }
        return best;

        float Miss(Vector2 from, float sin, float cos)
        {
            if (MathF.Abs(cos) < 0.001f) return target.X == from.X ? 0f : Unreachable;
            float time = (target.X - from.X) / (ballVelocity * cos);
            if (time < 0f) return Unreachable;
            float height = -time * ballVelocity * sin - time * time * gravity * 0.5f;
            return MathF.Abs(height - (target.Y - from.Y));
        }
    }

    /// <summary>An angle from 0 to 360 as one from -180 to 180.</summary>
    public static float ToSigned(float degrees) => degrees > 180f ? degrees - 360f : degrees;
}
