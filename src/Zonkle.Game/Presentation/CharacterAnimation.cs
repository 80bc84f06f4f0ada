using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Presentation;

/// <summary>Plays the moods of a Master, each by the clip that the character's template names for it.</summary>
public sealed class CharacterAnimation : Component
{
    public enum State
    {
        Unknown = 0,
        ShooterIdle = 1,
        ShooterIdleVariation = 2,
        ShooterActivePower = 3,
        ShooterNervous = 4,
        ShooterExcited = 5,
        ShooterDisappointed = 6,
        FeverIdle = 7,
        FeverExcited = 8,
        FeverDisappointed = 9,
        FeverNervous = 10,
    }

    public string shooterIdleClip = "";
    public List<string> shooterIdleVariationClips = [];
    public string shooterActivePowerClip = "";
    public string shooterNervousClip = "";

    /// <summary>Without this clip, or the next, that of the finale stands in.</summary>
    public string? shooterExcitedClip;
    public string? shooterDisappointedClip;
    public string feverIdleClip = "";
    public string feverExcitedClip = "";
    public List<string> feverDisappointedClips = [];
    public string feverNervousClip = "";

    /// <summary>How a rival shows that the player leads a duel.</summary>
    public string bossAngryClip = "";
    public string bossAngryLastShotClip = "";

    /// <summary>Set for the rival at the cannon of a duel, whose mood follows the scores. In speeches it doesn't.</summary>
    public bool isBossCharacter;

    /// <summary>How the character comes into a dialog; one without a clip is simply there.</summary>
    public string? entranceClip;

    /// <summary>What shines behind the character in a dialog.</summary>
    public Color lightColor = Color.White;

    /// <summary>How far the borders of a dialog that shows the character are filled, from 0 to 1.</summary>
    public float _leftBorder = 1f;
    public float _rightBorder = 1f;

    /// <summary>In a dialog the character stands in front of this widget and behind those of greater depth.</summary>
    public SpriteWidget? ground;

    private AnimationPlayer _animation = null!;
    private State _state;
    private Material[]? _materials;
    private int _renderQueue = -1;

    /// <summary>True while the character is mirrored by its parent.</summary>
    public bool _isFlipped => Node.Parent is { LocalScale.X: < 0f };

    public override void OnCreate() => _animation = Node.Require<AnimationPlayer>();

    public override void OnStart() => SetRenderQueue(_renderQueue);

    /// <summary>The queue numbers of a dialog change whenever another one opens or closes.</summary>
    public override void OnBeforeDraw()
    {
        if (ground is not null && _renderQueue != ground.Queue) SetRenderQueue(ground.Queue);
    }

    /// <summary>Plays the clip of a mood and tells how many seconds it takes once.</summary>
    public float Play(State state)
    {
        float seconds = Play(isBossCharacter ? GetBossAnimationName(state) : GetAnimationName(state), state);
        _state = state;
        return seconds;
    }

    /// <summary>Plays the way in and tells how many seconds it takes.</summary>
    public float PlayEntrance() => entranceClip is null ? 0f : Play(entranceClip, "the entrance");

    /// <summary>A boss is calm, or angry while the player leads.</summary>
    public string GetBossAnimationName(State state)
    {
        if (state == State.ShooterActivePower) return shooterActivePowerClip;
        if (Managers.bossBattleManager.IsPlayersScoreHigher())
        {
            if (Managers.bossBattleManager.aiTurnsRemaining < 2) return bossAngryLastShotClip;
            if (Managers.bossBattleManager.aiTurnsTaken > 0) return bossAngryClip;
        }
        return state == State.ShooterIdleVariation ? Any(shooterIdleVariationClips) : shooterIdleClip;
    }

    /// <summary>The mood played last.</summary>
    public State GetState() => _state;

    /// <summary>The fill of the left and the right border, as they are seen.</summary>
    public (float Left, float Right) GetBordersValue() => _isFlipped ? (_rightBorder, _leftBorder) : (_leftBorder, _rightBorder);

    /// <summary>Draws the character in another queue; -1 takes that of its renderer.</summary>
    public void SetRenderQueue(int targetRenderQueue)
    {
        _materials ??= Get<BoneAnimation>()?.mMaterialSource;
        if (_materials is null) return;
        _renderQueue = targetRenderQueue;
        foreach (Material material in _materials) material.Queue = targetRenderQueue;
    }

    public int GetRenderQueue() => _renderQueue;

    private float Play(string clip, object purpose)
    {
        if (!_animation.Play(clip, StopMode.All))
            throw new InvalidOperationException($"'{Node.Path}' has no clip '{clip}' for {purpose}: name one in its template.");
        ClipState playing = _animation.GetState(clip)!;
        return playing.Length / playing.Speed;
    }

    private string GetAnimationName(State state)
    {
        switch (state)
        {
            case State.ShooterIdle: return shooterIdleClip;
            case State.ShooterIdleVariation: return Any(shooterIdleVariationClips);
            case State.ShooterActivePower: return shooterActivePowerClip;
            case State.ShooterNervous: return shooterNervousClip;
            case State.ShooterExcited: return shooterExcitedClip ?? feverExcitedClip;
            case State.ShooterDisappointed: return shooterDisappointedClip ?? Any(feverDisappointedClips);
            case State.FeverIdle: return feverIdleClip;
            case State.FeverExcited: return feverExcitedClip;
            case State.FeverDisappointed: return Any(feverDisappointedClips);
            case State.FeverNervous: return feverNervousClip;
            default:
                ZDebug.LogWarning("Trying to play Unknown animation state", this);
                return shooterIdleClip;
        }
    }

    private string Any(List<string> clips) => clips[DecorRandom.Range(0, clips.Count)];
}
