using Zonkle.Engine.Input;

namespace Zonkle.Game.Board.Cannon;

/// <summary>Fires the cannon.</summary>
public sealed class FireButton : Component
{
    public override void OnStart() => Node.Require<TouchItem>().Clicked += () => Managers.objectRegistry.activeShooter.Shoot(false, false);
}
