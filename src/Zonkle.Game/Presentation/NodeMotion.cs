using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Presentation;

public static class NodeMotion
{
    private const string PopTween = "pop";

    /// <summary>Swells a node of scale 1 and lets it spring back. One that still moves starts again, and ends no larger for it.</summary>
    public static void Pop(this Node node, float amount, float seconds = 0.5f)
    {
        node.StopTweens(PopTween);
        node.LocalScale = Vector3.One;
        node.TweenPunchScale(new Vector3(amount, amount, 0f), seconds).Named(PopTween);
    }
}
