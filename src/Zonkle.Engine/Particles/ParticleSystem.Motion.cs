/*
 * Moves, emits and draws the particles of a system, the living ones filling the first Count places
 * of _particles. Each Advance first flies the old ones on, then adds those that fall due, and only
 * then notes the node's place in _lastPlace, since emission needs the way made since the previous
 * call. Emit changes no particle: it derives colour, size and turn from age and hands the draw
 * list one quad for each visible one.
 */
using System.Numerics;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Graphics;

namespace Zonkle.Engine.Particles;

/// <summary>Birth, flight and drawing of particles.</summary>
public sealed partial class ParticleSystem
{
    private const float DegreesToRadians = MathF.PI / 180f;

    void IAnimated.Advance(float delta)
    {
        if (!IsPlaying) return;
        Fly(delta);
        bool emitting = EmitFor(delta);
        _lastPlace = Node.Position;
        // A system that no longer emits plays on until its last particle has died.
        IsPlaying = emitting || Count > 0;
    }

    public override void Emit(DrawList list)
    {
        if (Count == 0 || Sprites.Count == 0) return;
        var library = Host.Service<SpriteLibrary>();
        // With InWorld, Add has already put the particles into world space; the node's matrix
        // would move them a second time.
        Matrix4x4 toWorld = InWorld ? Matrix4x4.Identity : Node.ToWorld;
        foreach (ref readonly Particle particle in _particles.AsSpan(0, Count))
        {
            // Age runs from 0 at birth to 1 at death: 0.5 of 2 seconds left gives 0.75. Add keeps
            // Lifetime above zero for this division.
            float age = 1f - particle.RemainingLifetime / particle.Lifetime;
            Color color = (Colors.Count == 0 ? particle.Color : particle.Color * At(Colors, age)).Faded(GroupAlpha);
            float size = Sizes.Count == 0 ? particle.Size : particle.Size * At(Sizes, age);
            if (color.A == 0 || size <= 0f) continue;

            Sprite sprite = library.Get(Sprites[particle.Sprite]);
            float degrees = particle.Angle;
            // Turns the sprite's right side towards the flight: a velocity of (0, 1) adds 90
            // degrees.
            if (AlongFlight) degrees += MathF.Atan2(particle.Velocity.Y, particle.Velocity.X) / DegreesToRadians;
            (float sin, float cos) = MathF.SinCos(degrees * DegreesToRadians);
            // Only the width follows the cosine. At one turn a second it is zero after 0.25
            // seconds and mirrored at full width after 0.5.
            float width = particle.Tumble == 0f ? size : size * MathF.Cos(particle.Tumble * (particle.Lifetime - particle.RemainingLifetime) * 2f * MathF.PI);
            var right = new Vector2(cos, sin) * width;
            var up = new Vector2(-sin, cos) * size;
            var middle = new Vector2(particle.Position.X, particle.Position.Y);
            // Sway shifts only the drawn middle, not Position. The lifetime in the phase keeps
            // particles of different lifetimes from swinging in step.
            if (Sway.X != 0f)
                middle.X += Sway.X * MathF.Sin((particle.Lifetime - particle.RemainingLifetime) * Sway.Y * 2f * MathF.PI + particle.Lifetime * 40f);

            Bounds drawn = sprite.Drawn;
            Vector2 low = sprite.TextureMin, high = sprite.TextureMax;
            list.Quad(new DrawState(sprite.Texture, Blend, Clip),
                Corner(drawn.Min.X, drawn.Max.Y, low),
                Corner(drawn.Max.X, drawn.Max.Y, new Vector2(high.X, low.Y)),
                Corner(drawn.Max.X, drawn.Min.Y, high),
                Corner(drawn.Min.X, drawn.Min.Y, new Vector2(low.X, high.Y)));

            Vertex Corner(float x, float y, Vector2 texture) =>
                new(Vector2.Transform(middle + right * x + up * y, toWorld), texture, color);
        }
    }

    /// <summary>Moves the living on and closes the gaps of the dead, keeping their order.</summary>
    private void Fly(float delta)
    {
        // The exponential makes drag independent of the frame rate: with Drag 1, two steps of 0.5
        // seconds keep as much speed as one of 1 second.
        float kept = MathF.Exp(-Drag * delta);
        int living = 0;
        for (int i = 0; i < Count; i++)
        {
            ref Particle particle = ref _particles[i];
            particle.RemainingLifetime -= delta;
            if (particle.RemainingLifetime <= 0f) continue;
            particle.Velocity.Y -= Gravity * delta;
            particle.Velocity *= kept;
            particle.Position += new Vector3(particle.Velocity * delta, 0f);
            particle.Angle += particle.Spin * delta;
            // The target place is never ahead of i, so no unvisited particle is overwritten. If
            // the second of three dies, the third moves into its place.
            _particles[living++] = particle;
        }
        Count = living;
    }

    /// <summary>Throws out what falls due in this time; false once the system has no more to give.</summary>
    private bool EmitFor(float delta)
    {
        if (_time == Stopped || (_time >= Duration && !Looping)) return false;
        float from = _time;
        _time += delta;
        // Below zero the system is still waiting: it counts as emitting, so that it keeps playing,
        // but throws nothing out.
        if (_time < 0f) return true;

        // The frame covers the time from its start, at least 0, up to but without this end, so a
        // burst on the border of two frames comes once. Going from -0.1 to 0.2 counts as 0.2
        // seconds.
        float until = MathF.Min(_time, Duration);
        if (Emission)
        {
            for (int i = 0; i < Bursts.Count; i++)
            {
                // The burst at 0 also belongs to the frame that begins there.
                if (Bursts[i].Time >= MathF.Max(from, 0f) && Bursts[i].Time < until)
                    for (int count = Bursts[i].Count; count > 0; count--) Add(1f);
            }
            float fresh = Rate * (until - MathF.Max(from, 0f)) + RatePerUnit * Vector3.Distance(_lastPlace, Node.Position);
            // Fractions carry over: a Rate of 10 over 0.25 seconds owes 2.5, throws out 2 and
            // leaves 0.5 for the next frame.
            _owed += fresh;
            // A hair more, so that a rate over whole seconds isn't one short by rounding.
            int due = (int)(_owed + 1e-3f);
            _owed -= due;
            // Spreads the new ones along the way: four get 0.25, 0.5, 0.75 and 1, where 1 is the
            // node's present place.
            for (int i = 1; i <= due; i++) Add((float)i / due);
        }
        if (_time < Duration) return true;
        // A new round starts at 0, not below it, so the wait before the first round isn't
        // repeated.
        if (Looping) _time = 0f;
        return Looping;
    }

    /// <summary>One new particle, on the way that the system made since the last frame.</summary>
    private void Add(float way)
    {
        Reserve();
        // If there is still no room after Reserve, the particle is dropped silently.
        if (Count == _particles.Length) return;
        Vector2 place = DecorRandom.InsideUnitCircle();
        // The exact middle has no direction, and normalizing it would give NaN; the same holds for
        // Outward below, which falls back on the heading.
        if (FromRim && place != Vector2.Zero) place = Vector2.Normalize(place);
        place *= Area;
        // Spread is the full angle, half to each side: Direction 90 and Spread 30 give 75 to 105
        // degrees.
        float heading = (Direction + Spread * DecorRandom.Range(-0.5f, 0.5f)) * DegreesToRadians;
        Vector2 flight = Outward && place != Vector2.Zero ? Vector2.Normalize(place) : new Vector2(MathF.Cos(heading), MathF.Sin(heading));
        flight *= Pick(Speed);
        float size = Pick(StartSize);
        float angle = Pick(Angle);
        var position = new Vector3(place, 0f);
        if (InWorld)
        {
            // Place, flight, size and angle are converted once, at birth, so later moves of the
            // node leave the particle alone. The offset sets it back along the way: with way 0.25
            // after a move of 4 units, it starts 3 units behind.
            Matrix4x4 toWorld = Node.ToWorld;
            position = Vector3.Transform(position, toWorld) + (_lastPlace - Node.Position) * (1f - way);
            flight = Vector2.TransformNormal(flight, toWorld);
            size *= MathF.Abs(Node.WorldScale.Y);
            angle += Node.Angle;
        }
        float lifetime = MathF.Max(Pick(Lifetime), 0.001f);
        _particles[Count++] = new Particle
        {
            Position = position,
            Velocity = flight,
            Size = size,
            Angle = angle,
            Spin = Pick(Spin),
            Tumble = Pick(Tumble),
            Color = Tints.Count == 0 ? StartColor : StartColor * Tints[DecorRandom.Range(0, Tints.Count)],
            Sprite = DecorRandom.Range(0, Sprites.Count),
            Lifetime = lifetime,
            RemainingLifetime = lifetime,
        };
    }

    /// <summary>
    /// Equal ends give that value without drawing a random number.
    /// </summary>
    private float Pick(Vector2 range) => range.X == range.Y ? range.X : DecorRandom.Range(range.X, range.Y);

    /// <summary>
    /// The colours are stops spread evenly over the life; the list must not be empty. With three,
    /// age 0.75 gives place 1.5, halfway between the second and third. Age 1 or a single colour
    /// returns the last one, which has no successor to blend with.
    /// </summary>
    private static Color At(List<Color> colors, float age)
    {
        int last = colors.Count - 1;
        float place = Math.Clamp(age, 0f, 1f) * last;
        int index = (int)place;
        return index >= last ? colors[last] : Color.Lerp(colors[index], colors[index + 1], place - index);
    }

    private static float At(List<float> factors, float age)
    {
        int last = factors.Count - 1;
        float place = Math.Clamp(age, 0f, 1f) * last;
        int index = (int)place;
        return index >= last ? factors[last] : float.Lerp(factors[index], factors[index + 1], place - index);
    }
}
