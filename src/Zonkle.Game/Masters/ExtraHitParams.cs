/*
 * Picks a count by the kind of thing that was met and repeats that kind's own hit so often; other
 * kinds get nothing.
 */
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;

namespace Zonkle.Game.Masters;

/// <summary>Hits that an explosion deals on top of its own, by what it meets.</summary>
public sealed class ExtraHitParams
{
    [Within(0, 99)] public int numExtraPegHits;
    [Within(0, 99)] public int numExtraFirePitHits;
    [Within(0, 99)] public int numExtraEggHits;
    [Within(0, 99)] public int numExtraBarrelHits;
    [Within(0, 99)] public int numExtraSpiderHits;

    public void HitPhysicsObject(ZonklePhysicsComponent thing)
    {
        switch (thing)
        {
            // Pegs take their hits as collisions, with null because no ball or other body is
            // involved.
            case Peg: Repeat(numExtraPegHits, () => thing.OnCollision(null)); break;
            case FirePit: Repeat(numExtraFirePitHits, () => thing.TakeHits(1)); break;
            case EggHatcher: Repeat(numExtraEggHits, () => thing.TakeHits(1)); break;
            case ExplodingBarrel: Repeat(numExtraBarrelHits, () => thing.TakeHits(1)); break;
            case Spider spider: Repeat(numExtraSpiderHits, spider.RegisterHit); break;
        }
    }

    /// <summary>
    /// A count of 0, which the fields have unless set, deals nothing; 3 deals three hits at once,
    /// within the same call.
    /// </summary>
    private static void Repeat(int count, Action hit)
    {
        for (int i = 0; i < count; i++) hit();
    }
}
