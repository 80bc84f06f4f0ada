using Zonkle.Engine.Tweens;

namespace Zonkle.Game.App.Map;

/// <summary>The player's marker: Orvik on his raft, moored at a level.</summary>
public sealed class MetaMapIndicator : Component
{
    /// <summary>The raft with all on it, apart from the node that travels.</summary>
    public Node raft = null!;

    [Within(0, 1)] public float bobHeight = 0.05f;

    /// <summary>Degrees.</summary>
    [Within(0, 45)] public float bobTilt = 2f;

    /// <summary>Seconds from wave to wave.</summary>
    [Within(0.1, 60)] public float bobTime = 2.6f;

    public override void OnUpdate()
    {
        float wave = Clock.Time * MathF.Tau / bobTime;
        raft.LocalPosition = raft.LocalPosition with { Y = MathF.Sin(wave) * bobHeight };
        raft.LocalEuler = new Vector3(0f, 0f, MathF.Sin(wave * 0.5f) * bobTilt);
    }

    public void StandAt(Node place) => Node.LocalPosition = PlaceAt(place);

    public Tween TravelTo(Node place, float seconds) => Node.TweenMoveTo(PlaceAt(place), seconds).Eased(Ease.InOutSine);

    /// <summary>In the map's own measures, so that a window that changes meanwhile moves both.</summary>
    private Vector3 PlaceAt(Node place) => Node.Parent!.ToLocalPoint(place.Position) with { Z = Node.LocalPosition.Z };
}
