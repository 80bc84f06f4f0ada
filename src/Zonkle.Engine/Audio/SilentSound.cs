using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Audio;

/// <summary>Plays nothing and tells what it was asked for.</summary>
public sealed class SilentSound : ISoundEngine
{
    /// <summary>Raised with the name of every posted event.</summary>
    public event Action<string>? Posted;

    public void Post(string eventName, Node? emitter = null) => Posted?.Invoke(eventName);

    public void SetState(string group, string state) { }

    public void SetSwitch(string group, string value, Node emitter) { }

    public void SetParameter(string name, float value, Node? emitter = null) { }

    public void Suspend() { }

    public void WakeUp() { }
}
