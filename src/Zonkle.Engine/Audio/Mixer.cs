using Zonkle.Engine.Randomness;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Makes the sound, on whichever thread asks for it. It alone knows what sounds and which values the parameters have;
/// the game sends it orders through a queue, so that neither ever waits for the other.
/// </summary>
internal sealed class Mixer(CommandQueue commands, MixFile mix, int effectsVolume, int musicVolume, int seed)
{
    /// <summary>Everything changes in steps of 1.5 ms.</summary>
    public const int ChunkFrames = 64;

    public const int MostParameters = 64;

    public const float SampleUnit = 1f / short.MaxValue;

    private const int MostVoices = 64;

    /// <summary>Fainter sounds aren't started.</summary>
    private const float Silence = -80f;

    private static readonly float QuickStep = Approach(0.03f), SlowStep = Approach(0.35f);

    private readonly Voice[] voices = [.. Enumerable.Range(0, MostVoices).Select(static _ => new Voice())];
    private readonly float[] parameters = new float[MostParameters];
    private readonly float[] effects = new float[ChunkFrames * 2];
    private readonly float[] output = new float[ChunkFrames * 2];
    private readonly Limiter limiter = new();
    private readonly RandomSource random = new(seed);
    private int outputLeft;
    private float effectsGain = 1f, musicGain = 1f, quieter;
    private bool isSuspended;
    private double now;

    public MusicPlayer Music { get; } = new();

    /// <summary>Told what was started, and what was left out and why; for recordings.</summary>
    public Action<string>? Journal { get; set; }

    public static float FromDecibels(float decibels) => decibels == 0f ? 1f : MathF.Pow(10f, decibels / 20f);

    /// <summary>Fills a buffer with the next frames, left and right in turn.</summary>
    public void Read(Span<float> stereo)
    {
        while (stereo.Length > 0)
        {
            if (outputLeft == 0) MakeChunk();
            int count = Math.Min(outputLeft, stereo.Length);
            output.AsSpan(output.Length - outputLeft, count).CopyTo(stereo);
            outputLeft -= count;
            stereo = stereo[count..];
        }
    }

    private void MakeChunk()
    {
        while (commands.TryTake(out SoundCommand command)) Obey(command);
        output.AsSpan().Clear();
        outputLeft = output.Length;
        if (!isSuspended)
        {
            effects.AsSpan().Clear();
            float duck = quieter;
            foreach (Voice voice in voices)
            {
                if (voice.Entry is null) continue;
                duck = MathF.Max(duck, voice.Duck);
                voice.Mix(effects, mix.PanReach);
            }
            float oldMusic = musicGain, oldEffects = effectsGain;
            float goal = parameters[musicVolume] / 100f * FromDecibels(-duck);
            musicGain += (goal - musicGain) * (goal < musicGain ? QuickStep : SlowStep);
            effectsGain += (parameters[effectsVolume] / 100f - effectsGain) * QuickStep;
            Music.Mix(output, oldMusic, musicGain);
            float step = (effectsGain - oldEffects) / output.Length;
            for (int i = 0; i < output.Length; i++) output[i] += effects[i] * (oldEffects + step * i);
        }
        limiter.Process(output);
    }

    private void Obey(in SoundCommand command)
    {
        switch (command.Order)
        {
            case SoundOrder.Post:
                now = command.Time;
                Post((SoundEntry)command.Target!, command.Emitter);
                break;
            case SoundOrder.End: Stop(new EntrySet(false, (SoundEntry[])command.Target!), 0.1f); break;
            case SoundOrder.SetParameter:
                parameters[command.Parameter] = command.Value;
                foreach (Voice voice in voices)
                    if (voice.Entry is not null && voice.Rules.Loop && (command.Emitter == 0 || command.Emitter == voice.Emitter)) voice.Follow(command.Parameter, command.Value);
                break;
            case SoundOrder.PlaySection: Music.Play((MusicSection)command.Target!); break;
            case SoundOrder.StopMusic: Music.Stop(); break;
            case SoundOrder.SetQuieter: quieter = command.Value; break;
            case SoundOrder.Suspend: isSuspended = true; break;
            case SoundOrder.WakeUp: isSuspended = false; break;
        }
    }

    private void Post(SoundEntry entry, int emitter)
    {
        if (entry.Rules is not { } rules) return;
        if (!rules.Stops.IsEmpty) Stop(rules.Stops, rules.Fade);
        if (!rules.Holds.IsEmpty || !rules.Frees.IsEmpty) Hold(rules.Holds, rules.Frees);
        foreach (int parameter in rules.Resets) parameters[parameter] = 0f;
        if (rules.Files.Length > 0) Start(entry, rules, emitter);
        foreach (SoundEntry other in rules.Also) Post(other, emitter);
    }

    private void Stop(in EntrySet entries, float fade)
    {
        foreach (Voice voice in voices)
        {
            if (voice.Entry is not { } entry || (entries.All ? !voice.Rules.Loop : !entries.Contains(entry))) continue;
            if (isSuspended) voice.Free();
            else voice.End(fade);
        }
    }

    private void Hold(in EntrySet holds, in EntrySet frees)
    {
        foreach (Voice voice in voices)
        {
            if (voice.Entry is not { } entry) continue;
            if (holds.Contains(entry)) voice.Held |= holds.All ? Voice.Hold.All : Voice.Hold.Named;
            if (frees.Contains(entry)) voice.Held &= frees.All ? ~Voice.Hold.All : ~Voice.Hold.Named;
        }
    }

    private void Start(SoundEntry entry, SoundRules rules, int emitter)
    {
        if (now - entry.LastStart < rules.Gap - 1e-6)
        {
            Journal?.Invoke($"{entry.Name}: left out, too soon");
            return;
        }
        if (!MakeRoom(entry, rules, emitter)) return;
        int variant = Pick(entry, rules);
        float gain = rules.Gain;
        foreach (ParameterCurve curve in rules.Changes)
            if (!rules.Loop && !curve.IsPitch && curve.At(parameters[curve.Parameter]) + gain < Silence) return;

        Voice voice = FindFree();
        voice.Start(entry, rules, rules.Files[variant], random.Range(-rules.Pitch, rules.Pitch), gain, emitter, now);
        voice.Follow(parameters);
        entry.LastStart = now;
        entry.LastVariant = variant;
        Journal?.Invoke($"{entry.Name}: {rules.Files[variant].Name}");
    }

    /// <summary>The oldest gives way; a loop that sounds already goes on, and now belongs to whoever asked for it last.</summary>
    private bool MakeRoom(SoundEntry entry, SoundRules rules, int emitter)
    {
        int count = 0;
        Voice? oldest = null;
        foreach (Voice voice in voices)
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

    /// <summary>The file that a parameter asks for, or any but the last one.</summary>
    private int Pick(SoundEntry entry, SoundRules rules)
    {
        int count = rules.Files.Length;
        if (rules.Picker < 0)
        {
            if (count == 1) return 0;
            int any = random.Range(0, entry.LastVariant < 0 ? count : count - 1);
            return entry.LastVariant >= 0 && any >= entry.LastVariant ? any + 1 : any;
        }
        int picked = 0;
        while (picked + 1 < count && rules.PickFrom[picked + 1] <= parameters[rules.Picker]) picked++;
        return picked;
    }

    /// <summary>An unused voice, or the one that has sounded longest.</summary>
    private Voice FindFree()
    {
        Voice found = voices[0];
        foreach (Voice voice in voices)
        {
            if (voice.Entry is null) return voice;
            if (voice.StartTime < found.StartTime && !voice.Rules.Loop) found = voice;
        }
        return found;
    }

    private static float Approach(float seconds) => 1f - MathF.Exp(-ChunkFrames / (seconds * Samples.Rate));
}
