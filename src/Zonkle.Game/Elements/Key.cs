using Zonkle.Engine.Shapes;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A key that takes everything it is linked to off the board, and itself, at the first touch.</summary>
public sealed class Key : ZonklePhysicsComponent
{
    private const string LockName = "Lock";

    private readonly List<ZonkleSerializable> _actualUnlockObjects = [];
    private SpriteRenderer _sprite = null!;

    // Settings

    [Within(0, 2)]
    public float restitution = 1f;

    [Within(0, 10)]
    public float rolly = 1f;

    /// <summary>Played at everything that opens, and at the key.</summary>
    public Template? unlockEffectTemplate;

    /// <summary>Hangs on solid bricks and booms: what balls can't clear goes only with the key.</summary>
    public Template? lockTemplate;

    /// <summary>What the key opens: single things, or nodes that hold some.</summary>
    public Node[] unlockObjects = [];

    public override SerializableType serializableType => SerializableType.Key;

    public override bool hasDependencies => true;

    public override bool CountsAsTouch => true;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        _sprite = Node.RequireBelow<SpriteRenderer>();
        foreach (Node entry in unlockObjects)
        {
            int before = _actualUnlockObjects.Count;
            _actualUnlockObjects.AddRange(entry.GetAllBelow<ZonkleSerializable>(includeInactive: true).Where(static thing => thing.isSerializable));
            // A key that a touch brings may come when all that it opens is gone.
            if (_actualUnlockObjects.Count == before && Managers.boardManager.state < BoardManager.State.ReadyToShoot)
                ZDebug.LogError($"Keys may only unlock serializable objects! Could not find ZonkleSerializable component in {entry.Name} or its children.");
        }
    }

    public override void OnStart() => HangLocks();

    // The touch

    public override void OnCollision(PhysShape? other)
    {
        if (this.Alive() is null) return;
        // Backwards, since pegs may hang below something that opens too: it would take them along, and nobody would count them.
        for (int i = _actualUnlockObjects.Count - 1; i >= 0; i--)
            if (_actualUnlockObjects[i].Alive() is { } thing and not Peg { IsRemoved: true }) Open(thing);
        Managers.soundManager.OnKeyHit(Node);
        PlayUnlockEffect(Node);
        RemovePhysicsObject();
        Host.Destroy(Node);
        Managers.boardManager.PreventCoinFlip();
    }

    private void Open(ZonkleSerializable thing)
    {
        PlayUnlockEffect(thing.Node);
        // A peg that the level still hides was no part of the board, and counts for nothing.
        if (thing is not Peg { Node.ActiveInTree: true } peg)
        {
            (thing as ZonklePhysicsComponent)?.RemovePhysicsObject();
            Host.Destroy(thing.Node);
            return;
        }
        // An opened peg counts as touched: the level may ask for every orange one.
        if (!peg.IsTouched()) peg.ForceTouchedState(true);
        Managers.pegManager.RemovePeg(peg);
    }

    private void PlayUnlockEffect(Node place)
    {
        if (unlockEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(unlockEffectTemplate, place.Position);
    }

    private void HangLocks()
    {
        if (lockTemplate is null) return;
        foreach (ZonkleSerializable thing in _actualUnlockObjects)
            if (thing.Alive() is Peg { isIndestructible: true } or LinePhysics && thing.Node.Find(LockName) is null) lockTemplate.Instantiate(thing.Node);
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        PlaceBox(world, Node.Require<BoxCollider>().Size);
        _physShape!.SetRestitution(restitution);
        _physShape.SetRolly(rolly);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(_sprite.Sprite);
        writer.Write(_sprite.Scale);
        _actualUnlockObjects.RemoveAll(static thing => thing.Alive() is null);
        writer.Write(_actualUnlockObjects.Count);
        foreach (ZonkleSerializable thing in _actualUnlockObjects) writer.Write(thing.serializableID);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _sprite.Sprite = reader.ReadString();
        _sprite.Scale = reader.ReadVector3();
        _actualUnlockObjects.Clear();
        for (int count = reader.ReadInt32(); count > 0; count--)
            if (Managers.serializationManager.GetSerializableByID(reader.ReadInt32()) is { } thing) _actualUnlockObjects.Add(thing);
        HangLocks();
    }
}
