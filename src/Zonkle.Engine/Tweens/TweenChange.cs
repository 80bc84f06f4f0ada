/*
 * Turns the kind of a tween into the code that changes its node. For runs when the tween is made,
 * the function it returns runs once after the delay, and the setter from that runs on each advance
 * with the eased share. Most setters work from the values noted at the start, so rounding doesn't
 * add up and the later of two tweens on one property wins the frame. The shake adds an offset to
 * the current position instead.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tweens;

/// <summary>
/// What each kind of tween changes. <see cref="For"/> gives a function that runs when the delay is over: it notes the
/// values found then, and returns the one that applies a share of the change. Only ScaleFrom notes its values at once,
/// and sets the first.
/// </summary>
internal static class TweenChange
{
    public static Func<Tween, Action<float>> For(Node node, TweenSettings settings)
    {
        Vector3 to = settings.To;
        switch (settings.Kind)
        {
            case TweenKind.Value:
                return static _ => static _ => { };
            case TweenKind.MoveTo:
                return tween =>
                {
                    // Read from the tween, not from the captured settings: InWorld() replaces the
                    // record after For has run.
                    if (tween.Settings.InWorld)
                    {
                        Vector3 start = node.Position;
                        // Writes the world position each time, so the goal holds even if the
                        // parent moves meanwhile.
                        return share => node.Position = Mix(start, to, share);
                    }
                    return Position(node, node.LocalPosition, to);
                };
            case TweenKind.MoveBy:
                return tween =>
                {
                    Vector3 way = tween.Settings.InWorld ? to : Vector3.Transform(to, node.Rotation);
                    // Adding the parent's position makes the distance a point, which cancels out
                    // in the conversion: under an unrotated parent of scale 2, a way of 4 becomes
                    // 2.
                    if (node.Parent is { } parent) way = parent.ToLocalPoint(parent.Position + way);
                    return Position(node, node.LocalPosition, node.LocalPosition + way);
                };
            case TweenKind.RotateTo:
                return tween =>
                {
                    Vector3 above = tween.Settings.InWorld && node.Parent is { } parent ? Node.ToEuler(parent.Rotation) : Vector3.Zero;
                    Vector3 start = node.LocalEuler;
                    // From 350 to 10 the difference of -340 becomes 20, so the angle runs on to
                    // 370 instead of turning back.
                    return Angles(node, start, start + ShortWay(to - above - start));
                };
            case TweenKind.RotateBy:
                // No short way here: 720 makes two full turns.
                return _ => Angles(node, node.LocalEuler, node.LocalEuler + to);
            case TweenKind.ScaleTo:
                return _ => Scale(node, node.LocalScale, WithDepth(to, node));
            case TweenKind.ScaleFrom:
                // Has to be read before the small scale is set. Since this happens at once, the
                // node is already small during the delay.
                Vector3 full = node.LocalScale;
                Vector3 small = WithDepth(to, node);
                node.LocalScale = small;
                return _ => Scale(node, small, full);
            case TweenKind.ColorTo or TweenKind.FadeTo:
                IColored[] shown = [.. node.GetAll<IColored>()];
                // Checked while the tween is made, so the exception reaches the caller instead of
                // being logged by Run.
                if (shown.Length == 0) throw new InvalidOperationException($"'{node.Path}' draws nothing that has a colour to tween.");
                return _ => Colors(shown, settings.Color, onlyAlpha: settings.Kind == TweenKind.FadeTo);
            case TweenKind.PunchScale:
                return _ => Scale(node, node.LocalScale, node.LocalScale + to);
            case TweenKind.PunchPosition:
                return _ => Position(node, node.LocalPosition, node.LocalPosition + to);
            case TweenKind.PunchRotation:
                return _ => Angles(node, node.LocalEuler, node.LocalEuler + to);
            case TweenKind.Shake:
                return tween => Shake(tween, to);
            default:
                throw new ArgumentOutOfRangeException(nameof(settings), settings.Kind, null);
        }
    }

    private static Action<float> Position(Node node, Vector3 from, Vector3 to) => share => node.LocalPosition = Mix(from, to, share);

    private static Action<float> Scale(Node node, Vector3 from, Vector3 to) => share => node.LocalScale = Mix(from, to, share);

    private static Action<float> Angles(Node node, Vector3 from, Vector3 to) => share => node.LocalEuler = Mix(from, to, share);

    private static Action<float> Colors(IColored[] shown, Color to, bool onlyAlpha)
    {
        Color[] from = [.. shown.Select(static item => item.Color)];
        return share =>
        {
            for (int i = 0; i < shown.Length; i++)
            {
                Color mixed = Color.Lerp(from[i], to, share);
                // The colour is read afresh, so a fade keeps changes that others make to red,
                // green and blue.
                shown[i].Color = onlyAlpha ? shown[i].Color with { A = mixed.A } : mixed;
            }
        };
    }

    private static Action<float> Shake(Tween tween, Vector3 amount)
    {
        Node node = tween.Node;
        Vector3 offset = Vector3.Zero;
        return _ =>
        {
            // Only the offset is taken back: whatever else moves the node meanwhile stays in force.
            node.LocalPosition -= offset;
            // Uses the plain progress, not the eased share. At progress 1 the strength is 0, so
            // the last jump is nothing and the node is back.
            float strength = tween.Settings.Loop == TweenLoop.Once ? 1f - tween.Progress : 1f;
            Vector2 jump = node.Host.DecorRandom.InsideUnitCircle() * strength;
            offset = new Vector3(jump.X * amount.X, jump.Y * amount.Y, 0f);
            node.LocalPosition += offset;
        };
    }

    /// <summary>
    /// The end is returned as it is, since the sum could miss it by rounding. Shares beyond 1
    /// overshoot: 0 to 10 at 1.1 gives 11.
    /// </summary>
    private static Vector3 Mix(Vector3 from, Vector3 to, float share) => share == 1f ? to : from + (to - from) * share;

    private static Vector3 WithDepth(Vector3 scale, Node node) => scale.Z == 0f ? scale with { Z = node.LocalScale.Z } : scale;

    /// <summary>
    /// Brings each angle into -180 to 180 by taking off the nearest whole turns: 270 becomes -90,
    /// which % would leave at 270.
    /// </summary>
    private static Vector3 ShortWay(Vector3 degrees) =>
        new(MathF.IEEERemainder(degrees.X, 360f), MathF.IEEERemainder(degrees.Y, 360f), MathF.IEEERemainder(degrees.Z, 360f));
}
