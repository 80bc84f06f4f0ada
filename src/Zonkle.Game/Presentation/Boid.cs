/*
 * Moves one member of a flock by steering forces. Run adds a pull to the target to three weighted
 * forces from the other boids, then updates velocity and, with it, location. Weights, limits and
 * the list of boids are read from the shared flock on each call, so a boid sees the others as they
 * are at that moment.
 */
namespace Zonkle.Game.Presentation;

/// <summary>One of a <see cref="Flock"/>: it wants to reach the target, to keep its distance, and to fly with the others.</summary>
public sealed class Boid(Flock flock, Vector3 location, Vector3 velocity)
{
    private const float Nothing = 1e-5f;

    public Vector3 location { get; private set; } = location;

    public Vector3 velocity { get; private set; } = velocity;

    public void Run(Vector3 target, float deltaT)
    {
        // The target has the fixed weight 1, so the flock's three weights are relative to it.
        Vector3 acceleration = Seek(target) + Separate() * flock.separationWeight + Align() * flock.alignmentWeight + Cohesion() * flock.cohesionWeight;
        velocity = Limit(velocity + acceleration * deltaT, flock.maxSpeed);
        location += velocity * deltaT;
    }

    public void StayAt(float z)
    {
        // Without clearing the speed along z, the next Run would carry it out of the plane again.
        velocity = velocity with { Z = 0f };
        location = location with { Z = z };
    }

    private Vector3 Seek(Vector3 target) => SteerTowards(target - location);

    /// <summary>The nearer another one is, the harder it pushes.</summary>
    private Vector3 Separate()
    {
        Vector3 sum = Vector3.Zero;
        int count = 0;
        for (int i = 0; i < flock.boids.Count; i++)
        {
            Boid other = flock.boids[i];
            float distance = Vector3.Distance(location, other.location);
            // Distance 0 leaves out the boid itself, and also another at exactly the same place,
            // for which there is no direction.
            if (distance <= 0f || distance >= flock.desiredSeparation) continue;
            // A unit direction divided by the distance: 0.5 away pushes with 2, 2 away with 0.5.
            sum += Direction(location - other.location) / distance;
            count++;
        }
        // Pushes that cancel out must not reach SteerTowards, which answers a zero course with a
        // force against the current velocity.
        return count == 0 || sum == Vector3.Zero ? Vector3.Zero : SteerTowards(sum / count);
    }

    private Vector3 Align() => CountNeighbors(static other => other.velocity, out Vector3 sum) is > 0 and var count ? SteerTowards(sum / count) : Vector3.Zero;

    /// <summary>
    /// The mean is a place, so it goes through Seek; Align's mean is already a course.
    /// </summary>
    private Vector3 Cohesion() => CountNeighbors(static other => other.location, out Vector3 sum) is > 0 and var count ? Seek(sum / count) : Vector3.Zero;

    private int CountNeighbors(Func<Boid, Vector3> value, out Vector3 sum)
    {
        int count = 0;
        sum = Vector3.Zero;
        for (int i = 0; i < flock.boids.Count; i++)
        {
            Boid other = flock.boids[i];
            float distance = Vector3.Distance(location, other.location);
            if (distance <= 0f || distance >= flock.neighborDistance) continue;
            sum += value(other);
            count++;
        }
        return count;
    }

    /// <summary>The push that brings it onto a course at full speed.</summary>
    private Vector3 SteerTowards(Vector3 course) => Limit(Direction(course) * flock.maxSpeed - velocity, flock.maxForce);

    private static Vector3 Direction(Vector3 vector) => vector.Length() is > Nothing and var length ? vector / length : Vector3.Zero;

    /// <summary>
    /// Comparing squares saves a root for vectors within the limit, and a zero vector is never
    /// divided.
    /// </summary>
    private static Vector3 Limit(Vector3 vector, float most) => vector.LengthSquared() > most * most ? vector / vector.Length() * most : vector;
}
