/*
 * Puts the question about the year of birth through ZibRevSDKManager and checks what
 * PlayerConsent.Current then allows, at once and after a restart. A test gives the player's answer
 * to StartAnew or the "answers.privacy" setting, initialises the manager with the helper Start,
 * and poses the question with Ask, which lets the host run for a moment so that the callback can
 * arrive. A further _services.Start() plays the next launch; the manager has to be fetched and
 * initialised again after it. Some tests move the clock or write privacy.json by hand first, to
 * reach states that no answer given now would leave.
 */
using Zonkle.Services.ZibSdk;

namespace Zonkle.Services.Tests.ZibSdk;

/// <summary>The player's year of birth and consent, from the question to what everybody may ask.</summary>
public sealed class ConsentTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test and each data row, so no answer,
    /// clock or file passes from one case to another.
    /// </summary>
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    /// <summary>
    /// The years 1990 and 2016 lie 26 apart but the ages told only 13, so GetUserAge is no plain
    /// difference of years. The word "any" after the year costs the fitting advertisements and
    /// leaves compliance as it is.
    /// </summary>
    [Theory]
    [InlineData("1990", true, 25, true)]
    [InlineData("1990 any", true, 25, false)]
    [InlineData("2016", false, 12, false)]
    public void An_answer_holds_everywhere_and_for_good(string answer, bool isCompliant, int age, bool hasFittingAds)
    {
        _services.StartAnew(answer);
        ZibRevSDKManager manager = Start();
        // Until the question has been put, the manager calls the player compliant although nothing
        // has been seen or accepted yet.
        Assert.True(manager.IsAgeCompliant());
        Assert.False(manager.HasSeenAgeGate() || manager.IsATTAccepted() || manager.GetThirdPartyTargetedAdsEnabled());
        int answers = Ask(manager);
        Assert.Equal(1, answers);
        Assert.Equal((isCompliant, age, hasFittingAds), (manager.IsAgeCompliant(), manager.GetUserAge(), manager.GetThirdPartyTargetedAdsEnabled()));
        Assert.True(manager.HasSeenAgeGate() && manager.IsAgeGateFlowComplete);
        Assert.Equal(isCompliant, manager.IsSettingsUIInteractable());

        _services.Start();
        manager = Start();
        // The callback has to come once after a restart too, or a caller that waits for it would
        // hang although the answer is long known.
        Assert.Equal(1, Ask(manager));
        Assert.Equal(isCompliant, manager.IsAgeCompliant());
        Assert.Equal(hasFittingAds, PlayerConsent.Current.WantedFittingAds);
    }

    [Fact]
    public void Whoever_asks_hears_of_it_also_when_no_library_could_start()
    {
        _services.Host.Scenes.Create("RevSDK", _services.Host.Scenes.Survivors);
        ZibRevSDKManager manager = ZibRevSDKManager.Instance;
        // InitZibRevSDK is not called in this test, yet the callback must come and the flow must
        // count as complete.
        Assert.Equal(1, Ask(manager));
        Assert.True(manager.IsAgeCompliant() && manager.IsAgeGateFlowComplete);
    }

    /// <summary>Twelve on the last day of the year by his own calendar, and thirteen, for certain, from the next on.</summary>
    [Theory]
    [InlineData("2013", false)]
    [InlineData("2012", true)]
    public void Whoever_has_grown_up_since_his_answer_is_asked_again(string year, bool holds)
    {
        // The moment is built from local time, so the year turns by the player's calendar in
        // whatever time zone the test runs. In 2026 someone born in 2013 may still be twelve (2026
        // - 2013 = 13 is not enough), while 2012 gives 14 and passes.
        _services.Now = new DateTime(2026, 12, 31, 23, 0, 0, DateTimeKind.Local).ToUniversalTime();
        _services.StartAnew(year);
        Ask(Start());
        Assert.Equal(holds, ZibRevSDKManager.Instance.IsAgeCompliant());

        // Two hours later it is one o'clock on 1 January 2027, and 2027 - 2013 = 14 passes as
        // well.
        _services.Now = _services.Now.AddHours(2);
        _services.Start();
        ZibRevSDKManager manager = Start();
        // Growing up alone grants nothing: the child's refusal stands until he has been asked
        // again.
        Assert.Equal((holds, holds), (PlayerConsent.Current.MaySend, PlayerConsent.Current.MaySaveOnline));
        ServiceSettings.Set("answers.privacy", year + " any");
        Ask(manager);
        Assert.True(manager.IsAgeCompliant() && manager.IsSettingsUIInteractable() && PlayerConsent.Current.MaySaveOnline);
        // The new answer with "any" counts only where the question is put again. Born in 2013, he
        // is asked and now refuses to send; born in 2012, he is not asked, and his first consent
        // stays.
        Assert.Equal((holds, holds), (PlayerConsent.Current.MaySend, manager.GetThirdPartyTargetedAdsEnabled()));
    }

    /// <summary>In the years between he counts as a child, who is asked nothing.</summary>
    [Theory]
    [InlineData(2018, 2050, 2026, 2040)]
    [InlineData(1990, 2026, 2003, 2026)]
    public void A_wrong_clock_allows_nothing_and_takes_nothing_for_good(int born, int answered, int seen, int now)
    {
        _services.Now = new DateTime(answered, 5, 4, 0, 0, 0, DateTimeKind.Utc);
        _services.StartAnew($"{born}");
        Ask(Start());
        Assert.True(PlayerConsent.Current.MaySend);
        // In the first row he is 32 when he answers in 2050, 8 when seen in 2026 and 22 in 2040.
        // In the second he is 36 in 2026, and in 2003 just 13 by the years, which still counts as
        // a child.
        foreach (int year in (int[])[seen, now])
        {
            _services.Now = new DateTime(year, 5, 4, 0, 0, 0, DateTimeKind.Utc);
            _services.Start();
            ZibRevSDKManager manager = Start();
            // This holds in the second round too: a clock that makes him old enough again does not
            // bring the permission back, only the answer given in Ask does.
            Assert.False(PlayerConsent.Current.MaySend || PlayerConsent.Current.MaySaveOnline);
            ServiceSettings.Set("answers.privacy", year == now ? $"{born}" : "");
            Ask(manager);
            Assert.Equal(year == now, PlayerConsent.Current.MaySend && PlayerConsent.Current.MaySaveOnline);
        }
    }

    [Theory]
    [InlineData(2013, false)]
    [InlineData(2012, true)]
    public void Answers_from_before_the_game_kept_whose_they_were_hold_unless_they_were_a_childs(int born, bool hold)
    {
        // The file has to be there before _services.Start(), and it holds the year and nothing
        // else. Four years on, the answers of the one born in 2013 still do not count as given, so
        // time does not turn a child's answers into valid ones.
        File.WriteAllText(Path.Combine(_services.DataFolder, "services", "privacy.json"), $$"""{ "yearOfBirth": {{born}} }""");
        _services.Now = _services.Now.AddYears(4);
        _services.Start();
        Assert.Equal((hold, hold), (PlayerConsent.Current.IsAnswered, PlayerConsent.Current.MaySaveOnline));
    }

    [Fact]
    public void Who_seems_to_be_born_in_a_thousand_years_is_asked_again()
    {
        _services.StartAnew("1990");
        // A year in the future can be stored, but it does not pass as an answer: the next question
        // is really put, and 1990 from the script replaces it.
        PlayerConsent.Current.CorrectYear(3000);
        Ask(Start());
        Assert.Equal(1990, PlayerConsent.Current.YearOfBirth);
    }

    /// <summary>The child was asked while the clock was years ahead.</summary>
    [Fact]
    public void What_a_child_seemed_to_allow_before_stays_no_when_he_corrects_his_year()
    {
        File.WriteAllText(Path.Combine(_services.DataFolder, "services", "privacy.json"), """{ "yearOfBirth": 2018, "usageSharing": true }""");
        _services.Start();
        Ask(Start());
        // Correcting the year lifts the bar to agreeing, but the usageSharing saved while he was a
        // child must not come alive as consent.
        PlayerConsent.Current.CorrectYear(1990);
        Assert.Equal((true, false), (PlayerConsent.Current.CanAgree, PlayerConsent.Current.MaySend));
    }

    [Fact]
    public void Answers_that_another_program_holds_are_waited_for_and_not_asked_again()
    {
        _services.StartAnew("2018");
        Ask(Start());
        string file = Path.Combine(_services.DataFolder, "services", "privacy.json");
        // FileShare.None keeps the services from opening the answers for as long as the stream is
        // open.
        using (new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            _services.Start();
            // The callback is held back rather than called with a guess, so a locked file is not
            // mistaken for a missing one.
            Assert.Equal(0, Ask(Start()));
            Assert.False(PlayerConsent.Current.IsAnswered);

            // He plays as a child would.
            _services.Run(11f);
            // After eleven more seconds with the file still held he counts as not compliant,
            // unlike a player who simply has not been asked yet.
            Assert.False(ZibRevSDKManager.Instance.IsAgeCompliant());
        }
        // Each call of Ask counts in a variable of its own, so a late callback from the question
        // above cannot raise this count to two.
        Assert.Equal(1, Ask(ZibRevSDKManager.Instance));
        Assert.Equal(2018, PlayerConsent.Current.YearOfBirth);
    }

    [Fact]
    public void Both_switches_are_on_once_he_has_answered_and_stay_as_they_are_set()
    {
        _services.StartAnew("1990");
        Assert.False(Start().GetUsageSharingEnabled() || ZibRevSDKManager.Instance.GetInternalTargetedAdsEnabled());
        Ask(ZibRevSDKManager.Instance);

        ZibRevSDKManager manager = ZibRevSDKManager.Instance;
        int told = 0;
        manager.OnUsageSharingFlagUpdated += () => told++;
        Assert.True(manager.GetUsageSharingEnabled() && manager.GetInternalTargetedAdsEnabled());
        manager.SetUsageSharingEnabled(false);
        // Switching one off raises its event once and leaves the other switch alone.
        Assert.Equal((1, false, true), (told, manager.GetUsageSharingEnabled(), manager.GetInternalTargetedAdsEnabled()));
        _services.Start();
        Assert.False(Start().GetUsageSharingEnabled());
    }

    [Fact]
    public void A_purchase_is_noted_at_its_price_in_dollars_while_the_player_shares_how_he_plays()
    {
        ZibRevSDKManager manager = Start();
        _services.Run(0.1f);
        // The price handed over is 0, yet the journal must show 4.99: the amount is found by the
        // product's id and not taken from the argument.
        manager.LogInAppPurchaseInUsd("869825", 0m, "", "", "", 0, 0, 0, null);
        manager.SetUsageSharingEnabled(false);
        // With sharing switched off the purchase must leave no trace in the journal, not even its
        // id.
        manager.LogInAppPurchaseInUsd("unheard-of", 3m, "", "", "", 0, 0, 0, null);
        string journal = File.ReadAllText(Path.Combine(_services.DataFolder, "services", "journal.txt"));
        Assert.Contains("analytics: purchase 4.99, 869825", journal);
        Assert.DoesNotContain("unheard-of", journal);
    }

    /// <summary>
    /// Fetches Instance anew on each call, because a manager kept from before a restart belongs to
    /// the earlier launch.
    /// </summary>
    private ZibRevSDKManager Start()
    {
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        return ZibRevSDKManager.Instance;
    }

    /// <summary>How many answers come to one question.</summary>
    private int Ask(ZibRevSDKManager manager)
    {
        int answers = 0;
        manager.ShowAgeGatePopup(() => answers++);
        // Only callbacks within this fifth of a second count, so 0 means still waiting and 2 would
        // mean that a caller was told twice.
        _services.Run(0.2f);
        return answers;
    }
}
