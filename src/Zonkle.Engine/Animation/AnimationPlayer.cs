using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tweens;

namespace Zonkle.Engine.Animation;

public enum StopMode { SameLayer, All }

/// <summary>
/// Plays clips that move the nodes below it, several at a time: higher layers first, lower ones get what weight is
/// left, additive ones come on top. It follows game time.
/// </summary>
public sealed class AnimationPlayer : Component, IAnimated
{
    /// <summary>What the names of queued copies end in.</summary>
    public const string QueuedSuffix = " - Queued Clone";

    /// <summary>Long enough to reach the events at a clip's very start.</summary>
    private const float Instant = 1e-5f;

    private readonly List<ClipState> _states = [];
    private readonly List<ClipState> _queue = [];
    private readonly List<Channel> _channels = [];

    /// <summary>The index of the channel that a track moves. Clips share channels, since most of them move the same nodes.</summary>
    private readonly Dictionary<(string Path, TransformProperty Property), int> _places = [];

    private float _smoothingLeft;
    private bool _isNewPose;
    private bool _hasPosed;

    /// <summary>A clip reached an event: the state that plays it, and the event.</summary>
    public event Action<ClipState, ClipEvent>? EventReached;

    /// <summary>Whether its owner starts the first clip by itself.</summary>
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Seconds in which the pose passes into that of a clip that starts; 0 jumps.</summary>
    public float SmoothSeconds { get; set; }

    public IReadOnlyList<ClipState> States => _states;

    public override void OnEnable() => Host.Service<AnimationService>().Add(this);

    public override void OnDisable() => Host.Service<AnimationService>().Remove(this);

    public ClipState AddClip(TransformClip clip)
    {
        var places = new int[clip.Tracks.Count];
        for (int i = 0; i < places.Length; i++)
        {
            TransformTrack track = clip.Tracks[i];
            if (!_places.TryGetValue((track.Path, track.Property), out int place))
            {
                Node node = Node.Find(track.Path) ?? throw new InvalidOperationException($"The clip '{clip.Name}' moves '{track.Path}', which is not below '{Node.Path}'.");
                _places[(track.Path, track.Property)] = place = _channels.Count;
                var channel = new Channel(node, track.Property);
                channel.Rest = channel.Shown = channel.Read();
                _channels.Add(channel);
            }
            places[i] = place;
        }
        var state = new ClipState(this, clip, clip.Name, places);
        _states.Add(state);
        return state;
    }

    public ClipState? GetState(string name)
    {
        foreach (ClipState state in _states)
            if (state.Name == name) return state;
        return null;
    }

    public bool IsPlaying(string name) => GetState(name)?.Enabled == true;

    /// <summary>Starts a clip; one that plays already goes on. False when there is none of that name.</summary>
    public bool Play(string name, StopMode stop = StopMode.SameLayer)
    {
        if (GetState(name) is not { } state) return false;
        _queue.Clear();
        Begin(state, stop);
        return true;
    }

    /// <summary>Plays a copy of a clip when those that play now have ended.</summary>
    public ClipState? PlayQueued(string name)
    {
        if (GetState(name) is not { } state) return null;
        ClipState copy = state.CloneForQueue();
        _queue.Add(copy);
        return copy;
    }

    /// <summary>Stops and rewinds everything; the nodes stay as they are.</summary>
    public void Stop()
    {
        _queue.Clear();
        foreach (ClipState state in _states) Rewind(state);
    }

    /// <summary>Runs a clip's very start at once, events included: for one that begins after this frame's animations have run.</summary>
    public void PoseNow() => ((IAnimated)this).Advance(Instant);

    void IAnimated.Advance(float delta)
    {
        bool any = false;
        for (int i = 0; i < _states.Count; i++)
        {
            if (!_states[i].Enabled) continue;
            any = true;
            MoveOn(_states[i], delta);
        }
        if (any)
        {
            _smoothingLeft = MathF.Max(0f, _smoothingLeft - delta);
            Pose();
            _hasPosed = true;
        }
        for (int i = _states.Count - 1; i >= 0; i--)
        {
            ClipState state = _states[i];
            if (!state.Enabled || state.WrapMode != WrapMode.Once || state.Time < state.Length) continue;
            Rewind(state);
            if (state.Name.EndsWith(QueuedSuffix, StringComparison.Ordinal)) _states.RemoveAt(i);
        }
        if (_queue.Count > 0 && !AnyPlays())
        {
            ClipState next = _queue[0];
            _queue.RemoveAt(0);
            _states.Add(next);
            Begin(next, StopMode.SameLayer);
        }
    }

    internal void RefreshMixing(ClipState state, HashSet<Node> mixing)
    {
        state.Mixes = [.. state.Channels.Select(place => mixing.Count == 0 || mixing.Contains(_channels[place].Node))];
    }

    private void Begin(ClipState state, StopMode stop)
    {
        bool replaces = false;
        foreach (ClipState other in _states)
        {
            if (ReferenceEquals(other, state) || !other.Enabled || (stop == StopMode.SameLayer && other.Layer != state.Layer)) continue;
            Rewind(other);
            replaces = true;
        }
        if (state.Enabled) return;
        state.Enabled = true;
        state.Time = 0f;
        if (!replaces && state.Layer != 0) return;
        _smoothingLeft = state.Sudden || !_hasPosed ? 0f : SmoothSeconds;
        _isNewPose = true;
        foreach (Channel channel in _channels) channel.Left = channel.Shown;
    }

    private static void Rewind(ClipState state)
    {
        state.Enabled = false;
        state.Time = 0f;
    }

    private bool AnyPlays()
    {
        for (int i = 0; i < _states.Count; i++)
            if (_states[i].Enabled) return true;
        return false;
    }

    /// <summary>Moves a clip's time on and reports the events from the old time up to the new one.</summary>
    private void MoveOn(ClipState state, float delta)
    {
        bool repeats = state.WrapMode is WrapMode.Loop or WrapMode.PingPong;
        // Full rounds are taken off, two at a time, since the way back is a round of its own: after some days a time
        // that only grew would be too large to add such small steps to.
        if (repeats && state.Length > 0f) state.Time %= 2f * state.Length;
        float from = state.Time;
        state.Time += delta * state.Speed;
        IReadOnlyList<ClipEvent> events = state.Clip.Events;
        if (events.Count == 0 || state.Length <= 0f) return;
        for (int round = (int)(from / state.Length); round <= (int)(state.Time / state.Length); round++)
        {
            if (round > 0 && !repeats) return;
            bool back = state.WrapMode == WrapMode.PingPong && round % 2 == 1;
            for (int i = 0; i < events.Count; i++)
            {
                ClipEvent reached = events[back ? events.Count - 1 - i : i];
                // An event at the very end still belongs to its round.
                float within = MathF.Min(back ? state.Length - reached.Time : reached.Time, state.Length * 0.9999f);
                float time = round * state.Length + within;
                if (time >= from && time < state.Time) EventReached.Raise(state, reached);
            }
        }
    }

    private void Pose()
    {
        foreach (Channel channel in _channels) (channel.Value, channel.Open, channel.Added) = (0f, 1f, 0f);
        for (int layer = int.MaxValue; TryNextLayer(layer, out layer);) AddLayer(layer);
        // The new pose is reached a little too far and settled into, as a puppet's limb would.
        float arrived = _smoothingLeft > 0f ? Ease.OutBack.At(1f - _smoothingLeft / SmoothSeconds) : 1f;
        for (int i = 0; i < _channels.Count; i++)
        {
            Channel channel = _channels[i];
            if (channel.Open >= 1f && channel.Added == 0f) continue;
            float value = channel.Value + channel.Open * channel.Rest + channel.Added;
            // After a somersault the body stands at 360 degrees, and would turn all the way back.
            if (_isNewPose && channel.Property == TransformProperty.Angle) channel.Left += 360f * MathF.Round((value - channel.Left) / 360f);
            channel.Shown = arrived == 1f ? value : channel.Left + (value - channel.Left) * arrived;
            channel.Write();
        }
        _isNewPose = false;
    }

    private bool TryNextLayer(int below, out int layer)
    {
        layer = int.MinValue;
        for (int i = 0; i < _states.Count; i++)
            if (_states[i].Enabled && _states[i].Layer < below && _states[i].Layer > layer) layer = _states[i].Layer;
        return layer != int.MinValue;
    }

    /// <summary>Clips of one layer share what the layers above left over, by their weights.</summary>
    private void AddLayer(int layer)
    {
        foreach (Channel channel in _channels) (channel.Sum, channel.Weights) = (0f, 0f);
        for (int i = 0; i < _states.Count; i++)
        {
            ClipState state = _states[i];
            if (!state.Enabled || state.Layer != layer) continue;
            float time = state.ShownTime;
            for (int track = 0; track < state.Channels.Length; track++)
            {
                if (!state.Mixes[track]) continue;
                Channel channel = _channels[state.Channels[track]];
                Curve curve = state.Clip.Tracks[track].Curve;
                float value = curve.Evaluate(time);
                if (state.Blend == ClipBlend.Additive) channel.Added += (value - curve.Evaluate(0f)) * state.Weight;
                else
                {
                    channel.Sum += value * state.Weight;
                    channel.Weights += state.Weight;
                }
            }
        }
        foreach (Channel channel in _channels)
        {
            if (channel.Weights <= 0f) continue;
            float share = channel.Open * MathF.Min(channel.Weights, 1f);
            channel.Value += channel.Sum / channel.Weights * share;
            channel.Open -= share;
        }
    }

    /// <summary>One number of one node that some clip moves.</summary>
    private sealed class Channel(Node node, TransformProperty property)
    {
        /// <summary>The number before any clip played; low weights fall back to it.</summary>
        public float Rest;

        /// <summary>The number last written, and the one from which a new clip takes over.</summary>
        public float Shown, Left;

        public float Value, Open, Added, Sum, Weights;

        private float _written = float.NaN;

        public Node Node { get; } = node;

        public TransformProperty Property { get; } = property;

        public float Read() => Property switch
        {
            TransformProperty.X => Node.LocalPosition.X,
            TransformProperty.Y => Node.LocalPosition.Y,
            TransformProperty.Angle => MathF.IEEERemainder(Node.LocalAngle, 360f),
            TransformProperty.ScaleX => Node.LocalScale.X,
            _ => Node.LocalScale.Y,
        };

        public void Write()
        {
            // Most bones are at rest most of the time, and after a move all nodes below must work out their places anew.
            if (Shown == _written) return;
            _written = Shown;
            Vector3 position = Node.LocalPosition, scale = Node.LocalScale;
            switch (Property)
            {
                case TransformProperty.X: Node.LocalPosition = position with { X = Shown }; break;
                case TransformProperty.Y: Node.LocalPosition = position with { Y = Shown }; break;
                case TransformProperty.Angle: Node.LocalAngle = Shown; break;
                case TransformProperty.ScaleX: Node.LocalScale = scale with { X = Shown }; break;
                default: Node.LocalScale = scale with { Y = Shown }; break;
            }
        }
    }
}
