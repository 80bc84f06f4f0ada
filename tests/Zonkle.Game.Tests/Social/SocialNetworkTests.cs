/*
 * Exercises FacebookManager with practice friends, whose answers come from ServiceSettings and
 * whose state lies in friends.json. Start loads a scene, passes the age gate and returns the
 * manager; LogIn needs that manager, and Ask fetches its messages. Results come through callbacks,
 * so each helper runs the game for a moment before it returns. Where a test calls Start on the
 * game field, the game begins again over the same data folder, which shows what outlasts a
 * restart.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Logging;
using Zonkle.Live.Social;
using Zonkle.Progress.Save;
using Zonkle.Services.ZibSdk;
using static Zonkle.Services.MessageData;

namespace Zonkle.Game.Tests.Social;

/// <summary>Logging in to the practice friends, and the messages to and fro.</summary>
public sealed class SocialNetworkTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_login_brings_friends_once_and_a_logout_forgets_them()
    {
        FacebookManager social = Start();
        List<string> told = [];
        social.OnLoginChanged += isIn => told.Add($"login {isIn}");
        social.OnFriendsDataAvailable += () => told.Add("friends");
        LogIn(social);
        // The handlers were added before the login, so the list shows the order as well as the
        // number of calls: first the login, then the friends, each once.
        Assert.Equal(["login True", "friends"], told);
        string id = PersistedDataManager.instance.GetFBID()!;
        Assert.Equal(social.fbUserId, id);
        Assert.Equal(8, social.GetFBAppFriendsIds()!.Length);
        Assert.Equal("Greta", social.GetFBFriendName("greta"));
        // Starting the service again while logged in must not add the friends a second time.
        social.InitFB();
        Assert.Equal(8, social.GetFBAppFriendsIds()!.Length);

        social.FBLogout();
        Assert.Null(PersistedDataManager.instance.GetFBID());
        // After a logout the list is null, not empty.
        Assert.Null(social.GetFBAppFriendsIds());
        LogIn(social);
        Assert.Equal(8, social.GetFBAppFriendsIds()!.Length);
    }

    /// <summary>A clock that is years behind makes a child of the player, who has no friends until it is right again.</summary>
    [Fact]
    public void A_login_lasts_from_start_to_start()
    {
        LogIn(Start());
        DateTime now = _game.Now;
        foreach ((int years, int? friends) in ((int, int?)[])[(0, 8), (-23, null), (0, 8)])
        {
            // The years are added to the time noted before the loop, so the third round is back at
            // the right time. Its eight friends return without another login, which shows that the
            // wrong clock did not erase the one that was kept.
            _game.Now = now.AddYears(years);
            _game.Start();
            FacebookManager social = Start();
            Assert.Equal((friends is not null, friends), (FacebookManager.IsFBLoggedIn(), social.GetFBAppFriendsIds()?.Length));
        }
    }

    [Fact]
    public void Friends_come_as_soon_as_there_is_a_network()
    {
        LogIn(Start());
        _game.Start();
        ServiceSettings.Set("offline", "true");
        FacebookManager social = Start();
        _game.Run(20f);
        Assert.Null(social.GetFBAppFriendsIds());
        ServiceSettings.Set("offline", "false");
        // Nothing asks for the friends here: the manager has to try again by itself within these
        // 16 seconds.
        _game.Run(16f);
        Assert.Equal(8, social.GetFBAppFriendsIds()?.Length);
    }

    [Theory]
    [InlineData("offline", "true")]
    [InlineData("answers.friends", "fail")]
    [InlineData("answers.friends", "cancel")]
    public void A_login_that_fails_can_be_tried_again(string setting, string value)
    {
        FacebookManager social = Start();
        int failures = 0;
        social.OnLoginFailed += () => failures++;
        ServiceSettings.Set("answers.friends", "login");
        // Set after the general answer, so that "fail" and "cancel" overwrite "login". In the
        // offline case the answer stays "login", and the missing network alone makes the login
        // fail.
        ServiceSettings.Set(setting, value);
        social.FBLogin("MAP");
        _game.Run(0.5f);
        Assert.Equal(1, failures);
        // Only the missing network opens an alert; a failed or cancelled login is told through the
        // event alone.
        Assert.Equal(setting == "offline" ? 1 : 0, AlertQueue.Instance.Open.Count);
        ServiceSettings.Set("offline", "false");
        LogIn(social);
        Assert.True(FacebookManager.IsFBLoggedIn());
    }

    /// <summary>
    /// Ten seconds forward, or about 116 days back.
    /// </summary>
    [Theory]
    [InlineData(10)]
    [InlineData(-10_000_000)]
    public void Who_is_asked_for_a_life_sends_one_also_when_the_clock_is_set_back(int seconds)
    {
        FacebookManager social = Start();
        LogIn(social);
        ServiceSettings.Set("answers.friends", "send");
        JsonMap? answer = null;
        social.SendAppRequest(RequestType.RequestLife, "MAP", ["greta"], result => answer = result);
        _game.Run(0.2f);
        Assert.NotNull(answer);
        // The gift must not be there at once; it comes after the clock has moved and some time has
        // run.
        Assert.Empty(Ask(social));
        _game.Now = _game.Now.AddSeconds(seconds);
        _game.Run(6f);
        MessageData gift = Assert.Single(Ask(social));
        Assert.Equal((RequestType.GrantLife, "Greta"), (gift.requestType, gift.senderName));
        social.DeleteAppRequest(gift.messageID);
        // Ask goes to the service again, so the message must be gone there too.
        Assert.Empty(Ask(social));
    }

    [Fact]
    public void A_message_that_is_none_is_passed_over()
    {
        FacebookManager social = Start();
        LogIn(social);
        _game.Run(0.1f);
        string file = Path.Combine(_game.DataFolder, "services", "friends.json");
        const string Good = """{"id":"1","data":"GrantLife","created_time":"2026-05-04T09:00:00Z","from":{"name":"Ann","id":"a"}}""";
        JsonText.TryParseMap(File.ReadAllText(file), out JsonMap? kept);
        // The third message has no sender and must be dropped; the warning counts from 0 and calls
        // it index 2. The four good ones share an id and are all kept, so messages are not merged
        // by id.
        kept!["inbox"] = JsonText.Parse($$"""[{{Good}},{{Good}},{"id":"2","data":"GrantLife","created_time":"2026-05-04T09:00:00Z"},{{Good}},{{Good}}]""");
        File.WriteAllText(file, JsonText.Write(kept));
        // The file was changed behind the running game's back, so a new start is needed to read
        // it.
        _game.Start();
        social = Start();
        Assert.Equal(4, Ask(social).Count);
        Assert.Contains(_game.Written, entry => entry.Kind == LogKind.Warning && entry.Text.EndsWith("at index 2"));
    }

    /// <summary>
    /// The answer for the age gate is set before the gate is shown, and the run afterwards gives it
    /// time to take effect.
    /// </summary>
    private FacebookManager Start()
    {
        _game.Load("empty");
        _game.Run(0.1f);
        ServiceSettings.Set("answers.privacy", "1990");
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Run(0.3f);
        return FacebookManager.GetInstance();
    }

    private void LogIn(FacebookManager social)
    {
        ServiceSettings.Set("answers.friends", "login");
        social.FBLogin("MAP");
        _game.Run(0.5f);
    }

    /// <summary>
    /// The throttle is ignored because tests ask twice within a short time. If no answer comes
    /// within 0.2 seconds the result is null, and the caller's assertion fails.
    /// </summary>
    private List<MessageData> Ask(FacebookManager social)
    {
        List<MessageData>? messages = null;
        social.RequestMessages(found => messages = found, ignoreThrottle: true);
        _game.Run(0.2f);
        return messages!;
    }
}
