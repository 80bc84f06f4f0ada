using Zonkle.Engine.Animation;
using Zonkle.Game.Board.Cannon;

namespace CustomBoneAnimation;

/// <summary>
/// Lets a character's eyes follow something: they jump rather than glide, and never rest quite still. The bones
/// named here carry the pupils; no clip moves them.
/// </summary>
public sealed class CharacterGaze : Component
{
    public List<string> eyes = ["Gaze Left", "Gaze Right"];

    /// <summary>How far pupils go from the middle of the eye, sideways and up, in units of the figure.</summary>
    public Vector2 reach = new(0.075f, 0.085f);

    /// <summary>Where to look while there is nothing to look at: x to the right, y up, each from -1 to 1.</summary>
    public Vector2 restDirection = new(0.65f, -0.7f);

    /// <summary>Seconds between two of the small jumps that eyes make by themselves.</summary>
    public Vector2 pause = new(0.7f, 2.4f);

    /// <summary>What it looks at; null for the flying ball or the muzzle on a cannon, and for nothing elsewhere.</summary>
    public Node? target;

    private readonly List<Node> _carriers = [];
    private AnimationPlayer _player = null!;
    private CharacterRig _rig = null!;
    private Shooter? _cannon;
    private Vector2 _look;
    private Vector2 _drift;
    private float _untilDrift;

    public override void OnStart()
    {
        _player = Node.Require<AnimationPlayer>();
        _rig = Node.Require<CharacterRig>();
        foreach (string name in eyes)
            _carriers.Add(Node.FindBelow(name) ?? throw new InvalidOperationException($"'{Node.Path}' has no bone '{name}' to look with."));
        _cannon = Node.GetAbove<Shooter>();
        _look = restDirection;
    }

    public override void OnLateUpdate()
    {
        _untilDrift -= Clock.Delta;
        if (_untilDrift <= 0f)
        {
            _untilDrift = DecorRandom.Range(pause.X, pause.Y);
            _drift = DecorRandom.InsideUnitCircle() * 0.22f;
        }
        Vector2 wanted = (Direction() + _drift) * Attention();
        _look += (wanted - _look) * (1f - MathF.Exp(-22f * Clock.Delta));
        foreach (Node carrier in _carriers) carrier.LocalPosition = new Vector3(_look * reach, 0f);
    }

    private Vector2 Direction()
    {
        Node? seen = target.Alive() ?? FlyingBall() ?? _cannon?.firePoint;
        if (seen is null || _carriers.Count == 0) return restDirection;
        Vector3 way = _carriers[0].Parent!.ToLocalPoint(seen.Position);
        var flat = new Vector2(way.X, way.Y);
        return flat.Length() < 1f ? flat : Vector2.Normalize(flat);
    }

    private Node? FlyingBall() =>
        _cannon is not null && Managers.boardManager.GetBallList() is [var ball, ..] ? ball.Alive()?.Node : null;

    /// <summary>How far the playing clip lets the eyes follow the target, from 0 to 1.</summary>
    private float Attention()
    {
        IReadOnlyList<ClipState> states = _player.States;
        for (int i = 0; i < states.Count; i++)
            if (states[i].Enabled && _rig.File.Clips.TryGetValue(states[i].Clip.Name, out RigClip? clip)) return clip.Gaze;
        return 1f;
    }
}
