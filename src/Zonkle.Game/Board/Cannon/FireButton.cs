using Zonkle.Engine.Input;

namespace Zonkle.Game.Board.Cannon;

/// <summary>Fires the cannon, as a tap on the board does.</summary>
public sealed class FireButton : Component
{
    public override void OnStart() => Node.Require<TouchItem>().Clicked += () => Managers.objectRegistry.touchTarget.Fire();
}
