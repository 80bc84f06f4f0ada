using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation.Meshes;

namespace Zonkle.Screens.Demo;

/// <summary>What the demonstration scene can't write down: a mesh, and a bar that fills.</summary>
public sealed class DemoShow : Component
{
    public MeshRenderer? Arc { get; set; }

    /// <summary>Filled again and again.</summary>
    public ProgressBar? Bar { get; set; }

    public override void OnStart()
    {
        if (Bar is not null) Bar.Node.TweenValue(0f, 1f, 2f, value => Bar.Value = value).Eased(Ease.InOutSine).Looping(TweenLoop.PingPong);
        if (Arc is not null)
            Arc.Mesh = MeshUtil.CreateCircularCurveMesh(MathF.PI, 0f, Arc.Node.Position, 1.2f, 0.35f, Arc.Node, 24, Vector2.Zero, new Vector2(6f, 1f));
    }
}
