using Zonkle.Engine.Logging;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>Sets a switch of the sound engine when its object appears.</summary>
public sealed class Audio_SetSwitch : Component
{
    public string switchGroup = "";
    public string switchValue = "";

    public override void OnStart()
    {
        Host.Sound.SetSwitch(switchGroup, switchValue, Node);
        Log.Plain($"Set Switch Started: {switchGroup}: {switchValue}");
    }
}
