using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Elements.Movers;

/// <summary>Slides away and comes back as its own mirror image, like something that turns round.</summary>
public sealed class MoverTranslateFlip : MoverTranslate
{
    private float _previousWay;
    private bool _flipped;

    protected override void BeforeMove(float way)
    {
        if (_flipped ? _previousWay < way : way < _previousWay) Flip();
        _previousWay = way;
    }

    private void Flip()
    {
        _flipped = !_flipped;
        Node.LocalScale *= new Vector3(-1f, 1f, 1f);
        PushScaleToLeafNodes(Node);
    }

    /// <summary>Pegs must not be mirrored themselves: their places are, and containers between keep a scale of 1.</summary>
    private static void PushScaleToLeafNodes(Node node)
    {
        Vector3 scale = node.LocalScale;
        node.LocalScale = Vector3.One;
        foreach (Node child in node.Children)
        {
            Vector3 position = child.LocalPosition;
            Vector3 euler = child.LocalEuler;
            if (scale.X < 0f)
            {
                euler.Z = -euler.Z;
                position.X = -position.X;
            }
            if (scale.Y < 0f)
            {
                euler.Z = 180f - euler.Z;
                position.Y = -position.Y;
            }
            child.LocalPosition = position;
            if (child.Get<Peg>() is null && child.Children.Count > 0)
            {
                child.LocalScale *= new Vector3(scale.X < 0f ? -1f : 1f, scale.Y < 0f ? -1f : 1f, 1f);
                PushScaleToLeafNodes(child);
            }
            child.LocalEuler = euler;
        }
    }
}
