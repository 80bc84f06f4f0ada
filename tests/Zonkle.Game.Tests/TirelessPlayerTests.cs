using Zonkle.TirelessPlayer;

namespace Zonkle.Game.Tests;

/// <summary>Random games in which something went wrong once. Whatever the tireless player finds next can join them.</summary>
public sealed class TirelessPlayerTests
{
    [Theory]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(41)]
    [InlineData(1015110)]
    public void Boards_keep_their_rules(int seed) => Play(seed, BoardGame.Play);

    [Theory]
    [InlineData(16)]
    [InlineData(801906)]
    public void Nothing_is_lost_or_doubled_around_the_boards(int seed) => Play(seed, Walk.Play);

    private static void Play(int seed, Action<QuietGame> play)
    {
        using var game = new QuietGame(seed);
        play(game);
        Assert.Empty(game.Finds);
    }
}
