using System.Runtime.CompilerServices;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Plays what the tables in a folder say. The game's side only looks up names and sends orders; whoever has a sound
/// device, or a file to write to, asks for the sound with <see cref="Read"/>, on a thread of its own.
/// </summary>
public sealed class SoundEngine : ISoundEngine
{
    public const int Rate = Samples.Rate;

    private readonly SoundLibrary library;
    private readonly CommandQueue commands = new();
    private readonly Mixer mixer;
    private readonly MixFile mix;
    private readonly MusicFile music;
    private readonly Dictionary<string, MusicSection> sections = [];
    private readonly Dictionary<string, float> quieter = [];
    private readonly HashSet<string> unknown = [];
    private MusicSection? wanted, begun;
    private Action<string>? onCue;
    private bool isSuspended;
    private double now;

    public SoundEngine(string folder, int seed = 0)
    {
        library = new SoundLibrary(folder);
        mix = library.Read("mix", SoundJson.Default.MixFile);
        music = library.Read("music", SoundJson.Default.MusicFile);
        foreach ((string name, MusicRow row) in music.Sections)
        {
            int every = row.Enter switch { MusicEntrance.Bar => music.BeatFrames * music.BarBeats, MusicEntrance.Beat => music.BeatFrames, _ => 0 };
            sections[name] = new MusicSection(library.GetFile(Path.Combine("music", name + ".ogg")), row.Cue, (int)(row.Fade * Rate), every);
        }
        mixer = new Mixer(commands, mix, library.GetParameter(mix.EffectsVolume), library.GetParameter(mix.MusicVolume), seed);
        SetParameter(mix.EffectsVolume, 100f);
        SetParameter(mix.MusicVolume, 100f);
    }

    /// <summary>Told of every sound that starts or is left out, by the thread that reads.</summary>
    public Action<string>? Journal
    {
        set => mixer.Journal = value;
    }

    /// <summary>Fills a buffer with the next frames, left and right in turn.</summary>
    public void Read(Span<float> stereo) => mixer.Read(stereo);

    /// <summary>Waits for all sounds that are being decoded, so that a recording misses none.</summary>
    public void FinishLoading() => library.FinishLoading();

    public void Post(string eventName, Node? emitter = null)
    {
        if (eventName == music.Stop) commands.Add(new SoundCommand(SoundOrder.StopMusic));
        SoundEntry entry = library.GetEntry(eventName);
        if (entry.Rules is not { } rules)
        {
            if (eventName != music.Start && eventName != music.Stop && unknown.Add(eventName)) Log.Warning($"No loaded table of sounds knows '{eventName}'.");
            return;
        }
        // What would end while all stands still must not sound on afterwards.
        if (isSuspended && rules.Stops.IsEmpty) return;
        commands.Add(new SoundCommand(SoundOrder.Post, entry, Emitter: Number(emitter), Time: now));
    }

    public void PostMusic(string eventName, Node emitter, Action<string> onCue)
    {
        this.onCue = onCue;
        Post(eventName, emitter);
    }

    public void SetState(string group, string state)
    {
        quieter[group] = mix.Quieter.TryGetValue(group, out Dictionary<string, float>? steps) ? steps.GetValueOrDefault(state) : 0f;
        commands.Add(new SoundCommand(SoundOrder.SetQuieter, Value: quieter.Values.Max()));
    }

    public void SetSwitch(string group, string value, Node emitter)
    {
        if (group != music.Switch || !sections.TryGetValue(value, out MusicSection? section) || section == wanted) return;
        wanted = section;
        KeepMusic();
        commands.Add(new SoundCommand(SoundOrder.PlaySection, section));
    }

    public void SetParameter(string name, float value, Node? emitter = null) =>
        commands.Add(new SoundCommand(SoundOrder.SetParameter, Parameter: library.GetParameter(name), Value: value, Emitter: Number(emitter)));

    public uint LoadBank(string name) => library.LoadBank(name);

    public void UnloadBank(uint bank) => commands.Add(new SoundCommand(SoundOrder.End, library.UnloadBank(bank)));

    public void Suspend()
    {
        isSuspended = true;
        commands.Add(new SoundCommand(SoundOrder.Suspend));
    }

    public void WakeUp()
    {
        isSuspended = false;
        commands.Add(new SoundCommand(SoundOrder.WakeUp));
    }

    public void RunFrame(float realDelta)
    {
        now += realDelta;
        if (mixer.Music.Begun is not { } section || section == begun) return;
        begun = section;
        KeepMusic();
        onCue?.Invoke(section.Cue);
    }

    /// <summary>Of the music there are in memory what plays and what comes next. The mixer holds on to what still fades out.</summary>
    private void KeepMusic()
    {
        foreach (MusicSection section in sections.Values)
        {
            bool isNeeded = section == wanted || section == begun;
            if (isNeeded == section.IsKept) continue;
            section.IsKept = isNeeded;
            if (isNeeded) library.BeginLoading(section.File);
            else section.File.Release();
        }
    }

    private static int Number(Node? emitter) => emitter is null ? 0 : RuntimeHelpers.GetHashCode(emitter);
}
