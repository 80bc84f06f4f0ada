/*
 * Turns the accumulated time into a parameter along the spline and places the node there, shifted
 * by the offset it had from the path's start. Going to and fro, a period covers both ways;
 * wrapping, each half of the period is one full run.
 */
using Zonkle.Engine.Splines;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Elements.Movers;

/// <summary>Carries a group of pegs along a path, to its end and back or round and round.</summary>
public sealed class PathMover : Mover
{
    public enum EndOfPathActionType { PINGPONG = 0, WRAP = 1 }

    private Vector3 _positionOffset;
    private float _accumulatedTime;
    private float _wrapTime;
    private float _previousT1;
    private List<Peg>? _childPegs;

    // Settings

    public Spline Path = null!;
    public EndOfPathActionType EndOfPathAction;

    /// <summary>Played where the group vanishes and where it appears again.</summary>
    public Template? wrapEffectType;

    public bool NoEasingOnWraps;

    protected override void Init()
    {
        Path.Refresh();
        _positionOffset = Node.Position - Path.PointAt(0f);
        _wrapTime = time * 0.5f;
        // The base class starts the motion at phase * time, but a wrapping run lasts half of time.
        // With a time of 4 and a phase of 0.5 it starts 1 second into a run of 2 seconds, so
        // halfway.
        if (EndOfPathAction == EndOfPathActionType.WRAP) phase *= 0.5f;
        if (wrapEffectType is not null) _childPegs = Node.GetAllBelow<Peg>(includeInactive: true);
    }

    protected override void ApplyMover(float dt)
    {
        _accumulatedTime = Later(_accumulatedTime, dt);
        float t1;
        float parameter;
        if (EndOfPathAction == EndOfPathActionType.PINGPONG)
        {
            t1 = _accumulatedTime / time;
            parameter = (1f - MathF.Cos(2f * MathF.PI * t1)) / 2f;
        }
        else
        {
            t1 = _accumulatedTime % _wrapTime / _wrapTime;
            // A remainder keeps the sign of what is divided, so a negative phase can give -0.25,
            // which becomes 0.75.
            if (t1 < 0f) t1 += 1f;
            parameter = NoEasingOnWraps ? t1 : (1f - MathF.Cos(MathF.PI * t1)) / 2f;
        }
        Vector3 position = Path.PointAt(parameter) + _positionOffset;
        // Comes before the move, while Node.Position is still the place where the group vanishes.
        PlayWrapEffect(t1, Node.Position, position);
        Node.Position = position;
        _isDirty = true;
    }

    private void PlayWrapEffect(float t1, Vector3 prevPosition, Vector3 currPosition)
    {
        // A run that ends makes the share drop, say from 0.98 to 0.01. With a negative time it
        // runs backwards, and a rise marks the jump.
        bool hasWrapped = _wrapTime > 0f ? t1 < _previousT1 : t1 > _previousT1;
        _previousT1 = t1;
        if (wrapEffectType is not { } effect || _childPegs is null || !hasWrapped) return;
        _childPegs.RemoveAll(static peg => peg.Alive() is null);
        if (_childPegs.Count == 0)
        {
            // Without the list later wraps return early, so the effect is over for good.
            _childPegs = null;
            return;
        }
        if (!_childPegs.Exists(static peg => peg.IsVisible && !peg.IsRemoved)) return;
        Managers.effectManager.PlayPooledParticleEffect(effect.Name, prevPosition);
        Managers.effectManager.PlayPooledParticleEffect(effect.Name, currPosition);
    }
}
