using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;

namespace Zonkle.Game.Masters;

/// <summary>What a power sends across the board by itself: it smashes what it passes.</summary>
public abstract class SmashingFlight : Component
{
    private const int HitsForPegs = 3;

    private readonly List<ZonklePhysicsComponent> _physicsComponentsInRadius = [];

    /// <param name="radius">World units.</param>
    /// <param name="useCircleRadii">Round things are met at their rim, not at their centre.</param>
    /// <param name="pegCrumbleDelay">Seconds until a peg is gone; with 0 it goes with the others.</param>
    protected void HitSurroundings(float radius, bool useCircleRadii, float pegCrumbleDelay)
    {
        Managers.physLibManager.GetPhysicsComponentsInRadiusByMotraPosition(radius, Node.Position, _physicsComponentsInRadius, useCircleRadii);
        foreach (ZonklePhysicsComponent thing in _physicsComponentsInRadius)
        {
            if (thing is Peg peg) peg.HitAndClear(HitsForPegs, pegCrumbleDelay);
            else if (!thing.TakeHits(ZonklePhysicsComponent.AllCountedHits)) thing.OnAreaEffect();
        }
        _physicsComponentsInRadius.Clear();
    }
}
