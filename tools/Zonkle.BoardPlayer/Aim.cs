using System.Numerics;
using Zonkle.Engine.Time;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.BoardPlayer;

/// <summary>Finds an aim as a player of some skill would.</summary>
internal sealed class Aim(Skill skill, Random chance)
{
    private const float WidestAngle = 78f;
    private const float LongestFlight = 5f;
    private const float SeatWorth = 10f;
    private const float SeatReach = 0.8f;

    private readonly HashSet<IPhysOwner?> touched = [];
    private readonly List<DromVector2> unused = [];
    private List<DroppableThing> treasures = [];

    public void Turn(Shooter cannon)
    {
        treasures = Managers.objectRegistry.levelObjects.GetAllBelow<DroppableThing>();
        float best = 0f, bestWorth = -1f;
        for (int i = 0; i < skill.Aims; i++)
        {
            float angle = Between(WidestAngle), worth = 0f;
            for (int look = 0; look < skill.Looks; look++)
            {
                cannon.rotationPoint.Angle = skill.Looks == 1 ? angle : angle + skill.ErrorDegrees * (2f * look / (skill.Looks - 1) - 1f);
                worth += Worth(cannon);
            }
            if (worth > bestWorth) (best, bestWorth) = (angle, worth);
        }
        cannon.rotationPoint.Angle = best + Between(skill.ErrorDegrees);
    }

    private float Between(float degrees) => (2f * chance.NextSingle() - 1f) * degrees;

    private float Worth(Shooter cannon)
    {
        touched.Clear();
        int slides = 0;
        cannon.SimulateOneBall(false, Clock.FixedDelta * Managers.physLibManager.defaultTimeStepMultiplier, LongestFlight, skill.Touches, unused, touched, ref slides, true, null);
        float worth = 0f;
        foreach (IPhysOwner? owner in touched)
        {
            worth += owner switch
            {
                Peg { isIndestructible: false } peg => WorthOf(peg),
                EggHatcher or DroppableThing => 10f,
                ExplodingBarrel => 4f,
                // One that is about to burst costs the game.
                TimeBomb bomb => bomb.currentTurnsRemaining <= 2 ? 15f : 3f,
                Baddie or Spider => 1f,
                _ => 0f,
            };
        }
        return worth;
    }

    /// <summary>A treasure falls when what it rests on is gone.</summary>
    private static bool HoldsUp(Peg peg, DroppableThing treasure) =>
        peg.Node.Position.Y < treasure.Node.Position.Y && Vector3.Distance(peg.Node.Position, treasure.Node.Position) < SeatReach;

    private float WorthOf(Peg peg)
    {
        if (treasures.Exists(treasure => HoldsUp(peg, treasure))) return SeatWorth;
        return peg.type switch { Peg.Type.Red => 10f, Peg.Type.Green => 8f, Peg.Type.Purple => 5f, _ => 1f } * (peg.IsArmored ? 0.6f : 1f);
    }
}
