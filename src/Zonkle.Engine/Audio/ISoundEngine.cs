using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Audio;

/// <summary>Sounds by event name, on an emitter or on none; states, switches and parameters shape them.</summary>
public interface ISoundEngine
{
    void Post(string eventName, Node? emitter = null);

    void SetState(string group, string state);

    void SetSwitch(string group, string value, Node emitter);

    void SetParameter(string name, float value, Node? emitter = null);

    void Suspend();

    void WakeUp();
}
