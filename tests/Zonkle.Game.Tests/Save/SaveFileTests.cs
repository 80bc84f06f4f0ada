/*
 * Tests the save data from the calls on PersistedDataManager down to the JSON file and back. The
 * tests share one pattern: change values through Saved, write them with SaveImmediate or by
 * letting game time run, then inspect the file or call _game.Start, which begins a new run on the
 * same data folder. A file that a test prepares itself must be in place before Saved is first used
 * in that run, because this first use loads it. Several tests save twice, since the second save
 * turns the result of the first into the backup.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Scenes;
using Zonkle.Progress.Save;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests.Save;

public sealed class SaveFileTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// Looked up at each use and not kept in a field, so that calls after _game.Start reach the
    /// manager of the new run.
    /// </summary>
    private static PersistedDataManager Saved => PersistedDataManager.instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_first_start_leaves_a_whole_file_at_once()
    {
        // Touching the instance is enough to create the file; no save is asked for.
        _ = Saved;

        JsonObject file = _game.SaveFile;
        Assert.Equal(5, (int)file["schemaVersion"]!);
        Assert.Equal(5, (int)file["lifeCount"]!);
        Assert.Equal(10, (int)file["coinBalance"]!);
        // The order is compared as well as the text, so a preference that is moved or renamed
        // fails here.
        Assert.Equal(
            [
                "Tap to shoot|True",
                "Zoom on hold|True",
                "Enable sound|True",
                "Enable music|True",
                "Show full guide|False",
                "Decelerate on slow pan|True",
                "Decelerate on slow wheel pan|True",
                "Use smaller ball|False",
                "Show framerate|False",
                "Show debug display|False",
                "Auto-complete transactions|False",
                "Detailed score info logs|False",
                "Draw hit boxes|False",
                "Get full lives notifications|False",
            ],
            file["preferences"]!.AsArray().Select(static preference => (string?)preference));
        Assert.Equal($"{_game.Now:s}Z", (string?)file["installDate"]);
        // A lower bound, so that a new key does not break the test while a lost one may.
        Assert.True(file.Count >= 46, "A value is missing.");
        Assert.Equal((int)PersistedDataManager.MIGRATION_STATUS.NewUser, MetricsManager.Player.telemetry_mig);
        Assert.DoesNotContain(_game.Written, entry => entry.Kind is LogKind.Error or LogKind.Exception);
    }

    [Fact]
    public void Everything_comes_back_after_a_restart()
    {
        Saved.RecordLevelData("level012", 48210, 3);
        Saved.RecordLostLife("level012");
        Saved.MarkSecretPegFoundOnLevel("level012", true);
        Saved.ModifyInventoryItemCount("Boosts", "RainbowBall", 4);
        Saved.RecordInventoryItemSeeded("Boosts", "RainbowBall");
        // More than an int can hold, so a balance narrowed to 32 bits anywhere on the way would
        // show.
        Saved.RecordCoinData(3_000_000_000);
        Saved.SetLastReturnFlowTime("\u00FCbermorgen \"ok\"\n");
        Preferences.Toggle(Preferences.enableMusic);
        Saved.SaveImmediate(true, false);

        string text = File.ReadAllText(_game.SavePath);
        // Three calls meet in this one record: the score and stars from RecordLevelData, the 1
        // from RecordLostLife and the last True from MarkSecretPegFoundOnLevel.
        Assert.Contains("\"level012|False|48210|3|1|True\"", text);
        Assert.Contains("\"Boosts|RainbowBall|4|True||0\"", text);
        Assert.Contains("\\u00fcbermorgen \\\"ok\\\"\\n", text);
        // Printable ASCII throughout: the umlaut and the line break must appear as escapes, and
        // the file itself has no line breaks.
        Assert.All(text, letter => Assert.InRange(letter, ' ', '~'));

        _game.Start();
        Assert.Equal(48210, Saved.GetLevelMaxScore("level012"));
        Assert.True(Saved.IsSecretPegFoundOnLevel("level012"));
        Assert.Equal(4, Saved.GetInventoryItemCount("Boosts", "RainbowBall"));
        Assert.True(Saved.GetInventoryItemSeeded("Boosts", "RainbowBall"));
        Assert.Equal(3_000_000_000, Saved.GetCoinBalance());
        Assert.Equal("\u00FCbermorgen \"ok\"\n", Saved.GetLastReturnFlowTime());
        Assert.False(Preferences.GetPreference(Preferences.enableMusic));
        // Sound was not toggled, so this shows that the change of one setting leaves its neighbour
        // alone.
        Assert.True(Preferences.GetPreference(Preferences.enableSound));
    }

    [Fact]
    public void No_value_is_left_out_of_the_file()
    {
        var data = new PersistedData();
        var changed = new Dictionary<FieldInfo, string>();
        // Reflection brings in new public fields by themselves, so a field added to PersistedData
        // but forgotten by the persistor fails here.
        foreach (FieldInfo field in typeof(PersistedData).GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            // Picks a value that differs from the default, for a field left at its default would
            // pass even if it were not saved. A null field is taken for a string; one of another
            // type would make SetValue throw.
            object? value = field.GetValue(data) switch
            {
                int number => number + 1,
                long number => number + 1,
                bool flag => !flag,
                string or null => "new",
                List<string> => new List<string> { "new" },
                _ => null,
            };
            // Other tests see to the lists of records.
            if (value is null) continue;
            field.SetValue(data, value);
            changed[field] = JsonText.Write(value);
        }

        var file = new JSONDataPersistor(_game.Host.Data) { Data = data };
        Assert.True(file.Save() && file.Load());
        // The version is always the latest; the other is held for one run only.
        Assert.Equal(["schemaVersion", "appleID"], changed.Where(one => JsonText.Write(one.Key.GetValue(file.Data)) != one.Value).Select(one => one.Key.Name));
    }

    [Fact]
    public void Absent_keys_mean_what_they_meant_to_the_version_that_wrote_the_file()
    {
        // Small oddities do not count as damage: the version may be a string, an unknown key is
        // passed over, and the 3 among the rewards is skipped while its neighbours are kept.
        File.WriteAllText(_game.SavePath, """{ "schemaVersion": "5", "unknown": [1], "acceptedRewards": ["a", 3, "b"] }""");

        Assert.Equal((5, 10L, 5), (Saved.GetLifeCount(), Saved.GetCoinBalance(), Saved.GetBoostsUsedCount()));
        Assert.True(Saved.IsLocalNotificationEnabled());
        Assert.True(Saved.IsRewardAccepted("a") && Saved.IsRewardAccepted("b"));
        Assert.Equal(ZonkleUtil.Instance.EncryptedPlayerId, Saved.GetPlayerID());
    }

    [Fact]
    public void What_only_a_later_version_knows_stays_in_the_file_until_the_player_starts_over()
    {
        // Version 6 is newer than the 5 that this program writes, so the key it does not know has
        // to survive a load and a save.
        File.WriteAllText(_game.SavePath, """{ "schemaVersion": 6, "coinBalance": 7, "stickers": ["anchor"] }""");

        Saved.RecordCoinData(8);
        Saved.SaveImmediate(false, false);
        Assert.Equal((8, "anchor"), ((int)_game.SaveFile["coinBalance"]!, (string?)_game.SaveFile["stickers"]![0]));

        Saved.DeleteData(false);
        // No frame runs in between, so DeleteData itself must have written the file.
        Assert.Null(_game.SaveFile["stickers"]);
    }

    [Fact]
    public void Changes_are_written_together_within_a_second_of_game_time()
    {
        _ = Saved;
        _game.Run(0.5f);
        DateTime first = File.GetLastWriteTimeUtc(_game.SavePath);
        Saved.RecordCoinData(1);
        Saved.RecordCoinData(2);
        Assert.Equal(first, File.GetLastWriteTimeUtc(_game.SavePath));

        // The changes are just 0.6 seconds old when they are written. The second is thus not
        // counted from the change: with the 0.5 from before, 1.1 seconds have passed.
        _game.Run(0.6f);
        Assert.Equal(2, (int)_game.SaveFile["coinBalance"]!);

        // With game time standing still, three seconds of frames write nothing. Losing the focus
        // and quitting must therefore write by themselves, or a change made during a pause would
        // be lost.
        _game.Host.Clock.TimeScale = 0f;
        Saved.RecordCoinData(3);
        _game.Run(3f);
        Assert.Equal(2, (int)_game.SaveFile["coinBalance"]!);
        _game.Host.NotifyFocus(false);
        Assert.Equal(3, (int)_game.SaveFile["coinBalance"]!);
        Saved.RecordCoinData(4);
        _game.Host.Quit();
        Assert.Equal(4, (int)_game.SaveFile["coinBalance"]!);
    }

    /// <summary>
    /// Texts that must be refused whole, though several are valid JSON: a wrong root, a missing
    /// version, values of the wrong type. The last row is special, as ConstructFromString does not
    /// throw on three fields but leaves a level without a name; the load has to notice that itself.
    /// </summary>
    public static TheoryData<string> Damages => new()
    {
        "",
        "{\"schemaVersion\":5,\"lev",
        new string('\0', 2000),
        "[]",
        """{"coinBalance":3}""",
        """{"schemaVersion":5,"crewGateName":7}""",
        """{"schemaVersion":5,"lifeCount":true}""",
        """{"schemaVersion":5,"levels":["level001|no|7|1|0"]}""",
        """{"schemaVersion":5,"levels":["level001|False|100"]}""",
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public void A_damaged_file_is_set_aside_and_its_backup_taken(string damaged)
    {
        Saved.RecordCoinData(77);
        Saved.SaveImmediate(true, false);
        // The second save makes the backup hold 77 too; after one save it would still have the
        // state before.
        Saved.SaveImmediate(true, false);
        File.WriteAllText(_game.SavePath, damaged);

        // The later runs show that the recovery lasts: the coins stay, and no further damaged copy
        // is set aside.
        for (int run = 0; run < 3; run++)
        {
            _game.Start();
            Assert.Equal(77, Saved.GetCoinBalance());
        }
        Assert.Equal(damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(_game.DataFolder, "*damaged*"))));

        Saved.SaveImmediate(true, false);
        Assert.Equal(77, (int)_game.SaveFile["coinBalance"]!);
    }

    [Fact]
    public void A_flipped_bit_sends_the_file_to_its_backup()
    {
        Saved.RecordCoinData(77);
        Saved.SaveImmediate(true, false);
        Saved.SaveImmediate(true, false);
        // The digits 7 and 6 differ in one bit, and 67 parses as well as 77. The parser cannot see
        // this, so the load depends on a check of the content.
        File.WriteAllText(_game.SavePath, File.ReadAllText(_game.SavePath).Replace("\"coinBalance\":77", "\"coinBalance\":67"));
        _game.Start();
        Assert.Equal(77, Saved.GetCoinBalance());
    }

    [Fact]
    public void A_file_that_another_program_holds_for_a_moment_is_waited_for()
    {
        Saved.RecordCoinData(77);
        Saved.SaveImmediate(true, false);
        // Hold runs while the arguments are evaluated, so the file is locked before the thread
        // starts; only its Dispose is passed on. A single save leaves no 77 in the backup, so the
        // value must come from the file itself.
        WhileHeld(Hold(_game.SavePath).Dispose, _game.Start);
        Assert.Equal(77, Saved.GetCoinBalance());

        string blocker = _game.SavePath + ".new";
        // A folder under the name that a save writes to first makes the write fail until it is
        // removed.
        Directory.CreateDirectory(blocker);
        Saved.RecordCoinData(78);
        WhileHeld(() => Directory.Delete(blocker), _game.Host.Quit);
        Assert.Equal(78, (int)_game.SaveFile["coinBalance"]!);

        static void WhileHeld(Action release, Action start)
        {
            // On a thread of its own: other tests may keep the pool busy for longer than the game waits.
            var later = new Thread(() =>
            {
                Thread.Sleep(200);
                release();
            });
            later.Start();
            start();
            // Without the join, the test could go on, or end, before the release has finished.
            later.Join();
        }
    }

    [Fact]
    public void A_file_that_stays_locked_is_left_alone_and_read_as_soon_as_it_opens()
    {
        // Different values in file and backup tell the two apart: 76 can come from the backup
        // alone.
        Saved.RecordCoinData(76);
        Saved.SaveImmediate(true, false);
        Saved.RecordCoinData(77);
        Saved.SaveImmediate(true, false);
        using (Hold(_game.SavePath))
        {
            _game.Start();
            Assert.Equal(76, Saved.GetCoinBalance());
            // Made on top of the backup's older state, this change must not replace the newer
            // file, nor outlive it once that can be read.
            Saved.RecordCoinData(5);
            _game.Run(3f);
            Assert.Single(AlertQueue.Instance.Open);
        }
        Assert.Equal(77, (int)_game.SaveFile["coinBalance"]!);
        // Long enough for the next try, which swaps the 76 and the 5 of this run for the file's
        // content.
        _game.Run(1.1f);
        Assert.Equal(77, Saved.GetCoinBalance());
        // Locked is not damaged, so nothing may be set aside.
        Assert.Empty(Directory.GetFiles(_game.DataFolder, "*damaged*"));

        Saved.RecordCoinData(78);
        _game.Run(1.1f);
        Assert.Equal(78, (int)_game.SaveFile["coinBalance"]!);
    }

    [Fact]
    public void Without_a_good_backup_only_the_unreadable_values_are_lost()
    {
        // No run came before, so there is no backup. The coins and level002 are read, the life
        // count falls back to 5, and level001 is dropped and so has a score of 0.
        File.WriteAllText(_game.SavePath, """
            {"schemaVersion":5,"coinBalance":55,"lifeCount":"many","levels":["level001|no|7|1|0","level002|False|900|2|0"]}
            """);

        Assert.Equal((55L, 5), (Saved.GetCoinBalance(), Saved.GetLifeCount()));
        Assert.Equal((0, 900), (Saved.GetLevelMaxScore("level001"), Saved.GetLevelMaxScore("level002")));
        Assert.Single(Directory.GetFiles(_game.DataFolder, "*damaged*"));
    }

    [Fact]
    public void A_write_that_fails_leaves_the_old_file_is_tried_again_and_told_if_it_goes_on()
    {
        _ = Saved;
        string blocker = _game.SavePath + ".new";
        Directory.CreateDirectory(blocker);
        Saved.RecordCoinData(5);
        _game.Run(3f);
        Assert.Equal(10, (int)_game.SaveFile["coinBalance"]!);
        // Three seconds leave room for several tries, yet the log has one entry and the player
        // hears nothing so far; the alert comes within the ten seconds that follow.
        Assert.Single(_game.Written, entry => entry.Text.StartsWith("Error while saving the json save file"));
        Assert.Empty(AlertQueue.Instance.Open);
        _game.Run(10f);
        Assert.Single(AlertQueue.Instance.Open);

        Directory.Delete(blocker);
        // No new change is made here: the one that failed must still be waiting for its next try.
        _game.Run(1.1f);
        Assert.Equal(5, (int)_game.SaveFile["coinBalance"]!);
    }

    [Fact]
    public void What_cannot_be_saved_at_the_end_is_told_outside_the_window()
    {
        _ = Saved;
        Directory.CreateDirectory(_game.SavePath + ".new");
        // Its change comes while the game shuts down, too late for an alert in the window, so the
        // display's own notice has to tell the player.
        _game.Host.Scenes.Create("Late").Add<LateChange>();
        _game.Host.Quit();
        Assert.Contains("isn’t kept", Assert.Single(((SilentDisplay)_game.Host.Display).Notices));
    }

    private sealed class LateChange : Component
    {
        public override void OnQuit() => Saved.RecordCoinData(5);
    }

    [Fact]
    public void The_access_token_never_stands_in_the_file()
    {
        // Plain text is still accepted on reading, but the next save must remove it.
        File.WriteAllText(_game.SavePath, """{"schemaVersion":5,"playerFBToken":"secret-token"}""");
        Saved.SaveImmediate(true, false);
        Assert.DoesNotContain("secret-token", File.ReadAllText(_game.SavePath));

        // A second persistor on the same folder gets the token back, which shows that it was kept
        // in another form and not just dropped.
        var persistor = new JSONDataPersistor(_game.Host.Data);
        Assert.True(persistor.Load());
        Assert.Equal("secret-token", persistor.Data!.playerFBToken);
    }

    [Fact]
    public void Deleted_data_does_not_come_back()
    {
        Saved.RecordCoinData(77);
        Saved.SaveImmediate(true, false);
        Saved.DeleteData(false);
        Assert.Equal(10, Saved.GetCoinBalance());

        // The restart would bring 77 back if the deletion left a file or backup holding it.
        _game.Start();
        Assert.Equal(10, Saved.GetCoinBalance());
    }

    [Fact]
    public void The_file_of_the_first_layout_is_taken_over_once()
    {
        string legacy = Path.Combine(_game.DataFolder, "persistedData.xml");
        // The XML declaration must be the very first thing in the file; the raw string strips the
        // indentation, so it is. The unknown element is passed over, and level 40 becomes the gate
        // level031 by way of the migration.
        File.WriteAllText(legacy, """
            <?xml version="1.0"?>
            <PersistedData>
              <schemaVersion>2</schemaVersion><coinBalance>321</coinBalance><gone>1</gone><maxLevelPlayed>40</maxLevelPlayed>
              <levels><PersistedLevelData><name>level003</name><locked>false</locked><maxScore>500</maxScore></PersistedLevelData></levels>
            </PersistedData>
            """);
        Assert.Equal((321L, 500, "level031"), (Saved.GetCoinBalance(), Saved.GetLevelMaxScore("level003"), Saved.GetCrewGateName()));
        Assert.False(File.Exists(legacy));
        Assert.Equal(321, (int)_game.SaveFile["coinBalance"]!);

        // Once there is a JSON file, an XML file that turns up again must not win over it.
        File.WriteAllText(legacy, "<PersistedData><schemaVersion>2</schemaVersion><coinBalance>1</coinBalance></PersistedData>");
        _game.Start();
        Assert.Equal(321, Saved.GetCoinBalance());
    }

    [Fact]
    public void A_version_that_never_was_starts_over_and_keeps_the_file_aside()
    {
        File.WriteAllText(_game.SavePath, """{"schemaVersion":1,"coinBalance":55}""");
        // The 55 could be read, but under an unknown version no value is taken over, unlike in a
        // file with single bad values.
        Assert.Equal(10, Saved.GetCoinBalance());
        Assert.Contains(_game.Written, entry => entry.Text.Contains("Unknown save data version: 1"));
        Assert.Single(Directory.GetFiles(_game.DataFolder, "*damaged*"));
    }

    /// <summary>
    /// Opens the file without sharing, so other attempts to open it fail until the caller disposes
    /// the stream.
    /// </summary>
    internal static FileStream Hold(string path) => new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
}
