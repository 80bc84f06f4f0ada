namespace Zonkle.Game.Presentation.Audio;

/// <summary>
/// Leads the music through the game: a level's shots walk through twelve chords, and what is special (the last peg, the
/// last ball, the last offer, the finale) has music of its own. Series of levels have a walk of their own.
/// </summary>
public sealed partial class MusicManager : Component
{
    /// <summary>The names are the sections of the music; 20 is not used.</summary>
    public enum MusicStates
    {
        Chord_1 = 0,
        Chord_2 = 1,
        Chord_3 = 2,
        Chord_4 = 3,
        Chord_5 = 4,
        Chord_6 = 5,
        Chord_7 = 6,
        Chord_8 = 7,
        Chord_9 = 8,
        Chord_10 = 9,
        Chord_11 = 10,
        Chord_12 = 11,
        LastPeg = 12,
        LastBall = 13,
        PointOfLoss = 14,
        Fever = 15,
        Lose = 16,
        MetaMap = 17,
        LoadingLevel = 18,
        Boss_Loading_Level = 19,
        Boss_Chord_1 = 21,
        Boss_Chord_2 = 22,
        Boss_Chord_3 = 23,
        Boss_Chord_4 = 24,
        Boss_Chord_5 = 25,
        Boss_Chord_6 = 26,
        Boss_Chord_7 = 27,
        Boss_Chord_8 = 28,
        Boss_Chord_9 = 29,
        Boss_Chord_10 = 30,
        Boss_Chord_11 = 31,
        Boss_Evil_Ode = 32,
        Boss_Fever = 33,
        Boss_Win = 34,
        Boss_Lose = 35,
    }

    private const string SwitchGroup = "Global_Music_State";
    private const int ChordCount = 12;

    // Settings

    /// <summary>Logs every state and cue of the music.</summary>
    public bool DebugText;

    /// <summary>Seconds that a shot must last to change the chord.</summary>
    [Within(0, 60)]
    public float MinimumShotDuration = 1f;

    // State

    private int _shotCounter = -1;

    /// <summary>When the running shot began; null between shots.</summary>
    private double? _shotStart;

    /// <summary>Seconds that the last shot took.</summary>
    private double _shotDuration;

    public MusicStates CurrentMusicState { get; private set; } = MusicStates.Chord_1;

    /// <summary>The one that leads the music; null in a scene without sound.</summary>
    public static MusicManager? instance => EngineHost.Current.Scenes.FindByTag(MixManager.StaticInstanceTag)?.Get<MusicManager>();

    // Life cycle

    public override void OnStart()
    {
        ReadScales();
        PostMusicEvent("Play_Music");
        LevelReset();
    }

    public override void OnSceneLoaded(string sceneName) => LevelReset();

    public override void OnDestroy() => Host.Sound.Post("Stop_Music", Node);

    // Reports

    /// <summary>Takes a new state of the game. What the music does then depends on the section that it plays.</summary>
    public void UpdateMusicState(SoundManager.AudioStates currentState)
    {
        if (SharedManagers.levelManager.isLevelInSeries())
        {
            BossBattleMusicState(currentState);
            return;
        }
        if (CurrentMusicState == MusicStates.Fever && currentState is not (SoundManager.AudioStates.Lose or SoundManager.AudioStates.LoadingLevel or SoundManager.AudioStates.MetaMap)) return;
        switch (currentState)
        {
            case SoundManager.AudioStates.ReadyToShoot: OnReadyToShoot(); break;
            // A ball that a side cannon caught and fires again is still the same shot.
            case SoundManager.AudioStates.ShotInProgress: _shotStart ??= Clock.Time; break;
            case SoundManager.AudioStates.ShotComplete: OnShotComplete(); break;
            case SoundManager.AudioStates.AboutToLose when !IsLastSomething:
                _shotCounter--;
                SelectNextChord();
                break;
            case SoundManager.AudioStates.LastPeg: Change(MusicStates.LastPeg); break;
            case SoundManager.AudioStates.FeverMode: Set(MusicStates.Fever); break;
            case SoundManager.AudioStates.PointOfLoss: Change(MusicStates.PointOfLoss); break;
            case SoundManager.AudioStates.Lose: Change(MusicStates.Lose); break;
            case SoundManager.AudioStates.LoadingLevel when CurrentMusicState != MusicStates.Boss_Loading_Level: Change(MusicStates.LoadingLevel); break;
            case SoundManager.AudioStates.MetaMap: Change(MusicStates.MetaMap); break;
        }
    }

    /// <summary>The walk of the levels in a series, duels among them. There every shot counts, however short.</summary>
    public void BossBattleMusicState(SoundManager.AudioStates currentState)
    {
        switch (currentState)
        {
            case SoundManager.AudioStates.ReadyToShoot:
                // After a rescue the walk begins anew.
                if (CurrentMusicState == MusicStates.PointOfLoss) _shotCounter = 1;
                if (_shotCounter == 1) Set(IsBossShooting ? MusicStates.Boss_Chord_1 : MusicStates.Boss_Chord_2);
                break;
            case SoundManager.AudioStates.ShotComplete:
                EndShot();
                if (BallsLeft == 0 || CurrentMusicState is MusicStates.LastPeg or MusicStates.PointOfLoss or MusicStates.Boss_Evil_Ode or MusicStates.Boss_Fever) break;
                if (!IsLastSomething) _shotCounter++;
                Set(CurrentMusicState == MusicStates.Boss_Chord_11 ? MusicStates.Boss_Chord_2 : CurrentMusicState + 1);
                break;
            case SoundManager.AudioStates.InstructionsDialog or SoundManager.AudioStates.ReadyToShootFromSecondaryCannon or SoundManager.AudioStates.AboutToLose:
                Send();
                break;
            case SoundManager.AudioStates.FeverMode when CurrentMusicState is not (MusicStates.Boss_Evil_Ode or MusicStates.Boss_Fever):
                Set(IsBossShooting ? MusicStates.Boss_Evil_Ode : MusicStates.Boss_Fever);
                break;
            case SoundManager.AudioStates.LastPeg: Change(MusicStates.LastPeg); break;
            case SoundManager.AudioStates.PointOfLoss: Change(MusicStates.PointOfLoss); break;
            case SoundManager.AudioStates.Lose: Change(MusicStates.Lose); break;
            case SoundManager.AudioStates.LoadingLevel or SoundManager.AudioStates.Boss_Loading_Level: Change(MusicStates.Boss_Loading_Level); break;
            case SoundManager.AudioStates.MetaMap: Change(MusicStates.MetaMap); break;
            case SoundManager.AudioStates.Boss_Win: Change(MusicStates.Boss_Win); break;
            case SoundManager.AudioStates.Boss_Lose: Change(MusicStates.Boss_Lose); break;
        }
    }

    private bool IsLastSomething => CurrentMusicState is MusicStates.LastPeg or MusicStates.LastBall;

    private static int BallsLeft => Managers.InstanceInitialized() ? Managers.boardManager.ballCount : 0;

    private static bool IsBossShooting => Managers.InstanceInitialized() && Managers.bossBattleManager.Alive()?.isBossControllingShooter == true;

    private void OnReadyToShoot()
    {
        if (IsLastSomething) return;
        if (CurrentMusicState == MusicStates.PointOfLoss)
        {
            SelectNextChord();
            Send();
        }
        else if (_shotCounter == 1)
        {
            Set(MusicStates.Chord_1);
        }
    }

    private void OnShotComplete()
    {
        // On boards where pegs grow back, the end of a shot is reported twice.
        if (_shotStart is { } start) _shotDuration = Clock.Time - start;
        EndShot();
        if (CurrentMusicState == MusicStates.LastPeg) return;
        if (CurrentMusicState != MusicStates.LastBall) _shotCounter++;
        if (CurrentMusicState is MusicStates.PointOfLoss or MusicStates.Lose) return;
        if (BallsLeft <= 1)
        {
            Change(MusicStates.LastBall);
        }
        else if (_shotDuration < MinimumShotDuration)
        {
            if (DebugText) ZDebug.LogError("AUDIO: Shot too short, not changing chord");
            _shotCounter--;
        }
        else
        {
            SelectNextChord();
            Send();
        }
    }

    private void EndShot()
    {
        _shotStart = null;
        _pegNote = -1;
    }

    private void LevelReset()
    {
        EndShot();
        _shotCounter = 1;
    }

    private void SelectNextChord()
    {
        int chord = (_shotCounter - 1) % ChordCount;
        if (chord >= 0) CurrentMusicState = MusicStates.Chord_1 + chord;
    }

    private void Change(MusicStates state)
    {
        if (CurrentMusicState != state) Set(state);
    }

    private void Set(MusicStates state)
    {
        CurrentMusicState = state;
        Send();
    }

    private void Send()
    {
        if (DebugText) ZDebug.LogError($"AUDIO: Current Music State == {CurrentMusicState}");
        Host.Sound.SetSwitch(SwitchGroup, CurrentMusicState.ToString(), Node);
    }
}
