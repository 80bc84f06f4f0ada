namespace Zonkle.Game.Presentation.Audio;

/// <summary>Sets a state of the sound engine when its object appears.</summary>
public sealed class Audio_SetState : Component
{
    public string stateGroup = "";
    public string stateValue = "";

    public override void OnStart() => Host.Sound.SetState(stateGroup, stateValue);
}
