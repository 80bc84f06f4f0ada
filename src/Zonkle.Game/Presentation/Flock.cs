namespace Zonkle.Game.Presentation;

/// <summary>A few things that fly together after a target, each by what its neighbours do.</summary>
public sealed class Flock
{
    private readonly List<Boid> _boids = [];

    /// <summary>The most by which a wish to go elsewhere changes a speed, in units a second squared.</summary>
    public float maxForce = 12f;

    public float maxSpeed = 5f;
    public float separationWeight = 1.5f;
    public float alignmentWeight = 1f;
    public float cohesionWeight = 1f;

    /// <summary>Nearer ones push each other away.</summary>
    public float desiredSeparation = 0.5f;

    /// <summary>Nearer ones fly alike and gather.</summary>
    public float neighborDistance = 1f;

    /// <summary>All stay at <see cref="zCoordinate"/>.</summary>
    public bool restrictTo2d = true;

    public float zCoordinate;

    public Node? followTarget { get; set; }

    public IReadOnlyList<Boid> boids => _boids;

    public void AddBoid(Vector3 position, Vector3 velocity) => _boids.Add(new Boid(this, position, velocity));

    /// <summary>Moves one after the other: the later ones see where the earlier ones are now.</summary>
    public void Run(float deltaT)
    {
        if (followTarget.Alive() is not { } target) return;
        Vector3 place = target.Position;
        for (int i = 0; i < _boids.Count; i++)
        {
            Boid boid = _boids[i];
            boid.Run(place, deltaT);
            if (restrictTo2d) boid.StayAt(zCoordinate);
        }
    }
}
