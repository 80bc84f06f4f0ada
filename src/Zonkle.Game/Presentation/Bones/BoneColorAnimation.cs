/*
 * Turns a countdown into a colour and a weight. Reset stores the ramp and starts it; while
 * Flashing holds, BoneAnimation.UpdateColors calls FrameUpdate and then reads the current values,
 * or the reset values on the frame that ends the flash. A _timeLeft above zero is what marks a
 * flash as running.
 */
namespace CustomBoneAnimation;

/// <summary>A timed flash: each round is one ramp from the starting to the ending colour.</summary>
public sealed class BoneColorAnimation
{
    /// <summary>The colour and its weight at this moment.</summary>
    public Vector4 boneColor;
    public float blendWeight;

    private Vector4 _startingColor;
    private float _startingBlendWeight;
    private Vector4 _endingColor;
    private float _endingBlendWeight;
    private float _duration;
    private int _iterations;
    private bool _resetColorOnFinish = true;
    private Vector4 _colorResetTo;
    private float _blendWeightResetTo;
    private float _timeLeft;

    public bool Flashing => _timeLeft > 0f;

    public bool ResetColorOnFinish => _resetColorOnFinish;

    public Vector4 ColorResetTo => _colorResetTo;

    public float BlendWeightResetTo => _blendWeightResetTo;

    /// <summary>Starts a flash; negative <paramref name="iterations"/> never end.</summary>
    public void Reset(Vector4 startingColor, float startingBlendWeight, Vector4 endingColor, float endingBlendWeight,
        float duration, int iterations, bool resetColorOnFinish, Vector4 colorResetTo, float blendWeightResetTo)
    {
        _startingColor = startingColor;
        _startingBlendWeight = startingBlendWeight;
        _endingColor = endingColor;
        _endingBlendWeight = endingBlendWeight;
        _duration = duration;
        _iterations = iterations;
        _resetColorOnFinish = resetColorOnFinish;
        _colorResetTo = colorResetTo;
        _blendWeightResetTo = blendWeightResetTo;
        // Zero iterations go straight to the ending colour, as Stop leaves no time and Calculate
        // then gets t = 1. Otherwise boneColor keeps its old value until the first FrameUpdate.
        if (iterations == 0) Stop();
        else _timeLeft = duration;
    }

    public void Stop()
    {
        _timeLeft = 0f;
        _iterations = 0;
        Calculate();
    }

    /// <summary>Goes on by a time; false once the flash has ended.</summary>
    public bool FrameUpdate(float deltaTime)
    {
        _timeLeft -= deltaTime;
        if (_timeLeft <= 0f)
        {
            // _iterations includes the round now running, so 1 means the last. A new round starts
            // at full length and drops the overshoot: with 0.1 left, a step of 0.3 and a duration
            // of 0.5, it starts at 0.5, not 0.3.
            if (_iterations < 0) _timeLeft = _duration;
            else if (_iterations <= 1) (_timeLeft, _iterations) = (0f, 0);
            else (_timeLeft, _iterations) = (_duration, _iterations - 1);
        }
        Calculate();
        return _timeLeft > 0f;
    }

    public void Calculate()
    {
        // With 0.5 left of 2 seconds t is 0.75. A duration of zero counts as finished, which
        // avoids dividing by it.
        float t = _duration > 0f ? Math.Clamp((_duration - _timeLeft) / _duration, 0f, 1f) : 1f;
        boneColor = Vector4.Lerp(_startingColor, _endingColor, t);
        blendWeight = float.Lerp(_startingBlendWeight, _endingBlendWeight, t);
    }
}
