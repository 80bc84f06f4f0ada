using Zonkle.Game.Board;
using Zonkle.Game.Scoring;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Scoring;

public sealed class CoinFlipTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static CoinFlip Coin => Managers.objectRegistry.coinFlip;

    public void Dispose() => _range.Dispose();

    [Fact]
    public void The_first_flip_of_a_level_is_won_whatever_the_odds()
    {
        Coin.successRate = Coin.successRateZeroBalls = 0f;
        Assert.Equal([true, false, false], new[] { Flip(), Flip(), Flip() });
    }

    [Fact]
    public void Without_balls_the_other_odds_count()
    {
        (Coin.alwaysWinFirstFlip, Coin.successRate, Coin.successRateZeroBalls) = (false, 0f, 1.01f);
        Assert.False(Flip());
        Managers.boardManager.SetBallCount(0);
        Assert.True(Flip());
    }

    private bool Flip()
    {
        var outcomes = new List<bool>();
        Coin.onCompleteCallback = outcomes.Add;
        Coin.Activate(true);
        _range.Game.Run(Coin.spinTime + Coin.postSpinTime - 0.1f);
        Assert.Empty(outcomes);
        _range.Game.Run(0.3f);
        Assert.False(Coin.Node.ActiveSelf);
        return Assert.Single(outcomes);
    }
}
