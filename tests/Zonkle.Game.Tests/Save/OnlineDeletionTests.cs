using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Save;

[Collection(RealTime.Name)]
public sealed class OnlineDeletionTests : TwoComputers
{
    /// <summary>The service still has what this computer saved under its own name: it must not come back with the first save.</summary>
    [Fact]
    public void An_account_deleted_elsewhere_starts_anew_here_once()
    {
        Use(_here).SetFBID("skipper", "token");
        Use(_here).RecordLevelData("level001", 30000, 3);
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        Answer("""{"execute":"save","dto":{},"playerData":[{"account":"skipper","bucket":"PrivatePersistedData","cn":0,"idtype":"fb","access":"token","delete":true}]}""");
        Restart(_here);
        for (int i = 0; i < 2000 && Use(_here).GetCoinBalance() == 700; i++) Thread.Sleep(1);
        AwaitAnswers(_here);
        Synchronize(_here);
        Assert.Equal((0, 0), (Use(_here).GetLevelMaxStars("level001"), Use(_here).GetInventoryItemCount("Boosts", "EggNet")));
        Use(_here).SetFBID("skipper", "token");
        Set(_here, coins: 80, boosts: 0);
        Synchronize(_here);
        Restart(_here);
        AwaitAnswers(_here);
        _here.Run(1f);
        Assert.Equal(80, Use(_here).GetCoinBalance());
    }

    [Fact]
    public void A_service_that_always_tells_of_a_deletion_is_followed_once()
    {
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        string account = Use(_here).GetOnlineAccounts()[0].Id;
        _server.Reply = _ => $$"""[{ "account": "{{account}}", "cn": 0, "lastDeletedDate": 1 }]""";
        Synchronize(_here);
        Assert.Equal(StartCoins, Use(_here).GetCoinBalance());
        Set(_here, coins: 80, boosts: 0);
        Synchronize(_here);
        Synchronize(_here);
        Assert.Equal(80, Use(_here).GetCoinBalance());
    }

    [Fact]
    public void Who_plays_on_after_a_deletion_is_saved_again()
    {
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        Use(_here).DoOnlineDelete();
        // Killed at the first answer, which may be about either record.
        for (int i = 0; i < 2000 && Use(_here).GetCoinBalance() == 700; i++) Thread.Sleep(1);
        Restart(_here);
        Set(_here, coins: 80, boosts: 0);
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), static file => File.ReadAllText(file).Contains("\"coinBalance\":80"));
    }

    /// <summary>The answer to the save would bring back the number of a record that is gone, and no later save would count.</summary>
    [Fact]
    public void A_deletion_waits_for_the_save_that_is_under_way()
    {
        Set(_here, coins: 700, boosts: 2);
        AwaitAnswers(_here);
        PersistedDataManager saved = Use(_here);
        bool isEarly = false;
        int deletions = 0;
        _server.Reply = request =>
        {
            if (request.Contains("\"delete\":true"))
            {
                isEarly |= saved.IsSavingOnline;
                Interlocked.Increment(ref deletions);
            }
            return Answer(request);
        };
        saved.SaveImmediate(true, false);
        Assert.True(saved.IsSavingOnline);
        saved.DoOnlineDelete();
        _here.WaitFor(() => deletions == 2);
        Assert.False(isEarly);
    }

    /// <summary>One of the two records stays: the player goes on with all he has, and is saved again.</summary>
    [Fact]
    public void A_deletion_that_fails_half_way_changes_nothing()
    {
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        _server.Reply = body => body.Contains("\"delete\":true") && body.Contains("PublicPersistedData") ? "" : Answer(body);
        Assert.False(Delete(_here));
        Assert.Equal(700, Use(_here).GetCoinBalance());
        _server.Reply = Answer;
        Set(_here, coins: 701, boosts: 2);
        Synchronize(_here);
        Assert.Contains(Directory.GetFiles(_records), HasCoins(701));
    }

    /// <summary>The service has deleted a social account, and its answer was lost: the next start asks for deletions from elsewhere.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_heard_that_he_isnt_deleted_keeps_everything(bool isSavedAgain)
    {
        LogIn(_here);
        Set(_here, coins: 700, boosts: 2);
        Synchronize(_here);
        _server.Reply = body => Answer(body)[..0];
        Assert.False(Delete(_here));
        _server.Reply = Answer;
        if (isSavedAgain) Synchronize(_here);
        Restart(_here);
        AwaitAnswers(_here);
        Assert.Equal(700, Use(_here).GetCoinBalance());
        // Nor was he deleted, and given everything back from his other account.
        Assert.Single(PersistedDataManager.instance.GetLoggedInAccounts());
    }

    private static void LogIn(TestGame game)
    {
        Use(game);
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        game.Run(0.3f);
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        game.Run(0.5f);
        Assert.NotNull(ISocialLogin.Current.CurrentAccount);
    }
}
