namespace Zonkle.Game.Board;

/// <summary>The mean of the last samples. Asked for every frame, so it is only computed after a new one.</summary>
public sealed class MovingAverage
{
    private readonly Queue<float> _samples;
    private float _cachedAverage;
    private bool _dirty;

    public MovingAverage(int nSamples, float startingValue = 0f)
    {
        _samples = new Queue<float>(Enumerable.Repeat(startingValue, nSamples));
        _cachedAverage = startingValue;
    }

    public void AddSample(float sample)
    {
        _samples.Enqueue(sample);
        _samples.Dequeue();
        _dirty = true;
    }

    public float GetAverage()
    {
        if (!_dirty) return _cachedAverage;
        double sum = 0.0;
        foreach (float sample in _samples) sum += sample;
        _cachedAverage = (float)(sum / _samples.Count);
        _dirty = false;
        return _cachedAverage;
    }
}
