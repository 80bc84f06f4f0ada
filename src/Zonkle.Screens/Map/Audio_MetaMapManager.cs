using Zonkle.Game.Presentation.Audio;

namespace Zonkle.Screens.Map;

/// <summary>The map's water and wind, which rush by as it is scrolled.</summary>
public sealed class Audio_MetaMapManager : Component
{
    /// <summary>What moves when the map is scrolled.</summary>
    public Node? mapRoot;

    /// <summary>The most by which the speed that is heard changes in a frame.</summary>
    [Within(0, 1000)]
    public float maxAcceleration = 5f;

    private Vector3 _lastMapPosition;
    private float _lastMapVelocity;

    public override void OnStart()
    {
        MusicManager.instance?.UpdateMusicState(SoundManager.AudioStates.MetaMap);
        if (mapRoot is not null) _lastMapPosition = mapRoot.Position;
        Host.Sound.Post("Play_Map_Ambi", Node);
    }

    public override void OnUpdate()
    {
        if (mapRoot.Alive() is not { } map || Clock.Delta <= 0f) return;
        Vector3 position = map.Position;
        float speed = Vector3.Distance(position, _lastMapPosition) / Clock.Delta;
        _lastMapPosition = position;
        if (MathF.Abs(speed - _lastMapVelocity) / Clock.Delta > maxAcceleration)
            speed = speed > _lastMapVelocity ? MathF.Min(speed, _lastMapVelocity + maxAcceleration) : MathF.Max(speed, _lastMapVelocity - maxAcceleration);
        _lastMapVelocity = speed;
        Host.Sound.SetParameter("Velocity", speed);
    }

    public override void OnDestroy() => Host.Sound.Post("Stop_Map_Ambi", Node);

    /// <summary>A level opens on the map.</summary>
    public void UnlockMetaMapNode(Node node)
    {
        Host.Sound.SetParameter(SoundManager.PanParameter, node.Position.X, node);
        Host.Sound.Post("Play_Map_Level_Unlock", node);
        Host.Sound.Post("Play_Map_Level_Unlock_Poof", node);
    }
}
