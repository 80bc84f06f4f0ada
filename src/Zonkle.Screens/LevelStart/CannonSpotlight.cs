using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;

namespace Zonkle.Screens.LevelStart;

/// <summary>
/// A dialog's light on the cannon: it falls from the window's upper edge and lifts cannon and Master out of the dimmed
/// board. They stay there until the dialog has faded, or they would turn dark at once and slowly bright again.
/// </summary>
public sealed class CannonSpotlight : Component
{
    private readonly List<(Renderer Renderer, int Queue)> _raised = [];
    private SpriteWidget _beam = null!;
    private UiRoot _root = null!;

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    public override void OnStart()
    {
        _beam = Node.Require<SpriteWidget>();
        _root = Node.GetAbove<UiRoot>()!;
        Node tube = Cannon.balls[0].Parent!;
        foreach (Renderer renderer in Cannon.Node.GetAllBelow<Renderer>())
            if (renderer.Node.Parent != tube && renderer.Node != tube) _raised.Add((renderer, renderer.Queue));
    }

    /// <summary>Adjusts both in every frame: the dialog's queue number changes whenever another one opens or closes, and the light's length with the window.</summary>
    public override void OnBeforeDraw()
    {
        Raise(true);
        float foot = Node.LocalPosition.Y;
        Node.LocalScale = Node.LocalScale with { Y = (_root.VisibleArea.Max.Y - foot) / (UiRoot.DesignHeight * 0.5f - foot) };
    }

    public override void OnDestroy()
    {
        if (Managers.InstanceInitialized()) Raise(false);
    }

    private void Raise(bool isRaised)
    {
        foreach ((Renderer renderer, int queue) in _raised)
            if (renderer.Alive() is not null) renderer.Queue = isRaised ? _beam.Queue : queue;
        Cannon.Get<ShooterCharacter>()?.GetCharacterAnimation().Alive()?.SetRenderQueue(isRaised ? _beam.Queue : -1);
    }
}
