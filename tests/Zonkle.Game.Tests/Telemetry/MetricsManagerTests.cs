/*
 * Checks the exact content of the events that MetricsManager sends: the order of their values, the
 * extra events about the player, and the cases in which nothing is sent. Tests begin with Start,
 * which loads an empty scene and hands out a recorder; they then call a sender, run the game for a
 * moment so that the events arrive, and compare the values joined by bars. Two tests look at text
 * instead: the tags of the price and ad tests, and the filter for signs.
 */
using Zonkle.Engine.Json;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Telemetry;
using Zonkle.Services.SdkBridge;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Telemetry;

public sealed class MetricsManagerTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    /// <summary>
    /// Read when the expected text is built, after the run, so the stamp in the event must still
    /// equal the clock at that point. Keep the runs between sending and checking short.
    /// </summary>
    private long Time => _game.Host.Clock.UnixTime;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_event_tells_who_plays_which_round_and_when()
    {
        EventRecorder recorder = Start();
        MetricsManager.SendQZDPCustomEvents("2641", "MAP", "a", "b", "c", "d", null, false);
        MetricsManager.SendErrorData("MIGRATION", "exception", "5");
        _game.Run(0.1f);
        string player = PersistedDataManager.instance.GetPlayerID();
        // The ten values are the round, the player, the level, six from the caller and the time.
        // The null given as the sixth arrives as empty text, and SendErrorData fills just three of
        // the six, hence the four bars after the 5.
        Assert.Equal(
            [$"2641|0|{player}|-1|MAP|a|b|c|d||{Time}", $"2655|0|{player}|-1|MIGRATION|exception|5||||{Time}"], recorder.Events.Select(EventRecorder.ValuesOf));
        JsonMap data = recorder.Events[0];
        // The order of the keys counts as well: eventType, then type and value in turn for 01 to
        // 10, which makes 21 keys.
        Assert.Equal(["eventType", .. Enumerable.Range(1, 10).SelectMany(n => new[] { $"keyType{n:00}", $"keyValue{n:00}" })], data.Keys);
        Assert.All(data.Where(pair => pair.Key.StartsWith("keyType")), pair => Assert.Equal("15", pair.Value));
    }

    [Fact]
    public void All_about_the_player_follows_where_it_is_asked_for_and_nothing_where_tracking_is_off()
    {
        EventRecorder recorder = Start();
        PersistedDataManager.instance.ModifyInventoryItemCount("Boosts", "EggNet", 2);
        // The final true asks for the events about the player, which follow the event itself in a
        // fixed order.
        MetricsManager.SendQZDPCustomEvents("2644", "", "", "", "", "", "", true);
        _game.Run(0.1f);
        Assert.Equal(["2644", "2595", "2596", "2597", "2598", "2599", "2600", "2602", "2603"], recorder.Events.Select(data => data.GetText("eventType")));
        // A count is 1 for eventType plus 2 for each value: 21 means ten values, 17 means eight
        // (2599) and 19 means nine (2603).
        Assert.Equal([21, 21, 21, 21, 21, 17, 21, 21, 19], recorder.Events.Select(data => data.Count));
        string player = PersistedDataManager.instance.GetPlayerID();
        Assert.Equal($"2597|0|{player}|0|0|0|0|0|0||0", EventRecorder.ValuesOf(recorder.Events[3]));
        Assert.Equal($"2599|0|{player}|False|0|0|False||0", EventRecorder.ValuesOf(recorder.Events[5]));
        Assert.StartsWith($"2602|0|{player}|2|0|False|{PersistedDataManager.instance.GetCoinBalance()}|", EventRecorder.ValuesOf(recorder.Events[7]));

        TavrinBridge_Tracking.GetComponent().SetEnabled(false);
        MetricsManager.SendQZDPCustomEvents("2644", "", "", "", "", "", "", true);
        MetricsManager.SendTelemetryForPPAndATT();
        MetricsManager.CaptureWalletDetailsOnAccountMerges("2660", "", "", "", "", "", "");
        _game.Run(0.1f);
        // The list was not cleared, so 9 is still the first batch: none of the three senders added
        // to it once tracking was off.
        Assert.Equal(9, recorder.Events.Count);
    }

    /// <summary>
    /// The outcome hangs on the saved social id: while it is empty nothing is reported, even with a
    /// saved Apple id. Otherwise the second word is NO if it equals the id now logged in, and YES
    /// if it differs.
    /// </summary>
    [Theory]
    [InlineData("", "", null)]
    [InlineData("", "apple", null)]
    [InlineData("same", "", "NA|NO")]
    [InlineData("other", "", "NA|YES")]
    public void Another_account_in_the_place_of_a_saved_one_is_told(string savedSocialId, string savedAppleId, string? reported)
    {
        EventRecorder recorder = Start();
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Run(0.3f);
        MetricsManager.SendIDChange("nobody is logged in", "");
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager social = FacebookManager.GetInstance();
        social.FBLogin("MAP");
        _game.Run(0.5f);
        // Drops what the preparations and the login reported, so that just the call below is
        // judged.
        recorder.Events.Clear();

        MetricsManager.SendIDChange(savedSocialId == "same" ? social.fbUserId! : savedSocialId, savedAppleId);
        _game.Run(0.1f);
        PersistedDataManager saved = PersistedDataManager.instance;
        string[] expected = reported is null ? [] : [$"2659|1|{saved.GetPlayerID()}|{reported}||||{_game.Host.Data.DeviceId}|{social.fbUserId}|{Time}"];
        Assert.Equal(expected, recorder.Events.Select(EventRecorder.ValuesOf));
    }

    [Fact]
    public void Two_players_who_became_one_are_told_as_a_round_of_its_own()
    {
        EventRecorder recorder = Start();
        MetricsManager.CaptureWalletDetailsOnAccountMerges("2660", "12", "40", "a", "b", "", "friend");
        _game.Run(0.1f);
        // The round is given as 1 here, and the caller's first two values stand where other events
        // have the level and their first value.
        Assert.Equal(
            $"2660|1|{PersistedDataManager.instance.GetPlayerID()}|12|40|a|b||{_game.Host.Data.DeviceId}|friend|{Time}",
            EventRecorder.ValuesOf(Assert.Single(recorder.Events)));
        // The 1 belongs to that event alone; the player's own round number stays at 0.
        Assert.Equal(0, MetricsManager.Player.telemetry_rid);
    }

    [Fact]
    public void What_the_player_agreed_to_is_told_in_the_words_that_the_servers_know()
    {
        EventRecorder recorder = Start();
        MetricsManager.SendTelemetryForPPAndATT();
        _game.Run(0.1f);
        // This event has a layout of its own: the player comes eighth, after the answers, and not
        // second.
        Assert.Equal(
            $"4300|COPPA - N|Opt-Out - Y|3rd Party Ads Opt Out - Y|Consent PopUp Shown - N|||N/A|{PersistedDataManager.instance.GetPlayerID()}|0|{Time}",
            EventRecorder.ValuesOf(Assert.Single(recorder.Events)));
    }

    [Fact]
    public void Tests_that_the_player_takes_part_in_are_told_in_one_word_each()
    {
        Start();
        SharedManagers.abTestManager.OnGetUserResourcesDiffResult(new()
        {
            ["abtest_ads"] = new() { [ABTestManager.ABTestIDTag] = "one_ 1" },
            ["abtest_tvx"] = new() { [ABTestManager.ABTestIDTag] = "two" },
        });
        // An underscore joins the tags, so those inside a tag are removed, and spaces too: "one_
        // 1" becomes "one1".
        Assert.Equal("one1_two", MetricsManager.Round.telemetry_abti);
    }

    /// <summary>
    /// Each sign turns into one space and nothing is merged or trimmed, so the length stays the
    /// same: the comma, the space, the é and the exclamation mark after the y give four spaces.
    /// Hyphens and digits stay.
    /// </summary>
    [Theory]
    [InlineData("a-b  9", "a-b  9")]
    [InlineData("x\ny, é!", "x y    ")]
    public void Texts_can_be_freed_of_signs(string text, string filtered) => Assert.Equal(filtered, MetricsManager.FilterString(text));

    /// <summary>
    /// The recorder is made after the load, so the events of starting up are not in its list. The
    /// player's id must exist by then, because the expected lines contain it.
    /// </summary>
    private EventRecorder Start()
    {
        _game.Load("empty");
        _game.Run(0.1f);
        Assert.NotEmpty(PersistedDataManager.instance.GetPlayerID());
        return new EventRecorder();
    }
}
