/*
 * Gives callers a component whose text update returns at once and changes nothing, whether show is
 * true or false.
 */
namespace Zonkle.Game.Scoring;

public sealed class FreeBallMeter : Component
{
    public void UpdateText(bool show) { }
}
