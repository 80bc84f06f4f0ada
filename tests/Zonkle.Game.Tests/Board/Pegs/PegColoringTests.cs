/*
 * Checks how PegManager spreads colours, armor and secrets over a field of 60 pegs. Each test
 * fills the COUNTS and PEGS markers of one JSON template, and colouring happens when the level
 * loads or when RandomizePegs is called again. Tests about a player's past write to
 * PersistedDataManager first and then load or colour anew, since a board that is already coloured
 * doesn't change by itself.
 */
using System.Globalization;
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests.Board.Pegs;

public sealed class PegColoringTests
{
    /// <summary>
    /// COUNTS must never become empty, because a comma follows it. PEGS may, so its text brings its
    /// own leading comma. The pegs are numbered 0 to 59, from the top row down.
    /// </summary>
    private const string Field = """
        { COUNTS, "layout": [ { "id": "field", "grid": { "columns": 10, "rows": 6, "width": 9, "height": 6 } } ] PEGS }
        """;

    [Fact]
    public void Forced_pegs_and_group_quotas_count_towards_the_boards_colours()
    {
        using var level = new TestLevel(Field.Replace("COUNTS", """
            "orange": 25, "green": 4, "purple": 2, "goop": 5,
            "settings": { "PegManager": {
                "aGroupParameters": { "minOrangePegs": 3, "maxOrangePegs": 4, "maxGreenPegs": 0 }, "bGroupParameters": { "minGreenPegs": 4 } } }
            """).Replace("PEGS", """
            , "pegs": { "field/0-1": { "orange": "always" }, "field/2": { "orange": "always", "green": "always" },
                        "field/10-15": { "group": "A" }, "field/20-49": { "group": "B" }, "field/50-59": { "orange": "never" } }
            """));
        // The three pegs forced to be orange are part of the 25, not extra.
        Assert.Equal(25, level.Count(Peg.Type.Red));
        Assert.Equal(4, level.Count(Peg.Type.Green));
        Assert.Equal(2, level.Count(Peg.Type.Purple));
        Assert.Equal(5, level.Pegs.Count(peg => peg.IsArmored));
        Assert.Equal(25, level.Manager.actualInitialRedPegsCount);
        Assert.True(level.Warned("Can't color all the pegs required in the groups"), "one green peg is forced: three are left for the group's four");
        // Peg 2 is forced to both colours: green wins, and the orange total is still reached with
        // other pegs.
        Assert.Equal(Peg.Type.Green, level.Peg("field/2").type);
        Peg[] group = [.. level.Pegs.Where(peg => peg.pegGroup == Peg.PegGroup.A)];
        Assert.InRange(group.Count(peg => peg.type == Peg.Type.Red), 3, 4);
        Assert.DoesNotContain(group, peg => peg.type == Peg.Type.Green);
        Assert.DoesNotContain(Enumerable.Range(50, 10), i => level.Peg($"field/{i}").type == Peg.Type.Red);
    }

    [Fact]
    public void One_seed_decides_the_board()
    {
        using var level = new TestLevel(Field.Replace("COUNTS", """ "orange": 25, "settings": { "PegManager": { "maxRandomSeed": 2 } } """).Replace("PEGS", ""));
        string first = level.Colors();
        // Time moves on between the loads, so colours that depended on the clock could differ.
        level.Game.Now = level.Game.Now.AddMinutes(7);
        level.Load();
        Assert.Equal(first, level.Colors());
    }

    [Fact]
    public void Colours_keep_their_distance_and_give_up_when_no_peg_is_left()
    {
        // Asks for 120 coloured pegs on a board of 60, so both colours must run out.
        using var level = new TestLevel(Field.Replace("COUNTS", """ "orange": 60, "green": 60, "settings": { "PegManager": { "minDistanceBetweenGreenPegs": 2 } } """)
            .Replace("PEGS", """, "pegs": { "field/0": { "group": "B" } } """));
        Peg[] green = [.. level.Pegs.Where(peg => peg.type == Peg.Type.Green)];
        // A range, because how many fit at this distance depends on which pegs are drawn first.
        Assert.InRange(green.Length, 5, 20);
        // Compares each green peg with all others; a peg is let off against itself, where the
        // distance is 0.
        Assert.All(green, peg => Assert.All(green, other =>
            Assert.True(peg == other || Vector3.Distance(peg.Node.Position, other.Node.Position) >= 2f)));
        Assert.True(level.Warned("No pegs left to color Green"));
        Assert.True(level.Warned("No pegs left to color Red"));
    }

    [Fact]
    public void Purple_pegs_stay_for_the_first_shot_and_move_before_every_later_one()
    {
        using var level = new TestLevel(Field.Replace("COUNTS", """ "orange": 20, "purple": 3 """).Replace("PEGS", ""));
        Peg[] last = Purple();
        Assert.Equal(3, last.Length);
        for (int shot = 0; shot < 10; shot++)
        {
            level.NextShot();
            Peg[] now = Purple();
            Assert.Equal(3, now.Length);
            // No peg may be purple twice in a row.
            Assert.Empty(now.Intersect(last));
            last = now;
        }
        // The colour lists and the 3 purple pegs must still add up to 60: a peg lost or listed
        // twice while purple moves about would show here.
        Assert.Equal(60, level.Manager.defaultPegsAndBricks.Count + level.Manager.redPegsAndBricks.Count + level.Manager.greenPegsAndBricks.Count + 3);

        Peg[] Purple() => [.. level.Pegs.Where(peg => peg.type == Peg.Type.Purple)];
    }

    /// <summary>
    /// The attempt under way counts too: 0 lives lost is attempt 1, and 2 lost is attempt 3, which
    /// reaches the second threshold. With 9 lost the attempt is past the last threshold of 5, so
    /// the last bucket stays in use.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 1)]
    [InlineData(9, 2)]
    public void A_test_gives_easier_colourings_to_those_who_tried_more_often(int livesLost, int bucket)
    {
        string test = """
            "seedBucketTests": [ { "testName": "b", "progression": [
                { "attemptThreshold": 1, "seedChoices": [11] }, { "attemptThreshold": 3, "seedChoices": [12] }, { "attemptThreshold": 5, "seedChoices": [13] } ] } ]
            """;
        using var level = new TestLevel(Field.Replace("COUNTS", $$""" "settings": { "PegManager": { {{test}} } } """).Replace("PEGS", ""));
        for (int i = 0; i < livesLost; i++) PersistedDataManager.instance.RecordLostLife("level001");
        // A negative change larger than the number of green pegs must end at 0, not below it.
        level.Manager.ApplyABTestVariables(new() { ["seed_bucket_progression"] = "b", ["green_peg_count"] = "-3" });
        // Colours the board again, now with the test's variables and the recorded lives.
        level.Manager.RandomizePegs();
        Assert.Equal(bucket, level.Manager.chosenSeedBucketIndex);
        // The buckets hold one seed each, 11 to 13, so the seed shows which one was used.
        Assert.Equal(11 + bucket, level.Game.Host.Random.Seed);
        Assert.Equal(0, level.Manager.greenPegsCount);
    }

    [Fact]
    public void A_board_without_jelly_gets_none_when_it_is_coloured_either()
    {
        using var level = new TestLevel(Field.Replace("COUNTS", """ "goop": 5 """).Replace("PEGS", """, "pegs": { "field/0": { "armor": "Goop" } } """));
        // Five from the level's count and one forced on field/0.
        Assert.Equal(6, level.Pegs.Count(static peg => peg.IsArmored));
        level.Manager.RemoveGoop();
        // Colouring again must bring back neither the counted jelly nor the forced one.
        level.Manager.RandomizePegs();
        Assert.DoesNotContain(level.Pegs, static peg => peg.IsArmored);
    }

    [Fact]
    public void Players_who_won_the_last_level_find_one_secret_a_level()
    {
        using var level = new TestLevel(Field.Replace("COUNTS", """ "orange": 5 """).Replace("PEGS", ""));
        // Nothing is won yet, so there is no secret.
        Assert.DoesNotContain(level.Pegs, peg => peg.isSecretPeg);
        string last = SharedManagers.levelManager.levelNames[^1].sceneName;
        // A result on the last level in the list is what unlocks secrets; it takes effect with the
        // next load.
        PersistedDataManager.instance.RecordLevelData(last, 5000, 1);
        level.Load();

        Peg secret = Assert.Single(level.Pegs, peg => peg.isSecretPeg);
        while (!secret.IsTouched()) secret.OnCollision(null);
        Assert.True(PersistedDataManager.instance.IsSecretPegFoundOnLevel("level001"));
        string found = LocalizationManager.GetInstance().GetLocalizedString("SecretPegFound");
        // Compared with the looked-up text, so the test doesn't depend on wording. The node must
        // be active, as a hidden text tells the player nothing.
        Assert.Contains(level.Game.Host.Scenes.FindComponents<TextRenderer>(), text => text.Text == found && text.Node.ActiveInTree);
        level.Load();
        // Once found, the level's secret doesn't return.
        Assert.DoesNotContain(level.Pegs, peg => peg.isSecretPeg);
    }

    /// <summary>
    /// Help grows evenly between 6 and 12 lives lost: 9 gives (9 - 6) / (12 - 6) = 0.5. The height
    /// preference for green pegs follows as 2 × factor - 1, from -1 through 0 to 1.
    /// </summary>
    [Theory]
    [InlineData(0, "0", -1)]
    [InlineData(9, "0.5", 0)]
    [InlineData(12, "1", 1)]
    public void Help_comes_with_the_lives_lost(int livesLost, string factor, float greenHeight)
    {
        // What a closed scallop hides lies far below the board, and changes no height.
        using var level = new TestLevel(Field.Replace("COUNTS", """
            "orange": 5, "settings": { "AdaptiveDifficultyManager": { "livesLostToStartAssistingPlayer": 6, "livesLostForMaxAssistance": 12 } }
            """).Replace("PEGS", "").Replace("[ {", """
            [ { "template": "elements/scallop", "components": { "Hider": { "objectsToHideParent": "#pearl", "startOpen": false } } },
              { "id": "pearl", "points": { "at": [[0, 0]] } }, {
            """));
        for (int i = 0; i < livesLost; i++) PersistedDataManager.instance.RecordLostLife("level001");
        // Loaded again so that the lives recorded just before have their effect.
        level.Load();
        Assert.Contains($"Player assistance factor: {factor}\n", Managers.adaptiveDifficultyManager.GetDebugStatusText());
        // The cast cuts off fractions: a factor of 0.5 gives 12.5 and so 12 iterations.
        Assert.Equal((int)(float.Parse(factor, CultureInfo.InvariantCulture) * 25), Managers.objectRegistry.primaryShooter.shotRefinementIterationsTotal);
        float top = level.Manager.greenPegWeightFunction(level.Peg("field/0"));
        float bottom = level.Manager.greenPegWeightFunction(level.Peg("field/59"));
        // Difference in weight between the top and the bottom row: negative favours low green
        // pegs, positive high ones.
        Assert.Equal(greenHeight, top - bottom, 0.001f);

        // A recorded result on the level ends the help at once, without a new load and whatever
        // lives were lost.
        PersistedDataManager.instance.RecordLevelData("level001", 100, 1);
        Assert.Equal(0f, Managers.adaptiveDifficultyManager.GetPlayerAssistanceFactor());
    }
}
