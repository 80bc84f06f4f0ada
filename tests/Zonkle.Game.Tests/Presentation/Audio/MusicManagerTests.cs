/*
 * Drives the music manager through sequences of audio states and checks which music, peg notes and
 * volumes come out. The constructor loads a level and records each value chosen for the group
 * "Global_Music_State" in `_music`. Most tests clear that list, report states through `Report`,
 * `Shoot` or `BossBattleMusicState`, and compare the order of the values. The ball count is set
 * before the reports, because the choice of music depends on it.
 */
using Zonkle.Engine.Audio;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Progress.Save;
using static Zonkle.Game.Presentation.Audio.SoundManager.AudioStates;

namespace Zonkle.Game.Tests.Presentation.Audio;

public sealed class MusicManagerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _music = [];
    private readonly SilentSound _sound;

    public MusicManagerTests()
    {
        _sound = (SilentSound)_game.Host.Sound;
        // Subscribed before the level loads, so that the first test can see "LoadingLevel" and
        // "Chord_1".
        _sound.Chosen += (group, value) =>
        {
            if (group == "Global_Music_State") _music.Add(value);
        };
        _game.Load("level001");
        _game.RunUntilReady();
    }

    private static MusicManager Music => MusicManager.instance!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_shot_that_lasts_moves_the_music_one_chord_on_and_the_last_ball_holds_its_breath()
    {
        Assert.Equal(["LoadingLevel", "Chord_1"], _music);
        _music.Clear();
        Managers.boardManager.ballCount = 20;
        // Half a second is too short to count: the music stays at Chord_1, and the second
        // ShotComplete does not move it either.
        Shoot(0.5f);
        // A board that refills tells the end of a shot twice.
        Report(ShotComplete);
        Assert.Equal(["Chord_1"], _music);
        _music.Clear();
        // Twelve shots that last walk from Chord_2 up to Chord_12 and wrap round to Chord_1.
        for (int i = 0; i < 12; i++) Shoot(1.1f);
        Assert.Equal(["Chord_2", "Chord_3", "Chord_4", "Chord_5", "Chord_6", "Chord_7", "Chord_8", "Chord_9", "Chord_10", "Chord_11", "Chord_12", "Chord_1"], _music);

        _music.Clear();
        Managers.boardManager.ballCount = 1;
        Shoot(1.1f);
        Shoot(1.1f);
        // After PointOfLoss the next ReadyToShoot brings back a chord, Chord_2. Once Fever has
        // begun, ReadyToShoot, ShotComplete and LastPeg change nothing; only Lose and MetaMap do.
        Report(PointOfLoss, ReadyToShoot, FeverMode, ReadyToShoot, ShotComplete, LastPeg, Lose, MetaMap);
        Assert.Equal(["LastBall", "PointOfLoss", "Chord_2", "Fever", "Lose", "MetaMap"], _music);
    }

    [Fact]
    public void A_ball_that_a_side_cannon_caught_and_fires_again_is_the_same_shot()
    {
        Managers.boardManager.ballCount = 20;
        _music.Clear();
        // The two flights make 1.2 seconds together. Although ShotInProgress is reported twice,
        // the music takes a single step.
        Report(ShotInProgress);
        _game.Run(0.6f);
        Report(ReadyToShootFromSecondaryCannon, ShotInProgress);
        _game.Run(0.6f);
        Report(ShotComplete);
        Assert.Equal(["Chord_2"], _music);
    }

    [Fact]
    public void A_series_walks_its_own_chords_and_goes_back_to_them_after_a_rescue()
    {
        _music.Clear();
        Managers.boardManager.ballCount = 3;
        // Eleven reports give seven changes. The repeated FeverMode adds nothing, and after
        // PointOfLoss the music returns to Boss_Chord_2 instead of going on to a fourth chord.
        foreach (SoundManager.AudioStates state in (SoundManager.AudioStates[])[Boss_Loading_Level, LoadingLevel, ReadyToShoot, ShotInProgress, ShotComplete, PointOfLoss, ShotComplete, ReadyToShoot, FeverMode, FeverMode, Boss_Win])
            Music.BossBattleMusicState(state);
        Assert.Equal(["Boss_Loading_Level", "Boss_Chord_2", "Boss_Chord_3", "PointOfLoss", "Boss_Chord_2", "Boss_Fever", "Boss_Win"], _music);
    }

    /// <summary>
    /// A cue holds key, scale, lowest and highest note, joined by hyphens. Bb-Major-58-62 gives 58,
    /// 60, 62 and then stays at 62. An unknown key or scale gives 50 each time, and a cue without
    /// its last part climbs 50, 52, 54 just as with no cue at all.
    /// </summary>
    [Theory]
    [InlineData(null, "50 52 54 55 57 59 61 62 64 66")]
    [InlineData("D-Bright-62-93", "62 64 66 69 71 73 74 76 78 81 83 85 86 88 90 93 93 93")]
    [InlineData("Bb-Major-58-62", "58 60 62 62")]
    [InlineData("H-Major-50-93", "50 50 50", "AUDIO: Key Not Found: H")]
    [InlineData("D-Nothing-50-93", "50 50 50", "AUDIO: Scale Not Found: Nothing")]
    [InlineData("D-Major-50", "50 52 54", "AUDIO: Incorrect Marker Message Formatting: D-Major-50")]
    public void The_pegs_of_a_shot_climb_the_key_that_the_music_announces(string? cue, string notes, string? problem = null)
    {
        if (cue is not null) _sound.Cue(cue);
        string[] expected = notes.Split(' ');
        // Each call moves one note up, so the expected list also sets how often the method is
        // called.
        Assert.Equal(expected, expected.Select(static _ => Music.GetPegHitMidiNote().ToString()));
        // The end of a shot takes the climb back to its first note. The call after it climbs
        // again, so the boss states have something to reset.
        Report(ShotComplete);
        Assert.Equal(expected[0], Music.GetPegHitMidiNote().ToString());
        foreach (SoundManager.AudioStates state in (SoundManager.AudioStates[])[LastPeg, ShotComplete]) Music.BossBattleMusicState(state);
        Assert.Equal(expected[0], Music.GetPegHitMidiNote().ToString());
        // However many notes were asked for, a bad cue is reported just once.
        Assert.Equal(problem is null ? [] : [problem], _game.Problems.Select(static entry => entry.Text));
    }

    [Fact]
    public void Music_that_was_switched_off_stays_off_in_the_next_run()
    {
        MixManager.GetInstance().ToggleMusicMute();
        Assert.Equal((0f, 100f), Volumes(_sound));
        _game.Run(1.1f);
        _game.Start();
        _game.Load("level001");
        _game.Run(0.1f);
        // The device is fetched from the host again, since `_sound` was taken before the restart.
        Assert.Equal((0f, 100f), Volumes((SilentSound)_game.Host.Sound));
        // When an account is deleted here, the game ends, and does so in silence.
        ZonkleUtil.Instance.ignoreAllEvents = true;
        PersistedDataManager.instance.DeleteData(false);
        Assert.Equal((0f, 100f), Volumes((SilentSound)_game.Host.Sound));
        // The flag must be cleared before the second deletion, the one that is expected to bring
        // the volume back to 100.
        ZonkleUtil.Instance.ignoreAllEvents = false;
        // Whoever begins anew has music again.
        PersistedDataManager.instance.DeleteData(false);
        Assert.Equal((100f, 100f), Volumes((SilentSound)_game.Host.Sound));

        static (float Music, float Effects) Volumes(SilentSound sound) => (sound.GetParameter("Options_Music_Volume"), sound.GetParameter("Options_SFX_Volume"));
    }

    /// <summary>
    /// Plays one whole shot. Its length decides whether the chord moves on: 0.5 seconds leaves it,
    /// 1.1 seconds moves it.
    /// </summary>
    private void Shoot(float seconds)
    {
        Report(ShotInProgress);
        _game.Run(seconds);
        Report(ShotComplete, ReadyToShoot);
    }

    private static void Report(params ReadOnlySpan<SoundManager.AudioStates> states)
    {
        foreach (SoundManager.AudioStates state in states) Music.UpdateMusicState(state);
    }
}
