/*
 * Starts, stops and looks up tweens through calls on a node. The starters all end in the Tween
 * overload that takes settings: it builds the tween with the change for its kind and hands it to
 * the host's TweenService, which runs it in the tween stage. Set-up calls chained to the returned
 * tween have to come before its change begins there.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tweens;

/// <summary>
/// Tweens in one line: <c>node.TweenMoveTo(place, 0.5f).Eased(Ease.OutBack).OnComplete(Land)</c>, or from the settings
/// of a template: <c>node.Tween(settings)</c>.
/// </summary>
public static class NodeTweens
{
    public static Tween Tween(this Node node, TweenSettings settings)
    {
        // A punch only mixes towards start plus amount, so coming back rests on this curve,
        // whatever ease the settings name. The copy leaves a template's settings as they were.
        if (settings.Kind is TweenKind.PunchScale or TweenKind.PunchPosition or TweenKind.PunchRotation)
            settings = settings with { Ease = Ease.Punch };
        // Picked before the tween is added: if this throws, the service never gets the tween.
        var tween = new Tween(node, settings, TweenChange.For(node, settings));
        node.Host.Service<TweenService>().Add(tween);
        return tween;
    }

    public static Tween TweenValue(this Node node, float from, float to, float seconds, Action<float> update) =>
        node.Tween(new TweenSettings { Kind = TweenKind.Value, From = from, To = new Vector3(to, 0f, 0f), Seconds = seconds }).OnUpdate(update);

    public static Tween TweenMoveTo(this Node node, Vector3 place, float seconds) => node.Tween(TweenKind.MoveTo, place, seconds);

    /// <inheritdoc cref="TweenKind.MoveBy"/>
    public static Tween TweenMoveBy(this Node node, Vector3 distance, float seconds) => node.Tween(TweenKind.MoveBy, distance, seconds);

    /// <summary>
    /// X and y aim for 0, so a node tilted about those axes is straightened too.
    /// </summary>
    public static Tween TweenRotateTo(this Node node, float degrees, float seconds) =>
        node.Tween(TweenKind.RotateTo, new Vector3(0f, 0f, degrees), seconds);

    /// <inheritdoc cref="TweenKind.ScaleTo"/>
    public static Tween TweenScaleTo(this Node node, Vector3 scale, float seconds) => node.Tween(TweenKind.ScaleTo, scale, seconds);

    /// <inheritdoc cref="TweenKind.ScaleFrom"/>
    public static Tween TweenScaleFrom(this Node node, Vector3 scale, float seconds) => node.Tween(TweenKind.ScaleFrom, scale, seconds);

    /// <summary>
    /// White is never shown: a fade takes only the alpha from this colour.
    /// </summary>
    public static Tween TweenFadeTo(this Node node, float alpha, float seconds) =>
        node.Tween(new TweenSettings { Kind = TweenKind.FadeTo, Color = Color.White.WithAlpha(alpha), Seconds = seconds });

    /// <inheritdoc cref="TweenKind.PunchScale"/>
    public static Tween TweenPunchScale(this Node node, Vector3 amount, float seconds) => node.Tween(TweenKind.PunchScale, amount, seconds);

    /// <inheritdoc cref="TweenKind.PunchScale"/>
    public static Tween TweenPunchPosition(this Node node, Vector3 amount, float seconds) => node.Tween(TweenKind.PunchPosition, amount, seconds);

    /// <summary>Ends the node's tweens where they stand: those of a name, or all.</summary>
    public static void StopTweens(this Node node, string? name = null)
    {
        // Stop only marks a tween; the service drops it after its own walk, so the list stays
        // unchanged under this loop.
        foreach (Tween tween in node.Host.Service<TweenService>().Of(node, name)) tween.Stop();
    }

    public static bool HasTween(this Node node, string? name = null) => node.Host.Service<TweenService>().Of(node, name).Any();

    private static Tween Tween(this Node node, TweenKind kind, Vector3 to, float seconds) =>
        node.Tween(new TweenSettings { Kind = kind, To = to, Seconds = seconds });
}
