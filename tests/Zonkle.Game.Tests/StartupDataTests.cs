/*
 * Runs the way into the game under different service settings and checks when it opens and what it
 * then knows of the player's age. Each test loads the empty scene and hands a callback to the
 * client side manager's Initialize. One counts its calls, the other opens the age gate from it.
 */
using Zonkle.Progress;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests;

/// <summary>How long the way into the game waits for the platform's start-up data, and what it learns from them.</summary>
public sealed class StartupDataTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("", "", 0f)]
    [InlineData("offline", "true", 0f)]
    [InlineData("answers.startup", "missing", 10f)]
    public void The_game_waits_for_missing_data_but_not_for_ever(string setting, string value, float seconds)
    {
        ServiceSettings.Set(setting, value);
        _game.Load("empty");
        int entered = 0;
        SharedManagers.tavrinClientSideManager.Initialize(() => entered++);
        // For a wait of 10 seconds this stops at 9.5, when nobody may have entered; the next run
        // ends at 10.5, and by then the callback has come once.
        _game.Run(MathF.Max(seconds - 0.5f, 0.1f));
        Assert.Equal(seconds > 0f ? 0 : 1, entered);
        _game.Run(1f);
        Assert.Equal(1, entered);
    }

    /// <summary>Born in 2011, a player is 14 for certain.</summary>
    [Theory]
    [InlineData("en-US", 2011, true)]
    [InlineData("de-DE", 2011, false)]
    [InlineData("de-DE", 2009, true)]
    [InlineData("ko-KR", 2009, false)]
    public void Each_country_has_its_own_age_from_the_second_start_on_too(string locale, int year, bool isCompliant)
    {
        PlayerConsent.Current.Answer(year, wantsFittingAds: true);
        // The year was answered once, before either start, so both rounds must judge it from what
        // was kept, the second one without a network.
        foreach (string offline in (ReadOnlySpan<string>)["false", "true"])
        {
            _game.Start();
            Platform.Use(new DesktopPlatform(_game.Host) { Locale = locale });
            ServiceSettings.Set("offline", offline);
            _game.Load("empty");
            ZibRevSDKManager manager = ZibRevSDKManager.Instance;
            manager.InitZibRevSDK("somebody");
            SharedManagers.tavrinClientSideManager.Initialize(() => manager.ShowAgeGatePopup(null));
            _game.Run(0.2f);
            Assert.True(manager.IsAgeGateFlowComplete);
            Assert.Equal((isCompliant, isCompliant), (manager.IsAgeCompliant(), manager.GetThirdPartyTargetedAdsEnabled()));
        }
    }
}
