/*
 * Keeps a physics line stretched between the child nodes p0 and p1, and shows by a sprite's alpha
 * whether it is switched on. OnCreate finds the ends and must run first, since placing the line
 * and both snapshot methods use them. CreatePhysicsObject makes the shape once and reuses it
 * afterwards. The look follows _collisionsEnabled, so ForceToggleState and Deserialize finish with
 * ShowState.
 */
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A straight segment between two child nodes that balls bounce off on both sides: a wall, or a blocker that can be switched off.</summary>
public sealed class LinePhysics : ZonklePhysicsComponent
{
    /// <summary>Lines that balls fall through.</summary>
    public const int NetGroupID = 3;

    private Node _transformP0 = null!;
    private Node _transformP1 = null!;
    /// <summary>
    /// Optional: a line without this child works, and its snapshot holds default values instead.
    /// </summary>
    private Node? _borderLeft;
    private SpriteRenderer? _toggleSprite;

    [Within(0, 2)]
    public float restitution = 1f;

    [Within(0, 10)]
    public float rolly = 1f;

    /// <summary>Carries the sprite whose alpha shows whether the line is on.</summary>
    public Node? toggleIndicatorImage;

    /// <summary>Part of snapshots, as a blocker.</summary>
    public bool serializeAsBlocker;

    [Within(0, 1)]
    public float alphaWhenCollisionsOff = 0.4f;

    /// <summary>A side wall of the board.</summary>
    public bool isWall;

    /// <summary>Stops only what lies loose on the board: balls fall through.</summary>
    public bool isNet;

    public override SerializableType serializableType => serializeAsBlocker ? SerializableType.Blocker : SerializableType.NotSerializable;

    public override ContactKind contactKind => ContactKind.Blocker;

    public override void OnCreate()
    {
        base.OnCreate();
        _transformP0 = End("p0");
        _transformP1 = End("p1");
        _borderLeft = Node.Find("border_left");
    }

    public override void OnStart()
    {
        // Until this is set, ShowState does nothing, so the call below catches up on whatever
        // state was set before.
        _toggleSprite = toggleIndicatorImage?.Get<SpriteRenderer>();
        ShowState();
    }

    public override void CreatePhysicsObject(PhysWorld world)
    {
        // User data, bounce, roll and group are set only when the shape is made; later changes to
        // those fields don't reach it through this method.
        if (_physShape is not PhysShapeLine line)
        {
            _physShape = line = world.CreateShape_Line(false);
            line.SetUserData(this);
            line.SetRestitution(restitution);
            line.SetRolly(rolly);
            if (isNet) line.mGroupID = NetGroupID;
        }
        else
        {
            // The kept shape goes back into the world only while the line is switched on, so a
            // blocker that is off stays off when shapes are placed again.
            AddShapeIfCollisionsEnabled(world);
        }
        // World positions, read at each call for a new shape and a kept one alike, so the line
        // follows ends that have moved since.
        Vector3 start = _transformP0.Position;
        Vector3 end = _transformP1.Position;
        line.Init(start.X, start.Y, end.X, end.Y);
        ShowState();
    }

    public override void ForceToggleState(bool state, PhysWorld? world)
    {
        base.ForceToggleState(state, world);
        ShowState();
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        // A value is written even where the sprite or the border is missing, so the record has the
        // same fields for each line and Deserialize needs no flags to find its way.
        writer.Write(Node.GetBelow<SpriteRenderer>(includeInactive: true)?.Sprite ?? "");
        writer.Write(_transformP0.LocalPosition);
        writer.Write(_transformP1.LocalPosition);
        writer.Write(_borderLeft?.LocalScale ?? Vector3.One);
        writer.Write(_borderLeft?.LocalPosition ?? Vector3.Zero);
        writer.Write(_collisionsEnabled);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        string sprite = reader.ReadString();
        if (Node.GetBelow<SpriteRenderer>(includeInactive: true) is { } picture) picture.Sprite = sprite;
        _transformP0.LocalPosition = reader.ReadVector3();
        _transformP1.LocalPosition = reader.ReadVector3();
        // Both are read before the border is checked, since Serialize wrote them in any case.
        // Skipping them would leave the collision flag to be read from the wrong bytes.
        Vector3 scale = reader.ReadVector3();
        Vector3 position = reader.ReadVector3();
        if (_borderLeft is not null)
        {
            _borderLeft.LocalScale = scale;
            _borderLeft.LocalPosition = position;
        }
        _collisionsEnabled = reader.ReadBoolean();
        ShowState();
    }

    /// <summary>
    /// A missing end stops the line at creation with the node's path in the message, rather than
    /// with a null reference once the line is placed.
    /// </summary>
    private Node End(string name) =>
        Node.Find(name) ?? throw new InvalidOperationException($"'{Node.Path}' needs the children 'p0' and 'p1': the ends of the line.");

    private void ShowState()
    {
        // A line without an indicator has nothing to show. With the default setting, alpha is 1
        // when on and 0.4 when off.
        if (_toggleSprite is not null) _toggleSprite.Alpha = _collisionsEnabled ? 1f : alphaWhenCollisionsOff;
    }
}
