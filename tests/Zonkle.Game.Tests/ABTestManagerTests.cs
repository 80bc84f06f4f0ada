/*
 * Checks how ABTestManager gathers test variables, hands them to registered objects and turns
 * their texts into settings. Variables are fed in through OnGetUserResourcesDiffResult, as if an
 * answer had arrived, and Testable or the loaded board shows what came out. The device is set to
 * have no network. The last test needs no manager and calls the static converters directly.
 */
using Zonkle.Game.Board;
using Zonkle.Progress;
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Tests;

public sealed class ABTestManagerTests : IDisposable
{
    /// <summary>
    /// Keeps one text for each time variables are applied, sorted by key, so that tests can compare
    /// both the content and the number of times.
    /// </summary>
    private sealed class Testable(string? resource) : ABTestable
    {
        public List<string> Applied { get; } = [];

        public string? GetABTestResourceID() => resource;

        public void ApplyABTestVariables(Dictionary<string, string> variables) =>
            Applied.Add(string.Join(",", variables.OrderBy(pair => pair.Key).Select(pair => $"{pair.Key}={pair.Value}")));
    }

    private readonly TestGame _game = new();

    public ABTestManagerTests() => Platform.Use(new TestDevice { Network = EPlatform_Network_Status.Network_Status_None });

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("00", false)]
    [InlineData("01", true)]
    public void With_the_packaged_tunables_only_ids_that_end_in_00_wait_for_test_data(string end, bool isKnown)
    {
        int device = 0;
        while (!ZonkleUtil.Md5Sum($"{device}", ZonkleUtil.defaultSalt).EndsWith(end)) device++;
        File.WriteAllText(Path.Combine(_game.DataFolder, "device.id"), $"{device}");
        _game.Host.Scenes.Create("Tunables").Add<ServerTunablesManager>();
        int raised = 0;
        // The handler is attached while the component is being added, so an event raised during
        // its creation is counted as well.
        ABTestManager manager = _game.Host.Scenes.Create("Tests").Add<ABTestManager>(made => made.OnReceivedData += () => raised++);
        Assert.Equal((isKnown, isKnown ? 1 : 0), (manager.HasReceivedData(), raised));
    }

    [Fact]
    public void Variables_reach_who_is_registered_and_who_comes_later()
    {
        ABTestManager manager = _game.Host.Scenes.Create("Tests").Add<ABTestManager>();
        Testable level = new(null), ads = new("abtest_ads"), late = new(null);
        manager.RegisterTestable(level);
        manager.RegisterTestable(ads);
        Assert.False(manager.HasReceivedData());

        // Objects without a resource id get the two general tables merged: the later "balls" of 9
        // replaces 1, and "lives" stays. The entry "ab_test_id" is taken out and listed in
        // takenTests. The object with the id "abtest_ads" gets only the table of that name.
        manager.OnGetUserResourcesDiffResult(new()
        {
            ["global_level_tunables_a"] = new() { ["balls"] = "1", ["lives"] = "2", ["ab_test_id"] = "one_ 1" },
            ["_tunables"] = new() { ["balls"] = "9", ["ab_test_id"] = "two" },
            ["abtest_ads"] = new() { ["cap"] = "3" },
        });
        manager.RegisterTestable(late);
        manager.RegisterTestable(late);

        Assert.True(manager.HasReceivedData());
        Assert.Equal(["balls=9,lives=2"], level.Applied);
        Assert.Equal(["cap=3"], ads.Applied);
        // Registering after the data came applies it at once, and a second registration applies it
        // again.
        Assert.Equal(2, late.Applied.Count);
        Assert.Equal(["one_ 1", "two"], manager.takenTests);
        Assert.False(manager.TryGetVariable("abtest_ads", "other", out _));
    }

    [Fact]
    public void A_level_plays_with_its_own_variables_however_often_they_come()
    {
        // The counts are read before any variables arrive, as the base for the comparison.
        int first = BallsOf("level003"), second = BallsOf("level004");
        Tell();
        Assert.Equal((first + 5, second), (BallsOf("level003"), BallsOf("level004")));
        BallsOf("level003");
        // The level was loaded anew with the variables already known, and now they come again. The
        // result must still be 5 more than at first, not 10.
        Tell();
        Assert.Equal(first + 5, Managers.boardManager.ballCount);

        int BallsOf(string level)
        {
            _game.Host.Scenes.LoadNow(level);
            return Managers.boardManager.ballCount;
        }

        static void Tell() => SharedManagers.abTestManager.OnGetUserResourcesDiffResult(new() { ["level003_tunables"] = new() { ["shot_count_additive"] = "5" } });
    }

    [Fact]
    public void Texts_become_settings_or_leave_them_alone()
    {
        int whole = 4;
        float real = 2f;
        bool flag = false;
        // A text that is no number returns false and leaves the 4 untouched.
        Assert.False(ABTestManager.TryConvertValueAbsolute("x", ref whole, 0));
        Assert.Equal(4, whole);
        // 4 - 10 is -6, which the last argument, a lower limit, lifts to 1.
        Assert.True(ABTestManager.TryConvertValueAdditive("-10", ref whole, 1));
        Assert.Equal(1, whole);
        Assert.True(ABTestManager.TryConvertValueAbsolute("3", ref whole, 0));
        // 3 * 0.5 = 1.5 becomes the whole number 2.
        Assert.True(ABTestManager.TryConvertValueMultiplier("0.5", ref whole, 0));
        Assert.Equal(2, whole);
        whole = 12;
        // 12 * 1.5 = 18 becomes 20, as the last argument asks for a multiple of 5.
        Assert.True(ABTestManager.TryConvertValueMultiplier("1.5", ref whole, 0, 5));
        Assert.Equal(20, whole);
        // 2 * 0.25 = 0.5 is lifted to the lower limit of 1.
        Assert.True(ABTestManager.TryConvertValueMultiplier("0.25", ref real, 1f));
        Assert.Equal(1f, real);
        Assert.True(ABTestManager.TryConvertValueAbsolute("TRUE", ref flag));
        Assert.True(flag);
    }
}
