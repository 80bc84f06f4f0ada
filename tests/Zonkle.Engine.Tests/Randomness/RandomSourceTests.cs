using Zonkle.Engine.Randomness;

namespace Zonkle.Engine.Tests.Randomness;

public sealed class RandomSourceTests
{
    /// <summary>Boards are coloured by the seeds from 1 to 99, and shall not resemble each other.</summary>
    [Fact]
    public void Neighbouring_seeds_draw_numbers_of_their_own()
    {
        int[] drawn = [.. Enumerable.Range(1, 99).SelectMany(static seed =>
        {
            var random = new RandomSource(seed);
            return Enumerable.Range(0, 20).Select(_ => random.Range(0, int.MaxValue)).ToArray();
        })];
        Assert.Equal(drawn.Length, drawn.Distinct().Count());
    }
}
