/*
 * Checks the settings on the map and what hangs on them: consent, age, accounts, help and legal
 * pages, reminders, links from outside and the place of displays around a cut-out. The tests run a
 * whole TestGame and set its surroundings through ServiceSettings, tunables, Platform or the first
 * start, usually before the map is loaded. OpenSettings brings the game to the open dialog, and
 * Find fetches whatever component is in the scenes at that moment. Actions take effect over
 * frames, so a Run often has to stand between a press and the next look. Results are read from the
 * widgets, the stored preferences or what SilentDisplay recorded.
 */
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Json;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Map;
using Zonkle.Screens.Practice;
using Zonkle.Screens.Settings;
using Zonkle.Services.Local;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Game.Tests.Settings;

public sealed class SettingsTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// The display opens no real page or notice; it keeps them in OpenedAddresses and Notices,
    /// where the tests read them.
    /// </summary>
    private SilentDisplay Display => (SilentDisplay)_game.Host.Display;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_choice_counts_at_once_and_shows_in_the_open_settings()
    {
        GUIMetaMapPauseMenuDialog settings = OpenSettings();
        Assert.EndsWith(": Yes", settings.usageSharingStatusText.Text);

        settings.OnUsageSharingButtonRelease();
        _game.Run(0.1f);
        Find<YesNoChoice>().OnNoButtonRelease();
        // The answer has to reach the stored value, the tracking bridge and the open dialog's
        // text. The line on targeting stays at Yes, as the two choices are separate.
        Assert.Equal("False", Platform.ReadDataFromRegistry("TavrinTracking", ""));
        Assert.False(TavrinBridge_Tracking.GetComponent().IsEnabled());
        Assert.EndsWith(": No", settings.usageSharingStatusText.Text);
        Assert.EndsWith(": Yes", settings.qzPlayerTarggetingText.Text);
        // The first dialog must have closed before the next is opened, or Find could still meet
        // its YesNoChoice.
        Find<GUIUsageSharingDialog>().OnCloseRelease();
        _game.Run(0.5f);

        settings.OnQZPlayerTargetingButtonRelease();
        _game.Run(0.1f);
        Find<YesNoChoice>().OnNoButtonRelease();
        Assert.EndsWith(": No", settings.qzPlayerTarggetingText.Text);
    }

    /// <summary>The player's choice on another computer may come while the settings are open.</summary>
    [Fact]
    public void The_switches_for_music_and_sounds_say_what_is_heard()
    {
        GUIMetaMapPauseMenuDialog settings = OpenSettings();
        // Changes the preference behind the dialog's back. Music is now off, so the press turns it
        // on again; a button that went by its own old state would end the other way round. Sound
        // wasn't changed, so its press turns it off.
        Preferences.Toggle(Preferences.enableMusic);
        _game.Press(settings.musicBtn);
        _game.Press(settings.sfxBtn);
        Assert.Equal((true, false), (Preferences.GetPreference(Preferences.enableMusic), Preferences.GetPreference(Preferences.enableSound)));
        Assert.Equal((true, false), (settings.musicBtn.IsOn, settings.sfxBtn.IsOn));
    }

    [Fact]
    public void A_wrong_year_of_birth_is_corrected_in_the_account_and_the_open_settings_follow()
    {
        // The player is made a child before the settings open, so they begin in their restricted
        // form: no targeting, no usage sharing button.
        PlayerConsent.Current.CorrectYear(2018);
        GUIMetaMapPauseMenuDialog settings = OpenSettings();
        // Kept for the end of the test: after growing up and becoming a child again, the panel
        // must return to this height.
        float height = settings.panel.Size.Y;
        Assert.False(settings.playerTargetingLabel.Interactable || settings.usageSharingButton.Node.ActiveSelf);
        Assert.All([settings.qzPlayerTarggetingText, settings.thirdPartyText], status => Assert.EndsWith(": No", status.Text));

        settings.OnAccountSettingButtonRelease();
        var account = Find<GUIAccountInfoDialog>();
        _game.Run(0.1f);
        Assert.Equal(("2018", false), (account.yearOfBirthText.Text, account.facebookButton.Node.ActiveSelf));
        CorrectTo(1990);
        Assert.Equal(("1990", true), (account.yearOfBirthText.Text, account.facebookButton.Node.ActiveSelf));
        Assert.True(settings.playerTargetingLabel.Interactable && settings.usageSharingButton.Node.ActiveSelf);
        // What a child has answered agrees to nothing.
        Assert.All([settings.usageSharingStatusText, settings.qzPlayerTarggetingText, settings.thirdPartyText], status => Assert.EndsWith(": No", status.Text));

        // Lets the login succeed without asking. Going back to 2018 afterwards must end that
        // login, and not only hide its button.
        ServiceSettings.Set("answers.friends", "login");
        account.OnFBButtonRelease();
        _game.Run(0.1f);
        Assert.True(FacebookManager.IsFBLoggedIn());
        CorrectTo(2018);
        Assert.False(FacebookManager.IsFBLoggedIn());
        Assert.Equal(height, settings.panel.Size.Y);
        Assert.EndsWith(": No", settings.thirdPartyText.Text);

        void CorrectTo(int year)
        {
            account.OnYearOfBirthRelease();
            _game.Run(0.1f);
            YearOfBirthForm form = Find<YearOfBirthForm>();
            // The tape is set one year short and moved on by a real press, so the path a player's
            // finger takes is covered: 1989, then Later, gives 1990.
            form.cake.tape.ShowYear(year - 1);
            _game.Press(form.cake.tape.Later);
            form.OnContinueClicked();
            _game.Run(0.5f);
        }
    }

    [Fact]
    public void The_account_says_what_each_of_its_buttons_is_for()
    {
        OpenSettings().OnAccountSettingButtonRelease();
        var account = Find<GUIAccountInfoDialog>();
        _game.Run(1f);
        Button games = account.googlePlayGamesButton.Require<Button>();
        // The player is signed in to the games service by now, so the first press signs out and
        // hides the achievements. The second signs in and brings them back.
        _game.Press(games);
        Assert.Equal(("Connect", "Collect achievements", false), (account.facebookButtonText.Text, account.googlePlayGamesText.Text, account.achievementsButton.ActiveSelf));
        _game.Press(games);
        _game.Run(1f);
        Assert.Equal(("Sign out", true), (account.googlePlayGamesText.Text, account.achievementsButton.ActiveSelf));
        _game.Press(account.OnAchievementsRelease);
        Assert.NotNull(Find<PennantSheet>());
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("http://localhost:1", false)]
    public void The_first_screen_says_that_nothing_is_sent_where_that_is_true(string server, bool isSaid)
    {
        // The first start has to be prepared, and the server set, before the map loads, since the
        // welcome form appears with it.
        _game.StartAnew();
        ServiceSettings.Set("trackingServer", server);
        _game.Load("metamap");
        _game.Run(1f);
        // The note may be inactive, which is the very thing tested, so the search must include
        // inactive nodes; without that it would give null in the second case.
        Assert.Equal(isSaid, Find<WelcomeForm>().Node.GetBelow<NothingSentNote>(includeInactive: true)!.Node.ActiveSelf);
    }

    /// <summary>
    /// Both cases add up to three notches, 3 × 1 and 24 × 0.125, and so to three years. Parts of a
    /// notch must be gathered over frames: rounding each up would give 24 years, dropping them
    /// none.
    /// </summary>
    [Theory]
    [InlineData(1f, 3)]
    [InlineData(0.125f, 24)]
    public void A_touchpad_turns_the_year_of_birth_no_faster_than_a_wheel(float notches, int frames)
    {
        _game.StartAnew();
        _game.Load("metamap");
        _game.Run(1f);
        BirthdayCake cake = Find<WelcomeForm>().cake;
        int year = cake.Year;
        for (int i = 0; i < frames; i++)
        {
            _game.Host.Service<InputState>().Scroll(notches);
            _game.Run(1f / 60f);
        }
        Assert.Equal(year + 3, cake.Year);
    }

    [Fact]
    public void The_help_desk_can_read_who_asks()
    {
        ServiceSettings.Set("helpAddress", "https://help.example");
        OpenSettings().OnHelpButtonRelease();
        string address = Assert.Single(Display.OpenedAddresses).AbsoluteUri;
        Assert.Contains("/en/zonkle/zonkle-twomp-mobile/5?platform=android-tablet&tpgid=zonkle-twomp-mobile&tptk=", address);

        // Derives the key as the game must have done: the secret's bytes followed by the salt's,
        // hashed with MD5 twenty times. Of the 16 bytes the first eight are the key and the last
        // eight the start vector for CBC.
        byte[] seed = [.. Encoding.UTF8.GetBytes(ServiceSettings.Get("helpTokenSecret")), .. Convert.FromHexString(ServiceSettings.Get("helpTokenSalt"))];
        for (int i = 0; i < 20; i++) seed = MD5.HashData(seed);
        using var des = DES.Create();
        des.Key = seed[..8];
        // The token is the last parameter of the address, so what follows its name is the whole
        // value. It is Base64 and escaped for the address, and must be unescaped before it is
        // decoded.
        byte[] token = Convert.FromBase64String(Uri.UnescapeDataString(address.Split("tptk=")[1]));
        // A Linux system without OpenSSL's old ciphers opens the page all the same.
        if (Record.Exception(() => des.CreateEncryptor()) is CryptographicException)
        {
            Assert.Empty(token);
            return;
        }
        JsonText.TryParseMap(Encoding.UTF8.GetString(des.DecryptCbc(token, seed[8..])), out JsonMap? facts);
        // The order of the names is compared, too, and the values must be texts, even the age and
        // the number of purchases.
        Assert.Equal(
            ["customerID", "fbID", "language", "deviceName", "deviceModel", "deviceOSVersion", "clientVersion", "lifetimePurchaseCount", "level", "age"], facts!.Keys);
        Assert.All(facts.Values, value => Assert.IsType<string>(value));
        Assert.Equal(("level000", "25", ""), (facts["level"], facts["age"], facts["fbID"]));
    }

    [Fact]
    public void Without_a_site_the_game_shows_pages_of_its_own()
    {
        GUIMetaMapPauseMenuDialog settings = OpenSettings();
        // No help address is set yet, so the button opens a page inside the game, which the back
        // key closes.
        settings.OnHelpButtonRelease();
        Assert.EndsWith("4, 5, 6, 8, 10, 12.", Find<HelpPage>().boosts.Text);
        _game.PressBack();
        Assert.Null(Find<HelpPage>());
        // Without a legal address each of the two asks a question inside the game. It is answered
        // and given time to close, so that the next Find meets the new dialog.
        foreach (Action open in (Action[])[settings.OnTermsOfServiceRelease, settings.OnPrivacyPolicyRelease])
        {
            open();
            Find<YesNoDialog>().UI_YesPressed();
            _game.Run(0.5f);
        }
        Assert.Empty(Display.OpenedAddresses);

        settings.OnAccountDeleteButtonRelease();
        _game.Run(1f);
        Button more = Find<GUIDeleteWarningDialog>().Node.GetAllBelow<Button>().First(static button => button.Node.Name == "More");
        _game.Press(more);
        _game.Run(1f);
        Find<YesNoDialog>().UI_YesPressed();
        _game.Run(1f);
        Assert.Empty(Display.OpenedAddresses);
        // The address is set while the warning is still open. The same button now leads outside,
        // which shows that the setting is read at the press and not when the dialog opens.
        ServiceSettings.Set("helpAddress", "https://help.example");
        _game.Press(more);
        Assert.EndsWith("/help/account/close-qz-account/", Assert.Single(Display.OpenedAddresses).AbsoluteUri);
        // Cleared so that Single sees only the page opened next.
        Display.OpenedAddresses.Clear();

        ServiceSettings.Set("legalAddress", "https://legal.example");
        settings.OnTermsOfServiceRelease();
        Assert.StartsWith("https://legal.example/", Assert.Single(Display.OpenedAddresses).AbsoluteUri);
    }

    /// <summary>
    /// At 441 dots per inch, 1080 × 1920 pixels have a diagonal of about 5 inches, a phone. With 0
    /// there is nothing to divide by, and the pixels alone make it a tablet.
    /// </summary>
    [Theory]
    [InlineData(0f, true)]
    [InlineData(441f, false)]
    public void A_screen_that_tells_no_size_is_judged_by_its_pixels(float dotsPerInch, bool isTablet) =>
        Assert.Equal(isTablet, QuindleActivate.IsTablet(1080, 1920, dotsPerInch));

    [Fact]
    public void The_plain_help_page_gets_the_players_id_as_data()
    {
        _game.UseTunables(data => data.Parent!["quindleEnabled"] = "false");
        ServiceSettings.Set("helpAddress", "https://help.example");
        OpenSettings();
        // The characters that would begin a new parameter or another path arrive escaped: & as
        // %26, = as %3D and / as %2F. The dots need no escaping. OriginalString gives the address
        // as it was built, before Uri puts it into its normal form.
        WebPages.OpenHelp("a&b=c/../d");
        Assert.EndsWith("/mobile-faq/zonkle-mobile?rwkid=a%26b%3Dc%2F..%2Fd", Assert.Single(Display.OpenedAddresses).OriginalString);
    }

    [Fact]
    public void Reminders_need_the_systems_leave_where_it_gives_none_by_itself()
    {
        _game.UseTunables(data => data["notifcationpermissiondialog"] = new JsonObject { ["enableFeature"] = "true", ["level_name"] = "level005" });
        // The preference says yes while the system has given no permission, so the switch must
        // show off and the preference be taken back when the dialog opens.
        Preferences.SetPreference(Preferences.getLivesNotifications, true);
        ServiceSettings.Set("notificationPermission", "missing");
        ServiceSettings.Set("answers.notifications", "deny");
        OpenSettings().OnNotificationsButtonRelease();
        _game.Run(0.1f);
        CheckBox lives = Find<ReminderSwitch>().Node.Require<CheckBox>();
        Assert.False(lives.IsOn || Preferences.GetPreference(Preferences.getLivesNotifications));

        var levels = SharedManagers.Find<GUICheckPostNotificationDialog>();
        // Opening the reminders hasn't used up the question before level005. The refused click
        // below does: the system has then been asked, and the level no longer needs to.
        Assert.True(levels.IsRequiredNotificationPermissionDialogInLevel("level005"));
        lives.Click();
        _game.Run(0.1f);
        Assert.False(lives.IsOn || Preferences.GetPreference(Preferences.getLivesNotifications));
        Assert.False(levels.IsRequiredNotificationPermissionDialogInLevel("level005"));
        Find<YesNoDialog>().UI_YesPressed();

        ServiceSettings.Set("answers.notifications", "allow");
        // The same switch works once the system agrees, so an earlier refusal doesn't lock it.
        lives.Click();
        _game.Run(0.1f);
        Assert.True(lives.IsOn && Preferences.GetPreference(Preferences.getLivesNotifications));
    }

    [Fact]
    public void Who_stays_away_is_invited_back_while_the_game_is_out_of_sight()
    {
        _game.Load("metamap");
        _game.Run(1f);
        // Reminders aren't switched on yet, so leaving plans nothing.
        _game.Host.NotifyPause(true);
        Assert.Empty(LocalNotificationScheduler.GetWaits(NotificationCategory.Reactivation));
        _game.Host.NotifyPause(false);

        Preferences.SetPreference(Preferences.getLivesNotifications, true);
        // Losing the focus and being paused can both happen in one absence. The second must not
        // double the plan, which stays at 3, 7 and 21 days in seconds.
        foreach (Action leave in (Action[])[() => _game.Host.NotifyFocus(false), () => _game.Host.NotifyPause(true)])
        {
            leave();
            Assert.Equal([259200, 604800, 1814400], LocalNotificationScheduler.GetWaits(NotificationCategory.Reactivation));
        }
        _game.Now = _game.Now.AddDays(3);
        _game.Run(0.1f);
        Assert.Equal("The tide is right. One more shot?", Assert.Single(Display.Notices));
        Assert.Equal("", LocalNotificationManager.GetLocalizedNotificationText(NotificationCategory.Reactivation));

        // The computer sleeps for some weeks.
        _game.Now = _game.Now.AddDays(30);
        _game.Run(0.1f);
        Assert.Equal("The crew misses its captain!", Assert.Single(Display.Notices.Skip(1)));

        _game.Host.NotifyPause(false);
        _game.Host.NotifyFocus(true);
        Assert.Empty(LocalNotificationScheduler.GetWaits(NotificationCategory.Reactivation));

        // Without permission the system shows nothing.
        ServiceSettings.Set("notificationPermission", "missing");
        // Leaving again with the permission gone: three days later the count still stands at the
        // two notices from before.
        _game.Host.NotifyPause(true);
        _game.Now = _game.Now.AddDays(3);
        _game.Run(0.1f);
        Assert.Equal(2, Display.Notices.Count);
    }

    [Fact]
    public void A_link_is_followed_on_the_map_if_the_game_knows_it()
    {
        // The links are judged by what the controller writes to the log, so verbose output must be
        // on.
        ZDebug.IsVerbose = true;
        ServiceSettings.Set("answers.friends", "login");
        OpenSettings();
        // Two of the six are followed: the first, whose parameter is unescaped to "a b", and the
        // second with the other scheme. A foreign scheme, an unknown command, a path with dots and
        // plain text leave no line.
        foreach (string link in (string[])["reduzir://facebook/a%20b", "reduzir-android://testlink", "other://facebook", "reduzir://Quit", "reduzir://../facebook", "no link"])
        {
            // One link at a time, with a second for the game to pick it up before the next is
            // left.
            LocalDeepLinks.Leave(_game.DataFolder, link);
            _game.Run(1f);
        }
        Assert.Equal(["LoginToFacebook with param a b", "TestDeepLink with param "], _game.Written.Where(entry => entry.Text.Contains("DeepLinkController::")).Select(entry => entry.Text.Split("::")[^1]));

        // The link has begun a login, which the open settings follow.
        Assert.Contains(PersistedDataManager.instance.GetFBID()!, Find<GUIMetaMapPauseMenuDialog>().userIdText.Text);

        // In a level nothing opens over the board.
        _game.Load("level000");
        // The link isn't lost in the level: the count stays at 2 there and becomes 3 once the map
        // is back.
        LocalDeepLinks.Leave(_game.DataFolder, "reduzir://testlink");
        _game.Run(1f);
        Assert.Equal(2, _game.Written.Count(entry => entry.Text.Contains("DeepLinkController::")));
        _game.Load("metamap");
        _game.Run(1f);
        Assert.Equal(3, _game.Written.Count(entry => entry.Text.Contains("DeepLinkController::")));
    }

    [Fact]
    public void A_link_that_begins_the_first_start_waits_for_its_questions_and_the_first_level()
    {
        _game.StartAnew();
        // Left before the map loads, as when the link itself starts the game. No answer is set for
        // the login here, so following the link would show as a PracticeSheet.
        LocalDeepLinks.Leave(_game.DataFolder, "reduzir://facebook");
        _game.Load("metamap");
        _game.Run(3f);
        Assert.Null(Find<PracticeSheet>());

        Find<WelcomeForm>().OnContinueClicked();
        // Looks in every frame until the game leaves the map by itself, for ten seconds at most,
        // so a sheet that appears only briefly is noticed, too.
        for (int i = 0; i < 600 && _game.Host.Scenes.CurrentName == "metamap"; i++)
        {
            _game.Run(1f / 60f);
            Assert.Null(Find<PracticeSheet>());
        }
        _game.Load("metamap");
        _game.Run(3f);
        Assert.NotNull(Find<PracticeSheet>());
    }

    [Fact]
    public void Displays_keep_away_from_a_cut_out()
    {
        // 80 pixels of 2400 on a display 1600 units high are 80 × 1600 / 2400 = 53.3, given as
        // whole units.
        Assert.Equal(53, KiwuSafeAreaContainer.ToUnits(80, 1600f, 2400));
        // Must be measured before the device with the inset is put in use. The second call loads
        // the map anew, and the displays then take their places with the inset.
        Vector3 free = PlaceOfStars();
        Platform.Use(new TestDevice { SafeInsetTop = 80 });
        Assert.Equal(80f, free.Y - PlaceOfStars().Y, 0.01f);
        // Some displays aren't there yet, and take their places later.
        Assert.Empty(_game.Problems);

        Vector3 PlaceOfStars()
        {
            OpenSettings();
            return Find<MetaMapHUD>().Node.GetBelow<Anchor>(includeInactive: true)!.Node.LocalPosition;
        }
    }

    [Fact]
    public void The_system_is_asked_for_reminders_before_a_certain_level()
    {
        ServiceSettings.Set("notificationPermission", "missing");
        ServiceSettings.Set("answers.notifications", "deny");
        // One level earlier the intro comes at once, which shows that the question belongs to
        // level005.
        _game.Load("level004", withIntro: true);
        _game.Run(0.5f);
        Assert.NotNull(Find<GUIIntroDialog>());

        _game.Load("level005", withIntro: true);
        _game.Run(0.5f);
        Assert.Null(Find<GUIIntroDialog>());
        // The first dialog leads to the system's question, which is answered with deny. The
        // refusal is stored as "0" and a second dialog follows; the intro waits for that one as
        // well.
        Find<YesNoDialog>().UI_YesPressed();
        _game.Run(0.5f);
        Assert.Equal("0", Platform.ReadDataFromRegistry("Completed_Level_Permission_Check", ""));
        Assert.Null(Find<GUIIntroDialog>());
        Find<YesNoDialog>().UI_YesPressed();
        Assert.NotNull(Find<GUIIntroDialog>());

        // The same level again: the stored refusal keeps the question from coming back.
        _game.Load("level005", withIntro: true);
        _game.Run(0.5f);
        Assert.NotNull(Find<GUIIntroDialog>());
    }

    /// <summary>
    /// Gives null when there is no such component, in spite of the return type. The tests that
    /// expect a dialog to be absent rely on this.
    /// </summary>
    private T Find<T>() where T : Component => _game.Host.Scenes.FindComponent<T>()!;

    private GUIMetaMapPauseMenuDialog OpenSettings()
    {
        // Loads the map anew on each call, so dialogs found before are out of date afterwards.
        // Levels are won first, and the map gets three seconds to settle before the dialog is
        // asked for.
        TestGame.WinLevels(3, opensNext: false);
        _game.Load("metamap");
        _game.Run(3f);
        Find<MetaMapUIController>().ShowPauseMenuDialog();
        return Find<GUIMetaMapPauseMenuDialog>();
    }
}
