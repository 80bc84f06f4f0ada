/*
 * Stores only the count of touched orange pegs and rebuilds the lists from the scene. Purple is
 * undone before a restore, and the lists are refilled after it.
 */
namespace Zonkle.Game.Board.Pegs;

/// <summary>What snapshots keep of the pegs as a whole; their lists are gathered anew.</summary>
public sealed partial class PegManager
{
    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(redPegsTouched);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        redPegsTouched = reader.ReadInt32();
    }

    private void OnBeforeStateSnapshotRestore()
    {
        foreach (Peg peg in _purplePegs) peg.type = Peg.Type.Default;
        _purplePegs.Clear();
    }

    private void OnStateSnapshotRestored()
    {
        // GatherPegs only appends, so without this each peg would be listed twice.
        List<Peg>[] lists =
            [_allPegsAndBricks, _pegs, _bricks, _redPegs, _greenPegs, _defaultPegs, _purplePegs, _armoredPegs, _indestructibleBricks, .. _groupedPegs];
        foreach (List<Peg> list in lists) list.Clear();
        GatherPegs();
        // GatherPegs sorts by kind, group and armour, but not by colour.
        foreach (Peg peg in _allPegsAndBricks) ListOfColor(peg.type)?.Add(peg);
        if (_allPegsAndBricks.Exists(peg => peg.IsBonusPeg))
        {
            Managers.minigameManager.SetShouldActivateMinigame(false);
            DestroyBonusStar();
        }
        // The next shot then keeps the restored purple pegs, and draws only if there are none.
        _selectPurplePegsNextShot = false;
    }
}
