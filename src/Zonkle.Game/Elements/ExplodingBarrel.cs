/*
 * Counts hits by stepping through a list of pictures, and sets off one explosion at the end.
 * TakeHits and a catch in the bucket both lead to Explode, which marks the barrel, passes the
 * blast to things and pegs in reach, and leaves the removal for later. A fall below the floor
 * skips all that and destroys the node at once. _currentState is the index of the picture shown,
 * and Show keeps the two in step.
 */
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Elements;

/// <summary>A barrel that takes some hits and bursts with the last one, or in the bucket, and hits all around it.</summary>
public sealed class ExplodingBarrel : LooseElement
{
    // Settings

    /// <summary>A picture for each state, from whole to burst.</summary>
    public List<Node> stateProgression = [];

    /// <summary>Reach of the explosion in world units.</summary>
    [Within(0, 20)]
    public float blastRadius = 1.75f;

    /// <summary>Seconds from the explosion to its hits.</summary>
    [Within(0, 5)]
    public float activationDelay = 0.1f;

    /// <summary>The pooled effect of the explosion; "" for none, and no sound.</summary>
    public string explosionEffect = ObjectPoolManager.PoolType.ExplodingBarrel;

    // State

    private int _currentState;
    private bool _dropped;

    public bool Exploded { get; private set; }

    public override SerializableType serializableType => SerializableType.ExplodingBarrel;

    public override ContactKind contactKind => ContactKind.ExplodingBarrel;

    protected override bool isOutOfPlay => Exploded || _dropped;

    // Hits

    public override bool TakeHits(int count, bool byFire = false)
    {
        if (isOutOfPlay) return false;
        // A large enough count bursts the barrel from any state. In the loop, hits left over after
        // the bursting one do nothing, since the state is then the last.
        if (count >= AllCountedHits) Explode();
        else for (int hit = 0; hit < count; hit++) RegisterHit();
        return true;
    }

    private void RegisterHit()
    {
        // With four pictures, last is 3: the first two hits crack it to states 1 and 2, and the
        // third explodes it and shows 3. With one picture or none, counted hits have no effect.
        int last = stateProgression.Count - 1;
        if (_currentState < last - 1) Crack();
        else if (_currentState < last) Explode();
    }

    private void Crack()
    {
        Show(_currentState + 1);
        // Show has already moved _currentState on, so this pops the new picture.
        stateProgression[_currentState].Pop(0.2f);
        Managers.soundManager.ExplodingBarrelCrack(Node);
    }

    private void Explode()
    {
        if (Exploded) return;
        // Set before the blast goes out, so that a hit coming back through TakeHits is refused.
        Exploded = true;
        Show(stateProgression.Count - 1);
        Vector3 place = Node.Position;
        List<ZonklePhysicsComponent> reached = Managers.physLibManager.GetPhysicsComponentsInRadius(blastRadius, MotraToDromVec(place));
        // These hits wait for activationDelay, while the fires below go out at once. The loop
        // reads the same list, so it must still be filled after this call.
        Managers.effectManager.ExplodePhysicsObjects(reached, activationDelay);
        SharedManagers.Find<IChallengeCounter>().RecordPinataExploded();
        // Its brine puts out every fire.
        foreach (ZonklePhysicsComponent thing in reached) thing.Node.Get<FirePit>()?.Extinguish();
        Managers.effectManager.ExplodePegs(Managers.pegManager.FindPegsInRadius(place, blastRadius), activationDelay);
        StartExplosionAnimation();
        this.InvokeAsync(RemovalDelay, RemovePhysicsObjectAndDestroy);
    }

    private void StartExplosionAnimation()
    {
        if (explosionEffect.Length == 0) return;
        Managers.effectManager.PlayPooledParticleEffect(explosionEffect, Node.Position);
        Managers.soundManager.ExplodingBarrelExplode(Node);
    }

    private void Show(int state)
    {
        _currentState = state;
        for (int i = 0; i < stateProgression.Count; i++) stateProgression[i].SetActive(i == state);
    }

    // Leaving the board

    protected override void OnCaught(Bucket bucket)
    {
        bucket.PunchGlow();
        Explode();
    }

    protected override void OnFellOut() => BarrelDropped();

    private void BarrelDropped()
    {
        // Refuses hits that arrive before the node is gone.
        _dropped = true;
        Host.Destroy(Node);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(Exploded);
        writer.Write(_dropped);
        // One flag per picture and no count, so a snapshot fits only a barrel with equally many
        // pictures; otherwise the values after them would be misread.
        foreach (Node picture in stateProgression) writer.Write(picture.ActiveSelf);
        writer.Write(isDynamicPhysicsObject);
        writer.Write(_currentState);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        Exploded = reader.ReadBoolean();
        _dropped = reader.ReadBoolean();
        foreach (Node picture in stateProgression) picture.SetActive(reader.ReadBoolean());
        isDynamicPhysicsObject = reader.ReadBoolean();
        _currentState = reader.ReadInt32();
    }
}
