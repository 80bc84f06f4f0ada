/*
 * Checks three small helpers of the board by their results: drawing by weight, turning a vector
 * and a moving average.
 */
using System.Numerics;
using Zonkle.Game.Board;

namespace Zonkle.Game.Tests.Board;

public sealed class HelperTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Drawing_by_weight_follows_the_weights()
    {
        float[] weights = [1f, 0f, 3f];
        var counts = new int[3];
        for (int i = 0; i < 4000; i++) counts[Array.IndexOf(weights, ZMMathUtils.WeightedSelect(weights, weight => weight))]++;
        // Weight 1 of 4 should win about 1000 of 4000 draws, with 150 either way allowed for
        // chance.
        Assert.InRange(counts[0], 850, 1150);
        Assert.Equal(0, counts[1]);

        // Where all weights are zero the last item is taken; an empty list is an error.
        Assert.Equal("b", ZMMathUtils.WeightedSelect(["a", "b"], _ => 0f));
        Assert.Throws<ArgumentException>(() => ZMMathUtils.WeightedSelect(Array.Empty<int>(), _ => 1f));
    }

    [Fact]
    public void Vectors_turn_counter_clockwise_and_lose_their_depth()
    {
        Vector3 turned = ZMMathUtils.RotateVector3(new Vector3(2, 0, 5), MathF.PI / 2f);
        Assert.True(Vector3.Distance(new Vector3(0, 2, 0), turned) < 1e-6f);
    }

    [Fact]
    public void An_average_covers_the_last_samples()
    {
        var average = new MovingAverage(3, 1f);
        Assert.Equal(1f, average.GetAverage());
        // The window of three starts filled with 1. Three samples push that out: (3 + 6 + 9) / 3 =
        // 6.
        foreach (float sample in (float[])[3f, 6f, 9f]) average.AddSample(sample);
        Assert.Equal(6f, average.GetAverage());
    }
}
