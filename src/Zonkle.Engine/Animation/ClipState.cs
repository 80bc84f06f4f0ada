using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Animation;

public enum ClipBlend { Blend = 0, Additive = 1 }

/// <summary>A clip of an <see cref="AnimationPlayer"/> and how it plays.</summary>
public sealed class ClipState
{
    private readonly AnimationPlayer _player;

    /// <summary>For each track, the index of the player's channel that it moves.</summary>
    internal readonly int[] Channels;

    private HashSet<Node>? _mixing;
    internal bool[] Mixes;

    internal ClipState(AnimationPlayer player, TransformClip clip, string name, int[] channels)
    {
        _player = player;
        Clip = clip;
        Name = name;
        Channels = channels;
        Mixes = new bool[channels.Length];
        Array.Fill(Mixes, true);
        WrapMode = clip.WrapMode == WrapMode.Default ? WrapMode.Once : clip.WrapMode;
    }

    public TransformClip Clip { get; }

    public string Name { get; }

    /// <summary>True while it plays.</summary>
    public bool Enabled { get; set; }

    /// <summary>Time since the clip's start in the clip's unit; a clip that repeats starts anew after every second round.</summary>
    public float Time { get; set; }

    /// <summary>Clip time for each second.</summary>
    public float Speed { get; set; } = 1f;

    public float Length => Clip.Length;

    public float NormalizedTime => Length > 0f ? Time / Length : 0f;

    public float Weight { get; set; } = 1f;

    /// <summary>Clips of higher layers come first; those below share the weight that they leave.</summary>
    public int Layer { get; set; }

    public WrapMode WrapMode { get; set; }

    public ClipBlend Blend { get; set; }

    /// <summary>Leaves out the player's smooth passage from the clip before.</summary>
    public bool Sudden { get; set; }

    /// <summary>The time within the clip that is shown.</summary>
    public float ShownTime
    {
        get
        {
            if (Length <= 0f) return 0f;
            if (WrapMode is WrapMode.Once or WrapMode.ClampForever) return Math.Clamp(Time, 0f, Length);
            float rest = Time % Length;
            return WrapMode == WrapMode.PingPong && (int)(Time / Length) % 2 == 1 ? Length - rest : rest;
        }
    }

    /// <summary>Limits the clip to the nodes that are named; without any it moves all that it has tracks for.</summary>
    public void AddMixingTransform(Node node, bool recursive = true)
    {
        _mixing ??= [];
        _mixing.Add(node);
        if (recursive)
            foreach (Node child in node.Children) AddMixingTransform(child);
        _player.RefreshMixing(this, _mixing);
    }

    public void RemoveMixingTransform(Node node)
    {
        if (_mixing?.Remove(node) != true) return;
        _player.RefreshMixing(this, _mixing);
    }

    internal ClipState CloneForQueue() => new(_player, Clip, Name + AnimationPlayer.QueuedSuffix, Channels)
    {
        Speed = Speed, Weight = Weight, Layer = Layer, WrapMode = WrapMode, Blend = Blend, Sudden = Sudden, Mixes = Mixes, _mixing = _mixing,
    };
}
