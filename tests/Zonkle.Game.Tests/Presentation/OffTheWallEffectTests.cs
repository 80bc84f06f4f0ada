/*
 * Tests that an effect turns its particles towards a target that moves away, and sets their
 * lifetime so that they end when they reach it.
 */
using System.Numerics;
using Zonkle.Engine.Particles;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Tests.Presentation;

public sealed class OffTheWallEffectTests
{
    [Theory]
    [InlineData(1f, 3f)]
    [InlineData(0.5f, 6f)] // Everything on a board is smaller, and its particles are slower.
    public void Particles_turn_after_a_moving_target_and_end_there(float scale, float lifetime)
    {
        using var game = new TestGame();
        Node source = game.Host.Scenes.Create("Source"), target = game.Host.Scenes.Create("Target");
        source.LocalScale = new Vector3(scale);
        var particles = source.Add<ParticleSystem>(system => system.Speed = new Vector2(2f));
        source.Add<OffTheWallEffect>(effect => (effect.wallTarget, effect.particleSystems) = (target, [particles]));
        game.Run(0.1f);

        target.Position = new Vector3(6f, 0f, 0f);
        game.Run(0.1f);
        // Up, turned by 270 degrees counter-clockwise, points right, where the target is.
        Assert.Equal(270f, source.LocalAngle, 0.01f);
        // Distance over speed: 6 / 2 = 3 s. At half the scale the particles fly at 1 unit a second
        // and need 6 s.
        Assert.Equal(new Vector2(lifetime), particles.Lifetime);
    }
}
