using Zonkle.Engine.Randomness;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Makes the sound, on whichever thread asks for it. It alone knows what sounds and which values the parameters have;
/// the game sends it orders through a queue, so that neither ever waits for the other.
/// </summary>
internal sealed class Mixer(CommandQueue commands, MixFile mix, int effectsVolume, int musicVolume, int seed)
{
    /// <summary>Sound is mixed in chunks of 1.5 ms. Volumes and parameters can change from one to the next.</summary>
    public const int ChunkFrames = 64;

    public const int MostParameters = 64;

    public const float SampleUnit = 1f / short.MaxValue;

    private const int MostVoices = 64;

    /// <summary>Fainter sounds aren't started.</summary>
    private const float Silence = -80f;

    private static readonly float QuickStep = Approach(0.03f), SlowStep = Approach(0.35f);

    private readonly Voice[] _voices = [.. Enumerable.Range(0, MostVoices).Select(static _ => new Voice())];
    private readonly float[] _parameters = new float[MostParameters];
    private readonly float[] _effects = new float[ChunkFrames * 2];
    private readonly float[] _output = new float[ChunkFrames * 2];
    private readonly Leveller _leveller = new();
    private readonly Limiter _limiter = new();
    private readonly RandomSource _random = new(seed);
    private int _outputLeft;
    private float _effectsGain = 1f, _musicGain = 1f, _quieter;
    private bool _isSuspended;

    /// <summary>Goes down to 0 before everything stands still, and up again afterwards: a cut would click.</summary>
    private float _presence = 1f;
    private double _now;

    public MusicPlayer Music { get; } = new();

    /// <summary>Told what was started, which loop ended, and what was left out and why; for recordings.</summary>
    public Action<string>? Journal { get; set; }

    public static float FromDecibels(float decibels) => decibels == 0f ? 1f : MathF.Pow(10f, decibels / 20f);

    /// <summary>Fills a buffer with the next frames, left and right in turn.</summary>
    public void Read(Span<float> stereo)
    {
        while (stereo.Length > 0)
        {
            if (_outputLeft == 0) MakeChunk();
            int count = Math.Min(_outputLeft, stereo.Length);
            _output.AsSpan(_output.Length - _outputLeft, count).CopyTo(stereo);
            _outputLeft -= count;
            stereo = stereo[count..];
        }
    }

    private void MakeChunk()
    {
        while (commands.TryTake(out SoundCommand command)) Obey(command);
        _output.AsSpan().Clear();
        _outputLeft = _output.Length;
        float oldPresence = _presence;
        _presence = Math.Clamp(_presence + (_isSuspended ? -Voice.HoldStep : Voice.HoldStep), 0f, 1f);
        if (oldPresence + _presence > 0f)
        {
            _effects.AsSpan().Clear();
            float duck = 0f;
            bool isHeard = false;
            foreach (Voice voice in _voices)
            {
                if (voice.Entry is null) continue;
                isHeard |= voice.HasBegun;
                duck = MathF.Max(duck, voice.Duck);
                voice.Mix(_effects, mix.PanReach);
            }
            // The music makes no room for effects that are turned off.
            float effectsGoal = _parameters[effectsVolume] / 100f, stepBack = MathF.Max(_quieter, duck * effectsGoal);
            float musicGoal = _parameters[musicVolume] / 100f * FromDecibels(-stepBack);
            // Only what sounds already moves to a new volume; the rest begins with it, or a game that was muted would be heard at its start.
            if (Music.Begun is null) _musicGain = musicGoal;
            if (!isHeard) _effectsGain = effectsGoal;
            float oldMusic = _musicGain * oldPresence, oldEffects = _effectsGain * oldPresence;
            _musicGain += (musicGoal - _musicGain) * (musicGoal < _musicGain ? QuickStep : SlowStep);
            _effectsGain += (effectsGoal - _effectsGain) * QuickStep;
            Music.Mix(_output, oldMusic, _musicGain * _presence);
            float step = (_effectsGain * _presence - oldEffects) / _output.Length;
            for (int i = 0; i < _output.Length; i++) _output[i] += _effects[i] * (oldEffects + step * i);
        }
        _leveller.Process(_output);
        _limiter.Process(_output);
    }

    private void Obey(in SoundCommand command)
    {
        switch (command.Order)
        {
            case SoundOrder.Post:
                _now = command.Time;
                Post((SoundEntry)command.Target!, command.Emitter);
                break;
            case SoundOrder.End: Stop(new EntrySet(false, (SoundEntry[])command.Target!), 0.1f); break;
            case SoundOrder.SetParameter:
                _parameters[command.Parameter] = command.Value;
                foreach (Voice voice in _voices)
                    if (voice.Entry is not null && voice.Rules.Loop && (command.Emitter == 0 || command.Emitter == voice.Emitter)) voice.Follow(command.Parameter, command.Value);
                break;
            case SoundOrder.PlaySection: Music.Play((MusicSection)command.Target!); break;
            case SoundOrder.StopMusic: Music.Stop(); break;
            case SoundOrder.SetQuieter: _quieter = command.Value; break;
            case SoundOrder.Suspend: _isSuspended = true; break;
            case SoundOrder.WakeUp: _isSuspended = false; break;
        }
    }

    private void Post(SoundEntry entry, int emitter)
    {
        if (entry.Rules is not { } rules) return;
        if (!rules.Stops.IsEmpty) Stop(rules.Stops, rules.Fade);
        if (!rules.Holds.IsEmpty || !rules.Frees.IsEmpty) Hold(rules.Holds, rules.Frees);
        foreach (int parameter in rules.Resets) _parameters[parameter] = 0f;
        if (rules.Files.Length > 0) Start(entry, rules, emitter);
        foreach (SoundEntry other in rules.Also) Post(other, emitter);
    }

    private void Stop(in EntrySet entries, float fade)
    {
        foreach (Voice voice in _voices)
        {
            if (voice.Entry is not { } entry || (entries.All ? !voice.Rules.Loop : !entries.Contains(entry))) continue;
            if (voice.Rules.Loop && !voice.IsEnding) Journal?.Invoke($"{entry.Name}: ends");
            if (_isSuspended) voice.Free();
            else voice.End(fade);
        }
    }

    private void Hold(in EntrySet holds, in EntrySet frees)
    {
        foreach (Voice voice in _voices)
        {
            if (voice.Entry is not { } entry) continue;
            if (holds.Contains(entry)) voice.Held |= holds.All ? Voice.Hold.All : Voice.Hold.Named;
            if (frees.Contains(entry)) voice.Held &= frees.All ? ~Voice.Hold.All : ~Voice.Hold.Named;
        }
    }

    private void Start(SoundEntry entry, SoundRules rules, int emitter)
    {
        // While the player is away, single sounds are left out, but loops begin: he must hear them when he comes back.
        if (_isSuspended && !rules.Loop) return;
        if (_now - entry.LastStart < rules.Gap - 1e-6)
        {
            Journal?.Invoke($"{entry.Name}: left out, too soon");
            return;
        }
        if (!MakeRoom(entry, rules, emitter)) return;
        int variant = Pick(entry, rules);
        float gain = rules.Gain;
        foreach (ParameterCurve curve in rules.Changes)
            if (!rules.Loop && !curve.IsPitch && curve.At(_parameters[curve.Parameter]) + gain < Silence) return;

        Voice voice = FindFree();
        voice.Start(entry, rules, rules.Files[variant], _random.Range(-rules.Pitch, rules.Pitch), gain, emitter, _now);
        voice.Follow(_parameters);
        entry.LastStart = _now;
        entry.LastVariant = variant;
        Journal?.Invoke($"{entry.Name}: {rules.Files[variant].Name}");
    }

    /// <summary>The oldest gives way; a loop that sounds already goes on, and now belongs to whoever asked for it last.</summary>
    private bool MakeRoom(SoundEntry entry, SoundRules rules, int emitter)
    {
        int count = 0;
        Voice? oldest = null;
        foreach (Voice voice in _voices)
        {
            if (voice.Entry != entry || voice.IsEnding) continue;
            count++;
            if (oldest is null || voice.StartTime < oldest.StartTime) oldest = voice;
        }
        if (count < rules.Voices) return true;
        if (rules.Loop) oldest!.Emitter = emitter;
        else oldest!.End(0.02f);
        return !rules.Loop;
    }

    /// <summary>The file that the entry's parameter picks. Without such a parameter, any file but the last one played.</summary>
    private int Pick(SoundEntry entry, SoundRules rules)
    {
        int count = rules.Files.Length;
        if (rules.Picker < 0)
        {
            if (count == 1) return 0;
            int any = _random.Range(0, entry.LastVariant < 0 ? count : count - 1);
            return entry.LastVariant >= 0 && any >= entry.LastVariant ? any + 1 : any;
        }
        int picked = 0;
        while (picked + 1 < count && rules.PickFrom[picked + 1] <= _parameters[rules.Picker]) picked++;
        return picked;
    }

    /// <summary>An unused voice, or the one that has sounded longest.</summary>
    private Voice FindFree()
    {
        Voice found = _voices[0];
        foreach (Voice voice in _voices)
        {
            if (voice.Entry is null) return voice;
            if (voice.StartTime < found.StartTime && !voice.Rules.Loop) found = voice;
        }
        return found;
    }

    /// <summary>
    /// The share of the way to a goal that each chunk must cover to come near it within some seconds.
    /// </summary>
    public static float Approach(float seconds) => 1f - MathF.Exp(-ChunkFrames / (seconds * Samples.Rate));
}
