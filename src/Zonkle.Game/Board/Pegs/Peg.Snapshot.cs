/*
 * Writes a peg's state to a binary stream and reads it back. The fields carry no names or tags, so
 * Deserialize must read the same types in the same order as Serialize writes them. The saved
 * colour and armour return as start settings, which PostStartInit applies: at once on a started
 * peg, otherwise when EnsureStarted runs.
 */
using Zonkle.Engine.Shapes;

namespace Zonkle.Game.Board.Pegs;

/// <summary>What a snapshot of the board keeps of a peg. Armour comes back whole.</summary>
public sealed partial class Peg
{
    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write((byte)_type);
        writer.Write(path is not null);
        writer.Write(crumbleOnTouch);
        writer.Write(IsArmored);
        writer.Write(isIndestructible);
        // A refilling board only switches cleared pegs off. Once back, they collide as the level has it.
        writer.Write(IsRemoved ? collideableByDefault : _collisionsEnabled);
        writer.Write(isBrick);
        // The flag just written is false here, so Deserialize skips the brick fields too.
        if (_boxCollider is null) return;
        writer.Write(stampedBrick);
        writer.Write(pathStartDistance);
        writer.Write(radians);
        writer.Write(startRadians);
        writer.Write(distToOvalCenter);
        writer.Write(vectorToCenter.X);
        writer.Write(vectorToCenter.Y);
        writer.Write(overrideCurveRadius);
        writer.Write(ensureEvenDivisionOfCircle);
        writer.Write(_boxCollider.Size.X);
        writer.Write(_boxCollider.Size.Y);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        initialType = (Type)reader.ReadByte();
        // Only the presence of a path is saved; the path itself is looked up on the parent node.
        if (reader.ReadBoolean()) (path = Node.Parent?.Get<PegPath>())?.TakeBack(Node);
        crumbleOnTouch = reader.ReadBoolean();
        startArmored = reader.ReadBoolean();
        isIndestructible = reader.ReadBoolean();
        collideableByDefault = _collisionsEnabled = reader.ReadBoolean();
        if (reader.ReadBoolean())
        {
            stampedBrick = reader.ReadBoolean();
            pathStartDistance = reader.ReadSingle();
            radians = reader.ReadSingle();
            startRadians = reader.ReadSingle();
            distToOvalCenter = reader.ReadSingle();
            vectorToCenter = new Vector3(reader.ReadSingle(), reader.ReadSingle(), 0f);
            overrideCurveRadius = reader.ReadSingle();
            ensureEvenDivisionOfCircle = reader.ReadBoolean();
            _boxCollider = Node.Require<BoxCollider>();
            _boxCollider.Size = new Vector2(reader.ReadSingle(), reader.ReadSingle());
        }

        _touched = false;
        StopHitAnimation();
        if (!_started) return;
        PostStartInit();
        if (isBrick) SetUpBrick();
        // Must follow SetUpBrick, which resets a clearable brick's sprite to brick0 whatever its
        // colour or armour.
        RefreshSprite();
        RefreshAlpha();
        // With no outline left, CreateBrickShape bends a curved brick anew from the restored
        // values.
        _collisionVerts = null;
        _physShape = null;
    }
}
