/*
 * Runs the service that ranks friends and the one that tells their progress against a small server
 * on this machine. Each test sets the server's reply first, then LogIn points one service setting
 * at its address and logs the player in. The answers arrive in real time while the game advances
 * in steps, so the tests wait with RunUntil and assert afterwards.
 */
using Zonkle.Engine.Tests.Net;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Social;

/// <summary>What servers know of the player's friends: how far they are, and who comes first.</summary>
[Collection(RealTime.Name)]
public sealed class FriendServicesTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));
    private readonly LocalServer _server = new();

    /// <summary>
    /// The game goes first, so that the server outlives whatever still sends requests to it.
    /// </summary>
    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
    }

    [Theory]
    [InlineData("""["theo",12,"greta"]""", "theo 12 greta")]
    [InlineData("""{"theo":1}""", "")]
    [InlineData("rubbish", "")]
    public void A_service_ranks_the_friends_until_the_logout(string answer, string order)
    {
        _server.Reply = _ => answer;
        LogIn("friendOrderServer", _server.Address);
        SharedManagers.tuvoManager.OnFBFriendsDataAvailable();
        RunUntil(() => _server.Requests.Count > 0);
        // An unusable answer never fills the list, so that case waits through 200 short steps
        // instead of up to 10,000.
        RunUntil(() => SharedManagers.tuvoManager.GetSortedFriendIDs(0).Count > 0, seconds: order == "" ? 0.2f : 10f);
        Assert.Contains("""/Tuvo/""", _server.Requests[0]);
        // The text stops after the second name on purpose: the rest of the accounts is not
        // checked.
        Assert.Contains("""{"execute":"friends","accounts":["finn","greta",""", _server.Requests[0]);
        // The number 12 in the answer becomes the id "12", while an object or plain rubbish gives
        // an empty order.
        Assert.Equal(order, string.Join(' ', SharedManagers.tuvoManager.GetSortedFriendIDs(0)));
        // An argument of 0 gives the whole order, 1 only the first friend. For an empty order,
        // Split yields one empty text, which matches the empty list.
        Assert.Equal(order.Split(' ')[0], string.Join(' ', SharedManagers.tuvoManager.GetSortedFriendIDs(1)));
        FacebookManager.GetInstance().FBLogout();
        Assert.Empty(SharedManagers.tuvoManager.GetSortedFriendIDs(0));
    }

    [Fact]
    public void The_service_for_saves_tells_how_far_friends_are_who_play_themselves()
    {
        Directory.CreateDirectory(Path.Combine(_game.DataFolder, "services"));
        // Finn has a level in the file itself. The other three have none, so theirs must come from
        // the cache or the server.
        File.WriteAllText(Path.Combine(_game.DataFolder, "services", "friends.json"), """
            { "friends": [{ "id": "finn", "level": 4 }, { "id": "ann" }, { "id": "dan" }, { "id": "eve" }], "profile": { "id": "me" } }
            """);
        _game.Start();
        _game.Load("empty");
        LocalFileCache.Store("friend_data_ann", new PublicPersistedData { playerFBID = "ann", maxLevelPlayed = 5 }.Serialize());
        // Dan is cached as well, but with schema version 1, and is asked for again. Ann's text is
        // used as it is: the server answers only a request that lists dan and eve alone.
        LocalFileCache.Store("friend_data_dan", """{"schemaVersion":"1","maxLevelPlayed":5,"playerFBID":"dan"}""");
        // A level that is no number and a missing id are passed over without spoiling dan's entry.
        _server.Reply = static request => request.Contains("""["dan","eve"]""") ? """[{"dto":{"playerFBID":"dan","maxLevelPlayed":77}},{"dto":{"playerFBID":"eve","maxLevelPlayed":"far"}},{"dto":{"playerFBID":null,"maxLevelPlayed":3}}]""" : "";
        Dictionary<string, int>? known = null;
        PersistedFriendDataManager.instance.OnFriendPublicDataAvailable += friends => known = friends.ToDictionary(static friend => friend.Key, static friend => friend.Value.maxLevelPlayed);
        LogIn("onlineSaveServer", _server.Address);
        RunUntil(() => known?.Count > 2);
        Assert.Equal(new() { ["ann"] = 5, ["finn"] = 4, ["dan"] = 77 }, known);
        // The answer has replaced the old text in the cache, so 77 is found instead of 5.
        Assert.True(LocalFileCache.TryLoad("friend_data_dan", 60f, out string? kept));
        Assert.Equal(77, PublicPersistedData.Deserialize(kept)!.maxLevelPlayed);
    }

    private void LogIn(string service, string address)
    {
        _game.Load("empty");
        ServiceSettings.Set(service, address);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Run(0.3f);
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        _game.Run(0.5f);
    }

    /// <summary>
    /// Each pass advances the game by a sixtieth of a second and sleeps for at least a millisecond,
    /// so 10 seconds mean up to 10,000 passes and about 167 seconds of game time. Running out of
    /// time raises no error; the caller has to assert the result.
    /// </summary>
    private void RunUntil(Func<bool> isDone, float seconds = 10f)
    {
        for (int i = 0; i < seconds * 1000f && !isDone(); i++, Thread.Sleep(1)) _game.Run(1f / 60f);
    }
}
