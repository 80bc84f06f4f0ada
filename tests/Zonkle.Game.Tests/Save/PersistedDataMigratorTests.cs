/*
 * Checks how PersistedDataMigrator.Migrate brings save data of schema versions 2 and 4 up to
 * version 5, and that data of version 7 passes through untouched. Four of the tests hand it a
 * PersistedData built in memory and inspect the result. The last goes the whole way: it writes a
 * file into the TestGame's folder, lets PersistedDataManager load it and reads the status that
 * reaches the metrics.
 */
using Zonkle.Progress.Save;
using Zonkle.Screens.Telemetry;

namespace Zonkle.Game.Tests.Save;

public sealed class PersistedDataMigratorTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(40, 31, "level031", true)]
    [InlineData(31, 31, "level016", true)]
    [InlineData(16, 16, "level016", true)]
    [InlineData(15, 15, "", false)]
    public void Gates_that_a_player_had_passed_in_version_2_are_open(int played, int playedAfter, string gate, bool open)
    {
        // The gate follows from the level before it is capped: 40 and 31 both end as 31, yet 40
        // gives level031 and 31 gives level016. With 15 no gate is passed, so the flag stays
        // false.
        PersistedData data = PersistedDataMigrator.Migrate(new PersistedData { schemaVersion = 2, maxLevelPlayed = played });
        Assert.Equal((5, playedAfter, gate, open), (data.schemaVersion, data.maxLevelPlayed, data.crewGateName, data.crewGateIsCompleted));
    }

    [Fact]
    public void Version_2_keeps_only_the_levels_that_it_had()
    {
        PersistedData data = PersistedDataMigrator.Migrate(new PersistedData
        {
            schemaVersion = 2,
            levels = [.. ((string[])["level000", "level001", "level031a", "level032", "odd"]).Select(name => new PersistedLevelData { name = name })],
        });
        // A suffix does not count against a level: level031a stays, while level000, level032 and a
        // name without a number go.
        Assert.Equal(["level001", "level031a"], data.levels.Select(level => level.name));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void The_last_level_of_version_4_decides_whether_all_is_done(int score, bool done)
    {
        var old = new PersistedData
        {
            schemaVersion = 4,
            acceptedRewards = ["a"],
            levels = [new PersistedLevelData { name = "level090c", maxScore = score }],
            inventory = [new InventoryItemData { category = "Boosts", type = "EggNet", used = 5 }],
        };
        PersistedData data = PersistedDataMigrator.Migrate(old);
        Assert.Equal(done, data.hasCompletedAllAvailableContent);
        Assert.Equal(5, data.inventory[0].used);
        // The item is a copy, so later changes to the migrated data cannot reach the old object.
        Assert.NotSame(old.inventory[0], data.inventory[0]);
        Assert.Empty(data.acceptedRewards);
    }

    [Fact]
    public void Newer_data_is_left_as_it_is()
    {
        var data = new PersistedData { schemaVersion = 7 };
        Assert.Same(data, PersistedDataMigrator.Migrate(data));
    }

    [Theory]
    [InlineData(2, PersistedDataManager.MIGRATION_STATUS.V2ToV5User)]
    [InlineData(4, PersistedDataManager.MIGRATION_STATUS.V4ToV5User)]
    [InlineData(5, PersistedDataManager.MIGRATION_STATUS.ExistingUser)]
    public void Reports_hear_from_which_version_a_save_came(int version, PersistedDataManager.MIGRATION_STATUS status)
    {
        File.WriteAllText(_game.SavePath, $$"""{ "schemaVersion": {{version}} }""");
        // The ID is of no interest; the call makes the manager load the file written above.
        PersistedDataManager.instance.GetPlayerID();
        Assert.Equal((int)status, MetricsManager.Player.telemetry_mig);
    }
}
