using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Audio;

/// <summary>
/// Sounds by event name: code says what happened, the tables in content/sound say what that sounds like. Parameters,
/// states and switches shape it. Everything is called on the main thread, costs next to nothing and never fails.
/// </summary>
public interface ISoundEngine
{
    /// <summary>
    /// Posts an event: it starts sounds, ends loops wherever they were started, or does whatever else its entry says.
    /// </summary>
    /// <param name="emitter">Whose sound it is, so that a loop can follow the parameters of its own emitter.</param>
    void Post(string eventName, Node? emitter = null);

    /// <summary>Posts an event of the music and reports the cues that the music gives from then on, on the main thread.</summary>
    void PostMusic(string eventName, Node emitter, Action<string> onCue);

    /// <summary>Sets a state of the whole game, such as "CurrentAudioState" to "ShotInProgress".</summary>
    void SetState(string group, string state);

    /// <summary>Chooses among the sections of the music: it moves on at its next beat or bar.</summary>
    void SetSwitch(string group, string value, Node emitter);

    /// <summary>
    /// Sets a parameter for all sounds: loops follow it, others keep the value with which they started. With an
    /// emitter, only that emitter's loops follow.
    /// </summary>
    void SetParameter(string name, float value, Node? emitter = null);

    /// <summary>Loads the sounds of a table in the background and gives the handle to unload them by; 0 when there is no such table.</summary>
    uint LoadBank(string name);

    /// <summary>Forgets the sounds of a table and ends those that still play.</summary>
    void UnloadBank(uint bank);

    /// <summary>Everything stands still, and what would sound once is left out. All else that events do still counts.</summary>
    void Suspend();

    void WakeUp();

    /// <summary>Called by the host at the end of each frame of logic.</summary>
    void RunFrame(float realDelta);
}
