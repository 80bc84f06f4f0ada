using Zonkle.Engine.Input;

namespace Zonkle.Game.Board.Snapshots;

/// <summary>For developers: the letter u puts the board back to before the last shot.</summary>
public sealed class UndoKey : Component
{
    private const char Letter = 'u';

    public override void OnUpdate()
    {
        if (!ZDebug.IsVerbose || !Host.Service<InputState>().Typed.Contains(Letter)) return;
        if (Managers.boardManager.canShoot && Managers.serializationManager.CanRestoreStateSnapshot())
            Managers.serializationManager.RestoreStateSnapshot(Managers.boardManager.lastShotSnapshotID);
    }
}
