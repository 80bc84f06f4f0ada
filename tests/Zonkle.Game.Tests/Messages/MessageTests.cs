/*
 * Plays through the life of a letter between friends: writing it into the practice friends' file,
 * loading it, filtering what is offered, accepting it in the message centre and sending requests
 * through the friend selector. Inbox builds letters, WriteFriends stores them with a logged-in
 * player, and Start loads a scene and opens the services so that the mail arrives. The tests then
 * move the clock by setting _game.Now and the frames by _game.Run, which are separate, and look at
 * the managers, dialogs and files. TakeLives matters in most gift tests, because hearts are
 * offered only while the player has room for them.
 */
using Zonkle.Engine;
using Zonkle.Engine.Content;
using Zonkle.Engine.Json;
using Zonkle.Engine.Time;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Map;
using Zonkle.Screens.Messages;
using Zonkle.Services.ZibSdk;
using static Zonkle.Services.MessageData;

namespace Zonkle.Game.Tests.Messages;

/// <summary>Mail from the practice friends: what is offered, taken and answered, and whom the player writes to.</summary>
public sealed class MessageTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    /// <summary>
    /// The map tests load "metamap", so the real scene is copied into this game's own content
    /// folder before any test runs.
    /// </summary>
    public MessageTests() => File.Copy(Path.Combine(ContentFolder.Find(), "scenes/metamap.json"), Path.Combine(_game.Host.Content.Folder, "scenes/metamap.json"));

    private static MessageManager Mail => MessageManager.instance!;

    private static MessageLimitManager Limits => MessageLimitManager.instance!;

    /// <summary>
    /// Looked up afresh on each use, so it follows restarts and newly opened dialogs. It is null
    /// while no message centre is open, which some tests assert in spite of the exclamation mark.
    /// </summary>
    private MessageCenterDialog MessageCenter => _game.Host.Scenes.FindComponent<MessageCenterDialog>()!;

    private FriendSelectorDialog Selector => _game.Host.Scenes.FindComponent<FriendSelectorDialog>()!;

    /// <summary>
    /// The practice service's whole memory: the friends, the inbox and the outbox. Tests read it
    /// back to see what was really sent or removed.
    /// </summary>
    private string FriendsFile => Path.Combine(_game.DataFolder, "services", "friends.json");

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The filter returns the messages it sorts out, not those it keeps. "late" is 169 hours old,
    /// past the limit of 7 days or 168 hours. Of the other five requests, 10 to 6 hours old, the
    /// cap of 3 keeps "0", "1" and "2", so "3" and "4" come back. The gift of 1000 hours ago is not
    /// among them, so the huge limit must not overflow when it is turned into a time.
    /// </summary>
    [Fact]
    public void Of_too_many_messages_the_newest_go_unseen()
    {
        Start();
        Limits.messageCaps["RequestLife"] = 3;
        Limits.messageExpirations["RequestLife"] = 7;
        // Meant as "never".
        Limits.messageExpirations["GrantLife"] = int.MaxValue;
        MessageData[] inbox = [Message("late", RequestType.RequestLife, hoursAgo: 7 * 24 + 1), .. Enumerable.Range(0, 5).Select(i => Message($"{i}", RequestType.RequestLife, hoursAgo: 10 - i)), Message("crew", RequestType.GrantCrew), Message("gift", RequestType.GrantLife, hoursAgo: 1000)];
        Assert.Equal(["late", "3", "4", "crew"], Limits.ApplyHardMessageFilter(inbox).Select(message => message.messageID));
    }

    [Fact]
    public void Gifts_are_offered_as_far_as_they_are_needed()
    {
        Start(Inbox("GrantLife:greta", "GrantLife:greta", "GrantLife:finn", "ReturnLife:juno", "RequestLife:theo"));
        Limits.messagesPerFriendDaily["GrantLife"] = 1;
        // With all lives full no heart is offered, only the request, though five letters have
        // come.
        Assert.Equal(["RequestLife"], Offered());
        TakeLives(2);
        // Two hearts missing make room for two gifts out of four.
        Assert.Equal(["GrantLife", "GrantLife", "RequestLife"], Offered().Order());
        // Asking twice must give the same answer in the same order, so looking does not use up a
        // friend's daily allowance.
        Assert.Equal(Offered(), Offered());

        int lives = LifeManager.instance.GetLifeCount();
        Assert.False(Mail.BulkAcceptMessages([.. Mail.GetFilteredMessages()!.Where(message => message.senderID == "greta")]));
        // One heart from greta is taken and one letter of the five goes. Her second letter stays
        // in the inbox but is no longer offered, since the daily limit for her is 1.
        Assert.Equal(lives + 1, LifeManager.instance.GetLifeCount());
        Assert.Equal(4, Mail.GetIncomingMessageCount());
        int known = 0;
        // Asks the service itself, to see that the accepted letter was removed there and not just
        // from the manager's list.
        SharedManagers.facebookManager.RequestMessages(letters => known = letters.Count, ignoreThrottle: false);
        Assert.Equal(4, known);
        Assert.DoesNotContain("greta", Mail.GetFilteredMessages()!.Select(message => message.senderID));
        string file = Path.Combine(_game.DataFolder, "messageLimitData.xml");
        Assert.Contains("""<DataEntry requestTypeString="GrantLife" friendID="greta" value="1" />""", File.ReadAllText(file));

        // Neither another run nor another look brings back what was taken; a day later everybody may give again.
        _game.Start();
        // The friends' file already exists, so this call keeps it and loads the four letters that
        // are left. The limit is then set again, because the restart made new managers.
        Start();
        Assert.Equal(4, Mail.GetIncomingMessageCount());
        Limits.messagesPerFriendDaily["GrantLife"] = 1;
        Assert.DoesNotContain("greta", Mail.GetFilteredMessages()!.Select(message => message.senderID));
        // More than a day later the saved count for greta no longer holds her second letter back.
        _game.Now = _game.Now.AddHours(25);
        TakeLives(5);
        Assert.Contains("greta", Mail.GetFilteredMessages()!.Select(message => message.senderID));

        // Hearts that came by themselves meanwhile leave room for one.
        MessageData[] gifts = [.. Mail.GetFilteredMessages()!.Where(message => MessageManager.IsMessageGrant(message.requestType))];
        // The gifts were picked while five hearts were missing, but now there is room for one.
        // Accepting the whole list must take only one letter, from 4 to 3, and leave the others
        // for later.
        TakeLives(1);
        Mail.BulkAcceptMessages(gifts);
        Assert.Equal(3, Mail.GetIncomingMessageCount());
    }

    /// <summary>
    /// The player is at full lives throughout, so neither gift can be taken; sixty days and a
    /// restart must not make them expire.
    /// </summary>
    [Fact]
    public void Hearts_wait_however_long_the_player_has_no_room_for_them()
    {
        Start(Inbox("GrantLife:greta", "ReturnLife:juno"));
        _game.Now = _game.Now.AddDays(60);
        _game.Start();
        Start();
        Assert.Equal(2, Mail.GetIncomingMessageCount());
    }

    [Fact]
    public void A_heart_is_taken_once_even_if_the_program_is_killed_before_its_letter_is_gone()
    {
        Start(Inbox("GrantLife:greta"));
        TakeLives(3);
        int lives = LifeManager.instance.GetLifeCount();
        string letters = File.ReadAllText(FriendsFile);
        Mail.BulkAcceptMessages(Mail.GetFilteredMessages()!);
        // Puts the letter back after its heart was counted, which is the state a kill leaves
        // between saving the life and removing the letter.
        File.WriteAllText(FriendsFile, letters);

        _game.Start();
        Start();
        // The life is there once, and the returned letter is recognised and not shown again.
        Assert.Equal((lives + 1, 0), (LifeManager.instance.GetLifeCount(), Mail.GetIncomingMessageCount()));
        // The file differs from the restored text because the leftover letter is now removed for
        // good.
        Assert.NotEqual(letters, File.ReadAllText(FriendsFile));
        _game.Run(3f);
        // Once the letter is gone, the saved note that it was accepted has done its work and is
        // cleared, so the list does not grow.
        Assert.Empty(_game.SaveFile["acceptedRewards"]!.AsArray());
    }

    /// <summary>
    /// Four unusable counter files: no XML at all, a document type with an external entity, the
    /// same type and friend entered twice, and a last reset far in the future with a count of 100.
    /// After each one the gift must still be offered, so no old count may survive and loading may
    /// not fail.
    /// </summary>
    [Theory]
    [InlineData("not xml")]
    [InlineData("""<!DOCTYPE a [<!ENTITY x SYSTEM "file:///etc/passwd">]><MessageCountTracker>&x;</MessageCountTracker>""")]
    [InlineData("""<MessageCountTracker><DataList><DataEntry requestTypeString="GrantLife" friendID="a" value="1" /><DataEntry requestTypeString="GrantLife" friendID="a" value="1" /></DataList></MessageCountTracker>""")]
    [InlineData("""<MessageCountTracker lastResetTimeString="2090-01-01T00:00:00Z"><DataList><DataEntry requestTypeString="GrantLife" friendID="a" value="100" /></DataList></MessageCountTracker>""")]
    public void Counters_that_make_no_sense_start_over(string text)
    {
        // Written before Start, so that the counters find the file when they are loaded.
        File.WriteAllText(Path.Combine(_game.DataFolder, "messageLimitData.xml"), text);
        Start(Inbox("GrantLife:greta"));
        TakeLives(1);
        Assert.Equal(["GrantLife"], Offered());
    }

    /// <summary>
    /// The message is due both with an empty inbox and with a heart that a player with full lives
    /// cannot take. A null text stands for the list being shown instead.
    /// </summary>
    [Theory]
    [InlineData("", 0, "Nothing to accept right now.")]
    [InlineData("GrantLife:greta", 0, "Nothing to accept right now.")]
    [InlineData("GrantLife:greta", 1, null)]
    public void The_message_centre_says_when_there_is_nothing_to_take(string letters, int livesTaken, string? text)
    {
        // Dropping empty entries turns the empty text into no letters, where a plain split would
        // give one letter without a type or sender.
        Start(Inbox(letters.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        TakeLives(livesTaken);
        Mail.ShowMessageCenter("MAP");
        // From the first frame on.
        foreach (float seconds in (float[])[1f / 60f, 0.3f])
        {
            _game.Run(seconds);
            // Checked after the first frame and again later, so that the wrong state does not even
            // flash up while the dialog opens.
            Assert.Equal(text, MessageCenter.list.Node.ActiveSelf ? null : MessageCenter.statusText.Text);
        }
    }

    /// <summary>
    /// Four hearts are missing, so 1 letter gives 1 life, 4 give 4, and 12 still give only 4.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    [InlineData(12)]
    public void Hearts_from_friends_are_taken_however_many_there_are(int letters)
    {
        Start(Inbox([.. Enumerable.Range(0, letters).Select(static i => $"GrantLife:friend-{i}")]));
        TakeLives(4);
        int lives = LifeManager.instance.GetLifeCount();
        Mail.ShowMessageCenter("MAP");
        _game.Run(0.5f);
        // A single letter is ticked in its own row, several through the button that selects them
        // all, so both ways of choosing are covered.
        if (letters == 1) _game.Press(_game.Host.Scenes.FindComponent<MessageCenterRow>()!.checkbox);
        else _game.Press(MessageCenter.selectAllButton);
        _game.Press(MessageCenter.sendButton);
        _game.Run(0.5f);
        Assert.Equal(lives + Math.Min(4, letters), LifeManager.instance.GetLifeCount());
        Assert.Empty(_game.Problems);
    }

    /// <summary>
    /// Goes through the answer twice with the same three letters, first with the sending cancelled
    /// and then with it carried out.
    /// </summary>
    [Fact]
    public void A_request_is_answered_by_accepting_it()
    {
        Start(Inbox("RequestLife:greta", "RequestLife:finn", "RequestCrew:juno"));
        // Unlocks the level from which challenges are enabled, because the test later reads the
        // challenge count "friendsHelped".
        PersistedDataManager.instance.UnlockLevel(SharedManagers.challengeManager.enabledAtLevel);
        Mail.ShowMessageCenter("MAP");
        _game.Run(0.2f);
        // Nothing is ticked when requests are shown, so there is nothing to send yet.
        Assert.False(MessageCenter.sendButton.Interactable);
        _game.Press(MessageCenter.selectAllButton);
        ServiceSettings.Set("answers.friends", "cancel");
        _game.Press(MessageCenter.sendButton);
        // The dialog cannot be closed while the answer to the sending is still awaited.
        Assert.False(MessageCenter.closeButton.Node.ActiveSelf);
        _game.Run(0.2f);
        // A cancelled sending must not use up any letter; all three are still there to be tried
        // again.
        Assert.Equal(3, Mail.GetIncomingMessageCount());
        _game.Press(MessageCenter.confirmButton);
        Assert.Contains(_game.Host.Scenes.FindComponents<MessageCenterRow>(), row => row.friendPic.Sprite == "friend-rabbit");

        // Returning to the list clears the ticks, so everything has to be selected anew before the
        // second try.
        Assert.False(MessageCenter.sendButton.Interactable);
        _game.Press(MessageCenter.selectAllButton);
        ServiceSettings.Set("answers.friends", "send");
        _game.Press(MessageCenter.sendButton);
        _game.Run(0.5f);
        Assert.Equal(0, Mail.GetIncomingMessageCount());
        // One for each answered letter, the crew request included; the cancelled try added
        // nothing.
        Assert.Equal(3, PersistedDataManager.instance.GetChallengeTrackingData("friendsHelped"));
        _game.Press(MessageCenter.confirmButton);
        _game.Run(0.5f);
        // With no letters left, confirming closes the message centre instead of going back to the
        // list.
        Assert.Null(MessageCenter);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Friends_are_asked_unless_they_are_unticked()
    {
        Start();
        Mail.AskForHelp(RequestType.RequestLife, "LIFEBANK");
        _game.Run(0.1f);
        FriendSelectorRow[] rows = [.. _game.Host.Scenes.FindComponents<FriendSelectorRow>()];
        Assert.Equal(8, rows.Count(row => row.checkbox.IsOn));
        // The height of the first row, kept to show later that the rows that match a search move
        // up to it.
        float top = rows.Max(row => row.Node.LocalPosition.Y);
        Selector.searchInput!.Text = "AN";
        Selector.OnSearchTextChanged();
        // No friend's name contains these letters, so every row is hidden.
        Assert.DoesNotContain(rows, row => row.Node.ActiveSelf);
        Selector.searchInput.Text = "h";
        Selector.OnSearchTextChanged();
        // The search ignores case and looks anywhere in the name: "h" finds Hector at the start
        // and Theo in the middle.
        Assert.Equal(["Hector", "Theo"], rows.Where(row => row.Node.ActiveSelf).Select(row => row.friendName).Order());
        Assert.Equal(top, rows.Where(row => row.Node.ActiveSelf).Max(row => row.Node.LocalPosition.Y));

        // Only Theo is unticked. The rows hidden by the search keep their ticks, so seven of the
        // eight friends are still asked.
        rows.Single(row => row.friendID == "theo").checkbox.Click();
        ServiceSettings.Set("answers.friends", "send");
        _game.Press(Selector.sendButton);
        _game.Run(0.2f);
        Assert.True(Selector.confirmButton.Node.ActiveSelf);
        JsonText.TryParseMap(File.ReadAllText(FriendsFile), out JsonMap? kept);
        Assert.Equal(7, kept!.GetList("outbox")!.OfType<JsonMap>().Count(message => message.GetText("to") != "theo"));
        // Seven letters in all and, by the line before, seven not addressed to Theo: together they
        // show that he got none.
        Assert.Equal(7, kept.GetList("outbox")!.Count);

        // What they answer comes with the next look.
        SharedManagers.facebookManager.minutesBetweenRequestPolls = 0;
        // The clock and the frames move on side by side, a second at a time, because the polling
        // goes by the clock while the game only works when frames run.
        for (int seconds = 0; seconds < 20; seconds++)
        {
            _game.Now = _game.Now.AddSeconds(1);
            _game.Run(1f);
        }
        // Seven answers, and perhaps one letter that a friend wrote of his own accord in the
        // meantime.
        Assert.InRange(Mail.GetIncomingMessageCount(), 7, 8);
    }

    /// <summary>
    /// A cancelled choice closes the selector by itself. Without a network it stays open with a
    /// confirm button, and closes when that is pressed.
    /// </summary>
    [Theory]
    [InlineData("cancel", false)]
    [InlineData("send", true)]
    public void The_friend_selector_always_hears_how_it_ended(string answer, bool isOffline)
    {
        Start();
        Mail.ShowHelpAFriend();
        _game.Run(0.1f);
        Assert.Equal(5, _game.Host.Scenes.FindComponents<FriendSelectorRow>().Count());
        ServiceSettings.Set("answers.friends", answer);
        ServiceSettings.Set("offline", isOffline ? "true" : "false");
        _game.Press(Selector.sendButton);
        _game.Run(0.5f);
        Assert.Equal(isOffline, Selector is not null);
        if (isOffline) _game.Press(Selector!.confirmButton);
        _game.Run(0.5f);
        Assert.Null(Selector);
    }

    /// <summary>
    /// The mail opens by itself on the map if a day has passed since it last did, and closing it
    /// then leads on to helping a friend. The clock is moved by 23 and then 2 hours to try both
    /// sides of that day.
    /// </summary>
    [Fact]
    public void Who_comes_back_after_a_day_finds_his_mail_open_and_may_then_help_somebody()
    {
        WriteFriends(Inbox("GrantLife:greta"));
        // Letters are written directly and Start is not used, since the map has to bring up the
        // mail on its own.
        OpenMap();
        Assert.Equal("greta", Assert.Single(_game.Host.Scenes.FindComponents<MessageCenterRow>()).messageData.senderID);
        MessageCenter.OnCloseButtonRelease();
        _game.Run(0.5f);
        Assert.Equal(5, _game.Host.Scenes.FindComponents<FriendSelectorRow>().Count());

        // Later looks at the mail ask for nothing.
        Selector.OnCloseButtonRelease();
        Mail.ShowMessageCenter("MAP");
        _game.Run(0.5f);
        MessageCenter.OnCloseButtonRelease();
        _game.Run(0.5f);
        Assert.Null(Selector);

        _game.Now = _game.Now.AddHours(23);
        OpenMap();
        // After 23 hours the mail stays shut, and the letter shows only as a number on the map.
        Assert.Null(MessageCenter);
        Assert.Equal("1", _game.Host.Scenes.FindComponent<MetaMapHUD>()!.messageCountText.Text);
        _game.Now = _game.Now.AddHours(2);
        OpenMap();
        MessageCenter!.OnCloseButtonRelease();
        _game.Run(0.5f);
        Selector!.OnCloseButtonRelease();

        // The map stays open behind another window.
        _game.Host.NotifyFocus(false);
        _game.Now = _game.Now.AddHours(25);
        // Makes room for hearts again, so that greta's gift is still on offer when the window
        // regains focus.
        TakeLives(3);
        _game.Host.NotifyFocus(true);
        _game.Run(0.5f);
        Assert.NotNull(MessageCenter);
        Assert.Empty(_game.Problems);

        // A new run of the game that goes straight to the map. Two lives are fewer than the
        // maximum, so the gift in the inbox can be offered.
        void OpenMap()
        {
            _game.Start();
            foreach (string level in (ReadOnlySpan<string>)["level000", "level001", "level002"]) PersistedDataManager.instance.UnlockLevel(level);
            PersistedDataManager.instance.RecordLifeData(2, _game.Now.AddHours(30));
            _game.Load("metamap");
            // Not so long that a friend could write on his own.
            _game.Run(4f);
        }
    }

    /// <summary>
    /// Four friends are asked and all four answer, but the gate takes only three letters, so one is
    /// left over. The gate counts as completed after its dialog has been called for, as by a touch.
    /// </summary>
    [Fact]
    public void Letters_complete_the_crew_of_a_gate_which_then_opens_when_it_is_touched()
    {
        const string behind = "level016";
        PersistedDataManager saved = PersistedDataManager.instance;
        Start();
        TestGame.WinLevels(16, opensNext: false);
        saved.UnlockLevel(behind);
        _game.Load("metamap");
        _game.Run(4f);
        saved.ActivateCrewGate(behind, 6);
        CrewGateManager.instance!.UpdateCrewGateState();
        ServiceSettings.Set("answers.friends", "send");
        SharedManagers.facebookManager.SendAppRequest(RequestType.RequestCrew, "MAP", ["greta", "theo", "juno", "finn"], static _ => { });
        _game.Run(1f);
        // Gives the friends time to answer; the polling interval of zero then lets the next frames
        // fetch what they wrote.
        _game.Now = _game.Now.AddSeconds(10);
        SharedManagers.facebookManager.minutesBetweenRequestPolls = 0;
        _game.Run(6f);

        Mail.ShowMessageCenter("MAP");
        _game.Run(0.5f);
        Assert.Equal(4, Mail.GetIncomingMessageCount());
        _game.Press(MessageCenter.selectAllButton);
        _game.Press(MessageCenter.sendButton);
        _game.Run(0.5f);
        Assert.Equal(1, Mail.GetIncomingMessageCount());
        _game.Press(MessageCenter.confirmButton);
        _game.Run(0.5f);
        CrewGateManager.instance.ShowCrewGateDialog(behind, "", "");
        Assert.True(saved.IsCrewGateCompleted());
    }

    private static string[] Offered() => [.. Mail.GetFilteredMessages()!.Select(message => $"{message.requestType}")];

    /// <summary>
    /// Sets the lives to the maximum less the count, never below zero. It does not subtract from
    /// the present number: 5 after 2 means five missing, not seven, and 0 fills them up.
    /// </summary>
    private static void TakeLives(int count) => PersistedDataManager.instance.RecordLifeData(Math.Max(0, LifeManager.CalculateMaxLives() - count), EngineHost.Current.Clock.UtcNow.AddHours(30));

    /// <summary>
    /// Every such message comes from Greta. The time is local, whereas Inbox writes its times from
    /// the game's clock as text.
    /// </summary>
    private MessageData Message(string id, RequestType type, double hoursAgo = 0) => new(id, type, "Greta", "greta", _game.Now.ToLocalTime().AddHours(-hoursAgo));

    /// <summary>The practice friends have written: "TYPE:FRIEND".</summary>
    private List<object?> Inbox(params string[] messages) =>
    [
        .. messages.Select(object? (text, i) => new JsonMap
        {
            ["id"] = $"m{i}", ["data"] = text.Split(':')[0], ["created_time"] = SavedTime.ToText(_game.Now.AddHours(i - 10)),
            ["from"] = new JsonMap { ["name"] = text.Split(':')[1], ["id"] = text.Split(':')[1] },
        }),
    ];

    /// <summary>
    /// Starts from the practice friends that come with the game and adds a logged-in player and the
    /// given inbox, replacing any earlier file.
    /// </summary>
    private void WriteFriends(List<object?> inbox)
    {
        JsonText.TryParseMap(_game.Host.Content.ReadText("tunables/friends.json"), out JsonMap? crew);
        crew!["login"] = "full";
        crew["profile"] = new JsonMap { ["id"] = "player-1", ["name"] = "You", ["picture"] = "friend-you" };
        crew["inbox"] = inbox;
        Directory.CreateDirectory(Path.GetDirectoryName(FriendsFile)!);
        File.WriteAllText(FriendsFile, JsonText.Write(crew));
    }

    /// <summary>The player is logged in, and his mail has come.</summary>
    private void Start(List<object?>? inbox = null)
    {
        // An existing file is kept, so a second call in a test finds the letters as the last run
        // left them, and an inbox passed then is ignored.
        if (!File.Exists(FriendsFile)) WriteFriends(inbox ?? []);
        _game.Load("empty");
        _game.Run(0.1f);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        // The mail is fetched only as frames run, so the tests may count on it only after this
        // half second.
        _game.Run(0.5f);
    }
}
