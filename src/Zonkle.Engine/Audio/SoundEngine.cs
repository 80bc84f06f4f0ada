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

    private readonly SoundLibrary _library;
    private readonly CommandQueue _commands = new();
    private readonly Mixer _mixer;
    private readonly MixFile _mix;
    private readonly MusicFile _music;
    private readonly Dictionary<string, MusicSection> _sections = [];
    private readonly Dictionary<string, float> _quieter = [];
    private readonly HashSet<string> _unknown = [];
    private MusicSection? _wanted, _begun;
    private Action<string>? _onCue;
    private double _now;

    public SoundEngine(string folder, int seed = 0)
    {
        _library = new SoundLibrary(folder);
        _mix = _library.Read("mix", SoundJson.Default.MixFile);
        _music = _library.Read("music", SoundJson.Default.MusicFile);
        foreach ((string name, MusicRow row) in _music.Sections)
        {
            int every = row.Enter switch { MusicEntrance.Bar => _music.BeatFrames * _music.BarBeats, MusicEntrance.Beat => _music.BeatFrames, _ => 0 };
            _sections[name] = new MusicSection(_library.GetFile(Path.Combine("music", name + ".ogg")), row.Cue, (int)(row.Fade * Rate), every);
        }
        _mixer = new Mixer(_commands, _mix, _library.GetParameter(_mix.EffectsVolume), _library.GetParameter(_mix.MusicVolume), seed);
        SetParameter(_mix.EffectsVolume, 100f);
        SetParameter(_mix.MusicVolume, 100f);
    }

    /// <summary>Told of every sound that starts or is left out, by the thread that reads.</summary>
    public Action<string>? Journal
    {
        set => _mixer.Journal = value;
    }

    /// <summary>Fills a buffer with the next frames, left and right in turn.</summary>
    public void Read(Span<float> stereo) => _mixer.Read(stereo);

    /// <summary>Waits for all sounds that are being decoded, so that a recording misses none.</summary>
    public void FinishLoading() => _library.FinishLoading();

    public void Post(string eventName, Node? emitter = null)
    {
        if (eventName == _music.Stop) _commands.Add(new SoundCommand(SoundOrder.StopMusic));
        SoundEntry entry = _library.GetEntry(eventName);
        if (entry.Rules is null)
        {
            if (eventName != _music.Start && eventName != _music.Stop && _unknown.Add(eventName)) Log.Warning($"No loaded table of sounds knows '{eventName}'.");
            return;
        }
        _commands.Add(new SoundCommand(SoundOrder.Post, entry, Emitter: Number(emitter), Time: _now));
    }

    public void PostMusic(string eventName, Node emitter, Action<string> onCue)
    {
        _onCue = onCue;
        Post(eventName, emitter);
    }

    public void SetState(string group, string state)
    {
        _quieter[group] = _mix.Quieter.TryGetValue(group, out Dictionary<string, float>? steps) ? steps.GetValueOrDefault(state) : 0f;
        _commands.Add(new SoundCommand(SoundOrder.SetQuieter, Value: _quieter.Values.Max()));
    }

    public void SetSwitch(string group, string value, Node emitter)
    {
        if (group != _music.Switch || !_sections.TryGetValue(value, out MusicSection? section) || section == _wanted) return;
        _wanted = section;
        KeepMusic();
        _commands.Add(new SoundCommand(SoundOrder.PlaySection, section));
    }

    public void SetParameter(string name, float value, Node? emitter = null) =>
        _commands.Add(new SoundCommand(SoundOrder.SetParameter, Parameter: _library.GetParameter(name), Value: value, Emitter: Number(emitter)));

    public uint LoadBank(string name) => _library.LoadBank(name);

    public void UnloadBank(uint bank) => _commands.Add(new SoundCommand(SoundOrder.End, _library.UnloadBank(bank)));

    public void Suspend() => _commands.Add(new SoundCommand(SoundOrder.Suspend));

    public void WakeUp() => _commands.Add(new SoundCommand(SoundOrder.WakeUp));

    public void RunFrame(float realDelta)
    {
        _now += realDelta;
        if (_mixer.Music.Begun is not { } section || section == _begun) return;
        _begun = section;
        KeepMusic();
        _onCue?.Invoke(section.Cue);
    }

    /// <summary>
    /// Keeps only the section that plays and the one that comes next in memory. The mixer holds on to one that still
    /// fades out.
    /// </summary>
    private void KeepMusic()
    {
        foreach (MusicSection section in _sections.Values)
        {
            bool isNeeded = section == _wanted || section == _begun;
            if (isNeeded == section.IsKept) continue;
            section.IsKept = isNeeded;
            if (isNeeded) _library.BeginLoading(section.File);
            else section.File.Release();
        }
    }

    private static int Number(Node? emitter) => emitter is null ? 0 : RuntimeHelpers.GetHashCode(emitter);
}
