using Zonkle.Engine.Animation;

namespace Zonkle.Game.Presentation;

/// <summary>Turns a Master's moods into clips, and lets dialogs draw the character between their widgets.</summary>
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

    private AnimationPlayer _animation = null!;

    // Settings: the names of clips

    public string shooterIdleClip = "";
    public string[] shooterIdleVariationClips = [];
    public string shooterActivePowerClip = "";
    public string shooterNervousClip = "";
    public string shooterExcitedClip = "";
    public string shooterDisappointedClip = "";
    public string feverIdleClip = "";
    public string feverExcitedClip = "";
    public string[] feverDisappointedClips = [];
    public string feverNervousClip = "";
    public string bossAngryClip = "";
    public string bossAngryLastShotClip = "";
    public bool isBossCharacter;

    /// <summary>How full the borders of a dialog are drawn beside the character.</summary>
    public float leftBorder = 1f;
    public float rightBorder = 1f;

    // State

    /// <summary>The last one played.</summary>
    public State state { get; private set; }

    private bool _isFlipped => Node.Parent is { LocalScale.X: < 0f };

    public override void OnCreate() => _animation = Node.Require<AnimationPlayer>();

    /// <summary>Plays a mood and gives the seconds that it takes.</summary>
    public float Play(State newState)
    {
        string clip = isBossCharacter ? GetBossAnimationName(newState) : ClipFor(newState);
        _animation.Play(clip, StopMode.All);
        state = newState;
        return _animation.GetState(clip) is { } playing ? playing.Length / playing.Speed : 0f;
    }

    /// <summary>A boss minds only his power and whether he is losing.</summary>
    public string GetBossAnimationName(State newState)
    {
        if (newState == State.ShooterActivePower) return shooterActivePowerClip;
        BossBattleManager battle = Managers.bossBattleManager;
        if (Managers.playerScoreManager.runningTotalScore > (Managers.bossScoreManager?.runningTotalScore ?? 0))
        {
            if (battle.aiTurnsRemaining < 2) return bossAngryLastShotClip;
            if (battle.aiTurnsTaken > 0) return bossAngryClip;
        }
        return newState == State.ShooterIdleVariation ? AnyOf(shooterIdleVariationClips) : shooterIdleClip;
    }

    public Vector2 GetBordersValue() => _isFlipped ? new Vector2(rightBorder, leftBorder) : new Vector2(leftBorder, rightBorder);

    public void SetRenderQueue(int targetRenderQueue)
    {
        if (Get<SkinnedMeshRenderer>() is { } skin) skin.Queue = targetRenderQueue;
    }

    public int GetRenderQueue() => Get<SkinnedMeshRenderer>()?.Queue ?? -1;

    private string ClipFor(State newState)
    {
        switch (newState)
        {
            case State.ShooterIdleVariation: return AnyOf(shooterIdleVariationClips);
            case State.ShooterActivePower: return shooterActivePowerClip;
            case State.ShooterNervous: return shooterNervousClip;
            case State.ShooterExcited: return shooterExcitedClip.Length > 0 ? shooterExcitedClip : feverExcitedClip;
            case State.ShooterDisappointed: return shooterDisappointedClip.Length > 0 ? shooterDisappointedClip : AnyOf(feverDisappointedClips);
            case State.FeverIdle: return feverIdleClip;
            case State.FeverExcited: return feverExcitedClip;
            case State.FeverDisappointed: return AnyOf(feverDisappointedClips);
            case State.FeverNervous: return feverNervousClip;
            case State.Unknown:
                ZDebug.LogWarning("Trying to play Unknown animation state");
                break;
        }
        return shooterIdleClip;
    }

    private string AnyOf(string[] clips) => clips.Length == 0 ? shooterIdleClip : clips[DecorRandom.Range(0, clips.Length)];
}
