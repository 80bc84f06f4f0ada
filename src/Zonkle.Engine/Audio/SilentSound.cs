using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Audio;

/// <summary>Plays nothing and tells what it was asked for.</summary>
public sealed class SilentSound : ISoundEngine
{
    private readonly Dictionary<string, float> _parameters = [];
    private Action<string>? _onCue;

    /// <summary>Raised with the name of every posted event.</summary>
    public event Action<string>? Posted;

    /// <summary>Raised with the group and the value of every state and switch.</summary>
    public event Action<string, string>? Chosen;

    /// <summary>The value last set; 0 before that.</summary>
    public float GetParameter(string name) => _parameters.GetValueOrDefault(name);

    /// <summary>Gives a cue as the music would.</summary>
    public void Cue(string cue) => _onCue?.Invoke(cue);

    public void Post(string eventName, Node? emitter = null) => Posted.Raise(eventName);

    public void PostMusic(string eventName, Node emitter, Action<string> onCue)
    {
        _onCue = onCue;
        Post(eventName, emitter);
    }

    public void SetState(string group, string state) => Chosen.Raise(group, state);

    public void SetSwitch(string group, string value, Node emitter) => Chosen.Raise(group, value);

    public void SetParameter(string name, float value, Node? emitter = null) => _parameters[name] = value;

    public uint LoadBank(string name) => 1;

    public void UnloadBank(uint bank) { }

    public void Suspend() { }

    public void WakeUp() { }

    public void RunFrame(float realDelta) { }
}
