using Zonkle.Engine.Tweens;

namespace Zonkle.Screens.Map;

/// <summary>The player's marker: Orvik on his raft, moored on the water beyond a level.</summary>
public sealed class MetaMapIndicator : Component
{
    /// <summary>The raft with all on it, apart from the node that travels.</summary>
    public Node raft = null!;

    /// <summary>Units that it rises and falls.</summary>
    [Within(0, 1)] public float bobHeight = 0.05f;

    /// <summary>Degrees that it rolls, and that it leans on the way.</summary>
    [Within(0, 45)] public float bobTilt = 2f;
    [Within(0, 45)] public float travelTilt = 6f;

    /// <summary>Seconds from wave to wave.</summary>
    [Within(0.1, 60)] public float bobTime = 2.6f;

    private MetaMapTrail _trail = null!;
    private float _distance;
    private float _lean;

    public override void OnUpdate()
    {
        float wave = MathF.Tau * Clock.Phase(2f * bobTime);
        raft.LocalPosition = raft.LocalPosition with { Y = MathF.Sin(2f * wave) * bobHeight };
        raft.LocalEuler = new Vector3(0f, 0f, MathF.Sin(wave) * bobTilt + _lean * travelTilt);
    }

    public void StandAt(MetaMapTrail way, Node goal)
    {
        _trail = way;
        MoveTo(_trail.MooringOf(goal));
    }

    /// <summary>Sails from wherever it is.</summary>
    public Tween TravelTo(Node goal, float seconds)
    {
        float from = _distance;
        float to = _trail.MooringOf(goal);
        return Node.TweenValue(0f, 1f, seconds, part =>
        {
            float x = Node.LocalPosition.X;
            MoveTo(float.Lerp(from, to, part));
            // Leans into the direction in which it gathers way, and is upright again when it arrives.
            _lean = MathF.Sin(part * MathF.Tau) * MathF.Sign(x - Node.LocalPosition.X);
        }).Eased(Ease.InOutSine);
    }

    private void MoveTo(float place)
    {
        _distance = place;
        _trail.LightUpBehind(place);
        Node.LocalPosition = _trail.PointAt(place) with { Z = Node.LocalPosition.Z };
    }
}
