using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Boosts;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;

namespace Zonkle.Game.Elements;

/// <summary>
/// An egg that hatches when it has been hit often enough, or lands in the bucket. What hatches flies up through the
/// board and hits all it passes. An egg that falls below the floor is lost, unless a boost rescues it.
/// </summary>
public sealed partial class EggHatcher : LooseElement
{
    private const int PointsForBasket = 10000;

    // Settings

    /// <summary>The pictures of the three stages; one of them is shown.</summary>
    public Node state_whole = null!;
    public Node state_cracked = null!;
    public Node state_very_cracked = null!;

    /// <summary>The empty shell.</summary>
    public Node? state_hatched;

    public Node? twinkleEffect;

    [Within(0, 1000000)]
    public int pointsForHatch = 5000;

    public Template? hatchFX;
    public Template? crackFX;
    public Template? bucketEffectTemplate;

    // State

    public bool Hatched { get; private set; }

    /// <summary>It fell off the board, and waits for somebody to bring it back.</summary>
    public bool Dropped { get; private set; }

    public override SerializableType serializableType => SerializableType.Egg;

    public override ContactKind contactKind => ContactKind.EggHatcher;

    public override bool CountsAsTouch => true;

    protected override bool isOutOfPlay => Hatched || Dropped;

    /// <summary>Whether a hit would hatch it right now.</summary>
    public bool CanHatchNextHit() => timeUntilCollisionAllowed <= 0f && state_very_cracked.ActiveSelf;

    public event Action? OnHatched;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        if (Managers.eggHatcherObjective is { } objective) objective.AddHatcher(this);
        else ZDebug.LogWarning($"'{Node.Path}' lies on a board without an EggHatcherObjective: it counts for nothing.");
        twinkleEffect?.SetActive(true);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (!Managers.InstanceInitialized()) return;
        Managers.boardManager.shotCompleteLock.Release(this);
        Managers.eggHatcherObjective?.RemoveHatcher(this);
    }

    // Hits

    public override bool TakeHits(int count, bool byFire = false)
    {
        if (isOutOfPlay) return false;
        if (count >= AllCountedHits) Hatch();
        else for (int hit = 0; hit < count; hit++) RegisterHit();
        return true;
    }

    private void RegisterHit()
    {
        if (state_whole.ActiveSelf) Crack(state_whole, state_cracked, isSecond: false);
        else if (state_cracked.ActiveSelf) Crack(state_cracked, state_very_cracked, isSecond: true);
        else if (state_very_cracked.ActiveSelf) Hatch();
    }

    private void Crack(Node before, Node after, bool isSecond)
    {
        if (crackFX is not null) Managers.effectManager.PlayParticleEffect(crackFX, Node.Position, null, Node);
        before.SetActive(false);
        after.SetActive(true);
        after.Pop(0.22f);
        Managers.soundManager.EggCrack(isSecond);
    }

    // Leaving the board

    protected override void OnCaught(Bucket bucket)
    {
        if (bucketEffectTemplate is not null) Managers.effectManager.PlayParticleEffect(bucketEffectTemplate, bucket.Node.Position, null, bucket.Node);
        Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, PointsForBasket);
        Hatch();
        Managers.soundManager.EggDroppedInBucket(Node);
    }

    protected override void OnFellOut()
    {
        if (SharedManagers.boostManager.GetBoost(Boost.BoostType.EggNet)?.RescueEgg(this) == true) return;
        Dropped = true;
        _physShape?.SetActive(false);
        _physShape?.SetVelocity(0f, 0f);
        // First, since an egg that is switched off lets the shot end, and the board must know of the loss by then.
        Managers.eggHatcherObjective?.DroppedEgg(this);
        Node.SetActive(false);
    }

    /// <summary>Brings a lost egg back into play, at the place where the caller has put it.</summary>
    public void RestoreDroppedEgg()
    {
        Dropped = false;
        _physShape?.SetActive(isDynamicPhysicsObject);
        Node.SetActive(true);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(Hatched);
        writer.Write(Dropped);
        writer.Write(state_whole.ActiveSelf);
        writer.Write(state_cracked.ActiveSelf);
        writer.Write(state_very_cracked.ActiveSelf);
        writer.Write(state_hatched?.ActiveSelf == true);
        writer.Write(isDynamicPhysicsObject);
        writer.Write(phoenix.ActiveSelf);
        writer.Write(phoenix.LocalPosition);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        Hatched = reader.ReadBoolean();
        Dropped = reader.ReadBoolean();
        state_whole.SetActive(reader.ReadBoolean());
        state_cracked.SetActive(reader.ReadBoolean());
        state_very_cracked.SetActive(reader.ReadBoolean());
        bool isShellShown = reader.ReadBoolean();
        state_hatched?.SetActive(isShellShown);
        isDynamicPhysicsObject = reader.ReadBoolean();
        phoenix.SetActive(reader.ReadBoolean());
        phoenix.LocalPosition = reader.ReadVector3();
        _physShape?.SetActive(isDynamicPhysicsObject && !Dropped);
    }
}
