namespace Zonkle.Game.Presentation.Audio;

/// <summary>Posts an event when its object appears on a board.</summary>
public sealed class Audio_SoundOnStart : Component
{
    public string SoundEventName = "";

    /// <summary>The sound comes from where the object is.</summary>
    public bool IsPositional;

    /// <summary>A loop moves with the object.</summary>
    public bool FollowPosition;

    public override void OnStart()
    {
        if (SoundEventName.Length > 0) Managers.soundManager.GenericSoundEvent(SoundEventName, IsPositional ? Node : null);
    }

    public override void OnUpdate()
    {
        if (FollowPosition && IsPositional) Managers.soundManager.UpdateObjectPositionRTPC(Node);
    }
}
