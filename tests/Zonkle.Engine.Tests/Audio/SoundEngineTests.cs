/*
 * Drives SoundEngine without a sound device: a test posts events, sets parameters and switches,
 * and pulls the mixed samples out with Read. Reading is what makes the sound go on, so Listen and
 * Loudness are also used just to let time pass, with their result dropped. RunFrame stands for the
 * game's frame and is called separately. After a bank or a piece of music is asked for,
 * FinishLoading has to come before listening, or the files may not be ready. Each test has its own
 * folder, engine and journal.
 */
using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Tests.Audio;

/// <summary>Plays the game's own sound files with tables of the tests, and looks at what comes out.</summary>
public sealed class SoundEngineTests : IDisposable
{
    private const float Frame = 1f / 60f;

    /// <summary>
    /// Entries without files make no sound themselves but stop, hold or free others; "*" means all.
    /// Play_Bang has 40 voices and no gap so that many can be started at the same moment.
    /// </summary>
    private const string Table = """
        {
          "Play_Knock": { "files": ["wood-1.ogg"], "pan": "ObjectPan", "voices": 2, "gap": 0.05 },
          "Play_Hum_Loop": { "files": ["power-guide-loop.ogg"], "loop": true, "pan": "ObjectPan", "voices": 1 },
          "Stop_Hum_Loop": { "files": [], "stops": ["Play_Hum_Loop"], "fade": 0.05 },
          "Play_Clink": { "files": ["iron-1.ogg"], "change": { "Note": { "pitch": [[0, -0.5]] } } },
          "Play_Fanfare": { "files": ["fever-burst.ogg"], "duck": 9 },
          "Play_Bang": { "files": ["fever-burst.ogg"], "gain": 6, "voices": 40, "gap": 0 },
          "Play_Scale": { "files": ["wood-1.ogg", "wood-2.ogg", "wood-3.ogg"], "pick": { "Note": [60, 62, 63] }, "gap": 0 },
          "Hold": { "files": [], "holds": ["Play_Hum_Loop"] },
          "Hold_All": { "files": [], "holds": ["*"] },
          "Free_All": { "files": [], "frees": ["*"] },
          "Free": { "files": [], "frees": ["Play_Hum_Loop"] }
        }
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("zonkle-sound-").FullName;
    private readonly EngineHost _host = new(new HostSettings());
    private readonly SoundEngine _sound;
    private readonly uint _bank;
    private readonly List<string> _journal = [];

    public SoundEngineTests()
    {
        string real = Path.Combine(ContentFolder.Find(), "sound");
        // The sound folders are only linked, but the tables are copied, because a test writes into
        // music.json and must not change the game's own.
        foreach (string name in (string[])["effects", "music"]) Directory.CreateSymbolicLink(Path.Combine(_folder, name), Path.Combine(real, name));
        foreach (string name in (string[])["music.json", "mix.json"]) File.Copy(Path.Combine(real, name), Path.Combine(_folder, name));
        File.WriteAllText(Path.Combine(_folder, "test.json"), Table);
        _sound = new SoundEngine(_folder) { Journal = _journal.Add };
        _bank = _sound.LoadBank("test");
        _sound.FinishLoading();
    }

    [Fact]
    public void A_loop_follows_its_own_emitter_until_anybody_stops_it()
    {
        Node ball = _host.Scenes.Create("Ball"), peg = _host.Scenes.Create("Peg");
        // The peg gets the opposite value after the loop has started on the ball. If emitters
        // shared their parameters, the loop would now be on the right.
        _sound.SetParameter("ObjectPan", -5f, ball);
        _sound.Post("Play_Hum_Loop", ball);
        _sound.SetParameter("ObjectPan", 5f, peg);
        (float left, float right) = Loudness(0.3f);
        Assert.True(left > 2f * right, $"The ball is on the left: {left} to {right}.");

        _sound.SetParameter("ObjectPan", 5f, ball);
        // Lets the change settle, so that only the new place is measured.
        Loudness(0.1f);
        (left, right) = Loudness(0.3f);
        Assert.True(right > 2f * left, $"The ball is on the right: {left} to {right}.");

        // Without an emitter the value goes to all of them and replaces the one that the ball was
        // given itself.
        _sound.SetParameter("ObjectPan", -5f);
        Loudness(0.1f);
        (left, right) = Loudness(0.3f);
        Assert.True(left > 2f * right, $"What is told to all reaches the ball, too: {left} to {right}.");

        // Posted on the peg, and still it ends the loop of the ball. Its fade of 0.05 s is over
        // within the 0.1 s that follow.
        _sound.Post("Stop_Hum_Loop", peg);
        Loudness(0.1f);
        Assert.Equal((0f, 0f), Loudness(0.3f));
    }

    [Fact]
    public void What_ends_while_all_stands_still_is_not_heard_afterwards()
    {
        _sound.Post("Play_Hum_Loop");
        Loudness(0.1f);
        _sound.Suspend();
        Loudness(0.1f);
        Assert.Equal((0f, 0f), Loudness(0.1f));
        // Both are posted while everything is suspended. The knock is dropped instead of being
        // kept for later, and the stop works although nothing is being read.
        _sound.Post("Play_Knock");
        _sound.Post("Stop_Hum_Loop");
        _sound.WakeUp();
        Assert.Equal((0f, 0f), Loudness(0.3f));
        Assert.DoesNotContain("Play_Knock: wood-1", _journal);

        _sound.Suspend();
        _sound.RunFrame(1f);
        // Unlike the knock, a loop that is posted while suspended must be heard after waking up.
        _sound.Post("Play_Hum_Loop");
        _sound.WakeUp();
        Assert.True(Loudness(0.3f).Left > 0f, "A place that was entered meanwhile has its sound.");
    }

    [Fact]
    public void Nothing_clicks_when_all_stands_still_and_goes_on()
    {
        _sound.SetSwitch("Global_Music_State", "Fever", _host.Scenes.Create("Music"));
        _sound.FinishLoading();
        Listen(2f);
        _sound.Suspend();
        float[] end = Listen(0.1f);
        _sound.WakeUp();
        float[] start = Listen(0.1f);
        // A hard cut would leave a large value as the last sample before the zeros, and a hard
        // start a large first one. Both must be close to zero.
        Assert.InRange(end.Last(static sample => sample != 0f), -0.001f, 0.001f);
        Assert.InRange(start.First(static sample => sample != 0f), -0.001f, 0.001f);
    }

    [Fact]
    public void Whoever_turned_the_sound_off_hears_nothing_at_the_next_start()
    {
        _sound.Post("Play_Hum_Loop");
        _sound.SetSwitch("Global_Music_State", "Fever", _host.Scenes.Create("Music"));
        // Set after the sounds were started but before the first sample is read. The volume must
        // hold from that sample on, without gliding down from full.
        _sound.SetParameter("Options_SFX_Volume", 0f);
        _sound.SetParameter("Options_Music_Volume", 0f);
        _sound.FinishLoading();
        Assert.Equal((0f, 0f), Loudness(0.3f));
    }

    [Fact]
    public void The_music_makes_no_room_for_sounds_that_are_turned_off()
    {
        // One round of the music is 24 * 25440 frames, six bars. Listening to exactly one round
        // each time compares the same notes, so only the fanfare's duck could make a difference.
        const float RoundSeconds = 24f * 25440f / SoundEngine.Rate;
        _sound.SetSwitch("Global_Music_State", "Chord_1", _host.Scenes.Create("Music"));
        _sound.SetParameter("Options_SFX_Volume", 0f);
        _sound.FinishLoading();
        float alone = Loudness(RoundSeconds).Left;
        _sound.Post("Play_Fanfare");
        Assert.Equal(alone, Loudness(RoundSeconds).Left, 0.0001f);
    }

    [Fact]
    public void A_paused_level_stays_quiet_when_the_program_comes_back()
    {
        _sound.Post("Play_Hum_Loop");
        Loudness(0.2f);
        _sound.Post("Hold");
        _sound.Post("Hold_All");
        // Frees only what Hold_All held. The loop was also held by name and stays silent until
        // Free lets go of that as well.
        _sound.Post("Free_All");
        Loudness(0.1f);
        Assert.Equal((0f, 0f), Loudness(0.1f));
        _sound.Post("Free");
        Assert.True(Loudness(0.2f).Left > 0f);
    }

    [Fact]
    public void A_sound_of_another_pitch_dies_away_without_a_tick()
    {
        _sound.Post("Play_Clink");
        Assert.InRange(Listen(1f).Last(static sample => sample != 0f), -0.001f, 0.001f);
    }

    [Fact]
    public void A_loop_begins_without_a_tick()
    {
        _sound.Post("Play_Hum_Loop");
        Assert.InRange(Listen(0.1f).First(static sample => sample != 0f), -0.001f, 0.001f);
    }

    [Fact]
    public void Sounds_keep_their_distance_and_their_number()
    {
        // No samples are read in this loop, so the gap of 0.05 s is measured by the time that
        // RunFrame is given.
        for (int i = 0; i < 5; i++)
        {
            _sound.Post("Play_Knock");
            _sound.RunFrame(Frame);
        }
        Loudness(Frame);
        // Every third frame is 0.05 s after the one before.
        Assert.Equal(["Play_Knock: wood-1", "Play_Knock: left out, too soon", "Play_Knock: left out, too soon", "Play_Knock: wood-1", "Play_Knock: left out, too soon"], _journal);
    }

    [Fact]
    public void Thirty_of_the_loudest_sounds_at_once_do_not_clip()
    {
        for (int i = 0; i < 30; i++) _sound.Post("Play_Bang");
        float peak = 0f;
        foreach (float sample in Listen(2f)) peak = MathF.Max(peak, MathF.Abs(sample));
        // The upper limit shows that 30 sounds are held below full scale, the lower one that they
        // aren't simply made quiet.
        Assert.InRange(peak, 0.7f, 0.9f);
    }

    [Fact]
    public void A_rain_of_sounds_is_hardly_louder_than_one_loud_moment_may_be()
    {
        float loudest = 0f;
        for (int i = 0; i < 40; i++)
        {
            _sound.Post("Play_Bang");
            // Keeps the loudest stretch of 0.4 s out of 16 s. The limits of -17 and -13 dB are
            // about 0.14 and 0.22 of full scale.
            loudest = MathF.Max(loudest, Loudness(0.4f).Left);
        }
        Assert.InRange(20f * MathF.Log10(loudest), -17f, -13f);
    }

    [Fact]
    public void Each_note_has_its_own_sound_however_often_it_repeats()
    {
        // A note takes the file of the highest entry that isn't above it, so 61 still plays the
        // first. The repeated 63 shows that the choice doesn't vary to avoid the same sound twice.
        foreach (float note in (float[])[60, 61, 62, 63, 63, 63, 60])
        {
            _sound.SetParameter("Note", note);
            _sound.Post("Play_Scale");
            Listen(0.01f);
        }
        Assert.Equal(["1", "1", "2", "3", "3", "3", "1"], _journal.Select(static line => line[^1..]));
    }

    [Fact]
    public void The_music_goes_on_without_a_gap_and_changes_on_a_bar()
    {
        const int BarFrames = 4 * 25440;
        var cues = new List<string>();
        Node manager = _host.Scenes.Create("Music");
        _sound.PostMusic("Play_Music", manager, cues.Add);
        Play("Chord_1");
        Listen(1f);
        Play("Chord_2");
        Assert.Equal(["D-Bright-62-93"], cues);
        // Two calls of Play and the second before have used up 1.02 s, so this reads up to the end
        // of the bar. The second cue may not come yet; it comes with the 0.04 s that cross the
        // bar.
        Listen((float)BarFrames / SoundEngine.Rate - 1.02f);
        _sound.RunFrame(Frame);
        Assert.Single(cues);
        Listen(0.04f);
        _sound.RunFrame(Frame);
        Assert.Equal(["D-Bright-62-93", "B-Wistful-59-93"], cues);

        // Round and round, longer than the loop.
        for (int i = 0; i < 60; i++) Assert.True(Loudness(0.5f).Left > 0.001f, $"Silence after {i * 0.5f} s.");

        void Play(string section)
        {
            _sound.SetSwitch("Global_Music_State", section, manager);
            _sound.FinishLoading();
            Listen(0.01f);
            _sound.RunFrame(Frame);
        }
    }

    [Theory]
    [InlineData("Chord_1")]
    [InlineData("Late")]
    [InlineData(null)]
    public void The_music_makes_no_jump_when_another_change_meets_it_fading_out(string? change)
    {
        // The fade takes 0.08 s before the bar.
        const int BarFrames = 4 * 25440, Window = 64, FadeFrames = 55 * Window;
        // A section without a file is one that isn't decoded in time.
        string table = Path.Combine(_folder, "music.json");
        File.WriteAllText(table, File.ReadAllText(table).Replace("Chord_3", "Late"));
        Node manager = _host.Scenes.Create("Music");
        // The first run never changes its section and so gives the music without a fade. Dividing
        // the other by it leaves only the volume of the fade.
        float[] steady = ListenToFade("Chord_1", "Chord_1"), changed = ListenToFade("Chord_2", change);
        float last = 1f;
        for (int at = 0; at < steady.Length; at += Window * 2)
        {
            float volume = MathF.Sqrt(Power(changed, at) / Power(steady, at));
            // A straight fade over 55 windows falls by about 0.018 in each. A change that set the
            // volume back at once would go far beyond 0.05.
            Assert.True(MathF.Abs(volume - last) < 0.05f, $"{at / 2} frames after the beginning of the fade the volume goes from {last} to {volume}.");
            last = volume;
        }

        float[] ListenToFade(string first, string? second)
        {
            // Built here and not in the constructor, so that it reads the changed music.json and
            // both runs start at the first bar.
            var sound = new SoundEngine(_folder);
            sound.SetSwitch("Global_Music_State", "Chord_1", manager);
            sound.FinishLoading();
            sound.Read(new float[Window * 2]);
            sound.SetSwitch("Global_Music_State", first, manager);
            sound.FinishLoading();
            // Together with the 64 frames read before, this stops exactly 3520 frames before the
            // bar, where the fade begins.
            sound.Read(new float[(BarFrames - FadeFrames - Window) * 2]);
            var heard = new float[FadeFrames * 2];
            // FadeFrames counts frames, but the span counts samples, two to a frame, so this is
            // half of the fade. The next change comes in the middle of it.
            sound.Read(heard.AsSpan(0, FadeFrames));
            if (second is null) sound.Post("Stop_Music");
            else sound.SetSwitch("Global_Music_State", second, manager);
            sound.Read(heard.AsSpan(FadeFrames));
            return heard;
        }

        static float Power(float[] frames, int at) => frames.Skip(at).Take(Window * 2).Sum(static sample => sample * sample);
    }

    [Fact]
    public void An_unloaded_table_is_silent_and_a_missing_one_harmless()
    {
        // Loading the same table again counts: it takes two calls of UnloadBank, one with each
        // number, until its sounds end.
        uint again = _sound.LoadBank("test");
        _sound.Post("Play_Hum_Loop");
        Loudness(0.1f);
        _sound.UnloadBank(_bank);
        Loudness(0.1f);
        Assert.True(Loudness(0.1f).Left > 0f, "It is still loaded a second time.");
        _sound.UnloadBank(again);
        Assert.True(Loudness(0.05f).Left > 0f, "It ends softly.");
        Loudness(0.1f);
        _sound.Post("Play_Knock");
        Assert.Equal((0f, 0f), Loudness(0.2f));
        Assert.Equal(0u, _sound.LoadBank("nothing"));
    }

    [Theory]
    [InlineData("\"voices\": 0")]
    [InlineData("\"change\": { \"Note\": { \"gain\": [] } }")]
    [InlineData("\"change\": { \"Note\": { \"pitch\": [[1]] } }")]
    public void A_table_that_would_silence_the_game_when_it_is_played_is_refused(string mistake)
    {
        File.WriteAllText(Path.Combine(_folder, "wrong.json"), $$"""{ "Play_Wrong": { "files": ["wood-1.ogg"], {{mistake}} } }""");
        // Zero means that no bank was loaded. Posting an event of the refused table must then be
        // harmless.
        Assert.Equal(0u, _sound.LoadBank("wrong"));
        _sound.Post("Play_Wrong");
        Listen(0.1f);
    }

    /// <summary>
    /// Deleting the folder removes the links in it but not the game's files that they lead to.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, true);

    private float[] Listen(float seconds)
    {
        // Cut to whole frames, then doubled, as left and right samples take turns.
        var frames = new float[(int)(seconds * SoundEngine.Rate) * 2];
        _sound.Read(frames);
        return frames;
    }

    /// <summary>
    /// Gives the root mean square of each side. A side has half of the samples, hence the 2. The
    /// time must be long enough for one frame, or 0 / 0 gives NaN.
    /// </summary>
    private (float Left, float Right) Loudness(float seconds)
    {
        float[] frames = Listen(seconds);
        float left = 0f, right = 0f;
        for (int i = 0; i < frames.Length; i += 2)
        {
            left += frames[i] * frames[i];
            right += frames[i + 1] * frames[i + 1];
        }
        return (MathF.Sqrt(left * 2f / frames.Length), MathF.Sqrt(right * 2f / frames.Length));
    }
}
