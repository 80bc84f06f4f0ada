/*
 * Builds the record of the frame rate with the player's place and aim. Nothing is required: zeros
 * and empty arrays are left out without an error.
 */
namespace Tracking;

/// <summary>How smoothly the game runs.</summary>
public sealed class YeloFpsEvent : YeloEvent
{
    public YeloFpsEvent(float fps, uint gameplayDuration, float[]? playerAimDirection, float[]? playerLocation, float threshold) : base("fps")
    {
        addParameterAsFloat("fps", fps);
        addParameterAsUInt("gdur", gameplayDuration);
        addParameterAsFloatArray("p_dir", playerAimDirection);
        addParameterAsFloatArray("p_loc", playerLocation);
        addParameterAsFloat("threshold", threshold);
    }

    public void setRoundGameplayDuration(uint value) => addParameterAsUInt("rdur", value);
}
