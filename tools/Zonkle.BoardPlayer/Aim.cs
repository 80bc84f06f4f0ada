/*
 * Chooses an angle for the cannon by trying random ones and scoring the shot that each would give.
 * Turn asks Worth for the score; Worth has Foresee simulate the balls and AddPower extend what
 * they reach, then adds up the value of the things gathered. The simulation starts from the
 * cannon's own rotation, so the cannon is turned about during the search and holds the chosen
 * angle only at the end.
 */
using System.Numerics;
using Zonkle.Engine.Time;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Physics;

namespace Zonkle.BoardPlayer;

/// <summary>Finds an aim as a player of some skill would.</summary>
internal sealed class Aim(Skill skill, Random chance)
{
    private const float WidestAngle = 78f;
    private const float LongestFlight = 5f;
    private const float SeatWorth = 10f;
    private const float SeatReach = 0.8f;

    /// <summary>
    /// A set, so that a thing reached by several balls, or by the power as well, counts once for
    /// the shot.
    /// </summary>
    private readonly HashSet<IPhysOwner?> _hit = [];
    /// <summary>
    /// Kept apart from _hit, so that AddPower can add to _hit while it walks through these.
    /// </summary>
    private readonly HashSet<IPhysOwner?> _touched = [];
    private readonly List<DromVector2> _contacts = [];
    private List<DroppableThing> _treasures = [];
    /// <summary>
    /// Worth of a red peg this turn: 2 if the only objective is about eggs or treasures, otherwise
    /// 10.
    /// </summary>
    private float _orangeWorth;

    public void Turn(Shooter cannon)
    {
        _treasures = Managers.objectRegistry.levelObjects.GetAllBelow<DroppableThing>();
        // Where eggs or treasures are the aim, orange pegs bring no more than points.
        _orangeWorth = Managers.objectivesManager.objectives is [EggHatcherObjective or DropTheThingObjective] ? 2f : 10f;
        // No shot is worth less than 0, so starting at -1 lets the first aim win even if it hits
        // nothing; later aims must be strictly better.
        float best = 0f, bestWorth = -1f;
        for (int i = 0; i < skill.Aims; i++)
        {
            float angle = Between(WidestAngle), worth = 0f;
            for (int look = 0; look < skill.Looks; look++)
            {
                // The looks spread evenly over the player's error: with 2 degrees and 3 looks they
                // lie at -2, 0 and 2, so an aim that still pays when missed a little scores
                // higher. A single look would divide by zero and takes the angle itself.
                cannon.rotationPoint.Angle = skill.Looks == 1 ? angle : angle + skill.ErrorDegrees * (2f * look / (skill.Looks - 1) - 1f);
                worth += Worth(cannon);
            }
            if (worth > bestWorth) (best, bestWorth) = (angle, worth);
        }
        // The long guide shows where the ball really goes: there is no error to be made.
        bool isShown = Managers.masterPowersManager.superGuide is not null;
        cannon.rotationPoint.Angle = isShown ? best : best + Between(skill.ErrorDegrees);
    }

    private float Between(float degrees) => (2f * chance.NextSingle() - 1f) * degrees;

    /// <summary>What the shot promises, all its balls and the Master's power together.</summary>
    private float Worth(Shooter cannon)
    {
        _hit.Clear();
        if (cannon.load is Shotgun fan)
        {
            float aim = cannon.rotationPoint.Angle;
            for (int i = 0; i < fan.numBallsToShoot; i++)
            {
                // Fans the balls evenly about the aim: 3 balls over 30 degrees leave at -15, 0 and
                // 15.
                cannon.rotationPoint.Angle = aim + fan.fireRangeInDegrees * ((float)i / (fan.numBallsToShoot - 1) - 0.5f);
                Foresee(cannon);
            }
            cannon.rotationPoint.Angle = aim;
        }
        else
        {
            Foresee(cannon);
        }
        AddPower(cannon);
        float worth = 0f;
        foreach (IPhysOwner? thing in _hit)
        {
            worth += thing switch
            {
                Peg { isIndestructible: false } peg => WorthOf(peg),
                EggHatcher or DroppableThing or Key => 10f,
                ExplodingBarrel => 4f,
                // A puffer that is about to burst costs the game.
                TimeBomb bomb => bomb.currentTurnsRemaining <= 2 ? 15f : 3f,
                Baddie or Spider => 1f,
                _ => 0f,
            };
        }
        return worth;
    }

    private void Foresee(Shooter cannon)
    {
        int touches = Managers.masterPowersManager.superGuide is { } guide ? Math.Max(skill.Touches, guide.reach.Contacts) : skill.Touches;
        int slides = 0;
        _touched.Clear();
        _contacts.Clear();
        cannon.SimulateOneBall(false, Clock.FixedDelta * Managers.physLibManager.defaultTimeStepMultiplier, LongestFlight, touches, _contacts, _touched, ref slides, true, null);
        _hit.UnionWith(_touched);
    }

    /// <summary>Adds what the Master's power will reach, as far as every player can see it.</summary>
    private void AddPower(Shooter cannon)
    {
        if (Managers.masterPowersManager.currentMasterPower is not { } power || !power.IsActive()) return;
        switch (power)
        {
            case BlueYourself blast:
                foreach (Peg blue in _touched.OfType<Peg>().Where(peg => peg.type == Peg.Type.Default))
                    _hit.UnionWith(Managers.pegManager.FindPegsInRadius(blue.Node.Position, blast.blastRadius));
                break;
            // The scream is followed along two lines, from the cannon to the first contact and on
            // to the microphone, so it needs both a contact and a bucket.
            case SonicScream scream when _contacts is [var contact, ..] && Managers.objectRegistry.bucket is { } bucket:
                var corner = new Vector3(contact.x, contact.y, 0f);
                _hit.UnionWith(Managers.physLibManager.GetPhysicsComponentsAlongLine(scream.screamWidth / 2f, cannon.firePoint.Position, corner));
                _hit.UnionWith(Managers.physLibManager.GetPhysicsComponentsAlongLine(scream.screamWidth / 2f, corner, scream.MicrophonePlace(bucket)));
                break;
        }
    }

    /// <summary>A treasure falls when what it rests on is gone.</summary>
    private static bool HoldsUp(Peg peg, DroppableThing treasure) =>
        peg.Node.Position.Y < treasure.Node.Position.Y && Vector3.Distance(peg.Node.Position, treasure.Node.Position) < SeatReach;

    private float WorthOf(Peg peg)
    {
        // Comes first, so a peg that holds up a treasure counts 10 whatever its type or armour.
        // Otherwise armour lowers the worth: an armoured green peg is 8 * 0.6 = 4.8.
        if (_treasures.Exists(treasure => HoldsUp(peg, treasure))) return SeatWorth;
        return peg.type switch { Peg.Type.Red => _orangeWorth, Peg.Type.Green => 8f, Peg.Type.Purple => 5f, _ => 1f } * (peg.IsArmored ? 0.6f : 1f);
    }
}
