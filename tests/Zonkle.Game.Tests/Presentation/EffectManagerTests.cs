/*
 * Tests how effects live and end: when they are destroyed, when they return to their pool, and how
 * wipes, punches and explosions behave over time. All of them go through the effect manager of a
 * game that the shooting range sets up, and time passes only when a test runs frames. Most checks
 * look shortly before and shortly after the moment at which something is due.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Particles;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Presentation;

public sealed class EffectManagerTests : IDisposable
{
    private readonly ShootingRange _range = new();

    private static EffectManager Effects => Managers.effectManager;

    public void Dispose() => _range.Dispose();

    [Fact]
    public void An_effect_goes_when_its_time_is_over_and_a_pooled_one_comes_back()
    {
        bool isComplete = false;
        // With a forced duration of 0.5 s the effect must still live at 0.4 s and be gone at 0.6
        // s, with its callback called.
        Node effect = Effects.PlayParticleEffect(_range.Game.Host.Content.GetTemplate("effects/star-pop"), Vector3.One, () => isComplete = true, forceDuration: 0.5f);
        _range.Game.Run(0.4f);
        Assert.NotNull(effect.Alive());
        _range.Game.Run(0.2f);
        Assert.Null(effect.Alive());
        Assert.True(isComplete);

        Node pooled = Effects.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ObjectiveComplete, Vector3.Zero);
        _range.Game.Run(3f);
        Assert.False(pooled.ActiveInTree);
        // Getting the same node again shows that it went back to the pool and wasn't destroyed.
        Assert.Same(pooled, Effects.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ObjectiveComplete, Vector3.Zero));
    }

    /// <summary>An effect goes when the duration of its top system is over, however much still flies. What is nearly gone by then may go with it.</summary>
    [Fact]
    public void No_effect_is_cut_off()
    {
        foreach (Template template in _range.Game.Host.Content.GetTemplates("effects"))
        {
            Node effect = template.Instantiate(active: false);
            // Effects that loop, or have no particle system on their top node, have no such end
            // and are passed over.
            if (effect.Get<ParticleSystem>() is not { Looping: false } top) continue;
            // The end of a system is its start delay, plus its latest emission, plus the longest
            // lifetime. With a delay of 0.1 s, bursts at 0 and 0.2 s, no rate and lifetimes up to
            // 0.5 s that is 0.8 s, so the top system has to last longer than 0.64 s. The appended
            // value also keeps Max from failing on a system without bursts.
            float last = effect.GetAllBelow<ParticleSystem>(includeInactive: true)
                .Max(static system => system.StartDelay + system.Bursts.Select(static burst => burst.Time).Append(system.Rate > 0f ? system.Duration : 0f).Max() + system.Lifetime.Y);
            Assert.True(top.Duration > last - 0.16f, $"{template.Name} goes after {top.Duration} s, its last particle after {last} s.");
        }
    }

    [Fact]
    public void A_pooled_effect_comes_back_once_when_its_carrier_is_switched_off()
    {
        Node peg = _range.Game.Host.Scenes.Create("Peg");
        Node effect = Play(peg);
        // Switching the carrier off sends the effect to the pool, and switching it on must not
        // send it there again. An effect that lay in the pool twice would be handed out to both
        // calls of Play below.
        peg.SetActive(false);
        peg.SetActive(true);
        Assert.Empty(peg.Children);
        Assert.Same(effect, Play(peg));
        Assert.NotSame(effect, Play(peg));
        Assert.Equal(2, peg.Children.Count);

        static Node Play(Node parent) => Effects.PlayPooledParticleEffect(ObjectPoolManager.PoolType.ObjectiveComplete, Vector3.Zero, null, parent);
    }

    [Fact]
    public void A_wipe_travels_no_farther_than_a_frame_after_a_hitch()
    {
        Node wipe = Effects.DoParticleWipe(_range.Game.Host.Content.GetTemplate("effects/fever-spark"), [Vector3.Zero, new Vector3(60f, 0f, 0f)], 1f);
        // A single frame of 0.2 s. At 60 units a second the wipe would jump 12 units, but it may
        // go only about as far as in one or two frames of 1/60 s, which are worth 1 unit each.
        _range.Game.Host.RunFrame(0.2f);
        Assert.InRange(wipe.Position.X, 0.9f, 2.1f);
    }

    [Fact]
    public void A_punch_leaves_things_as_large_as_they_were()
    {
        Node node = _range.Game.Host.Scenes.Create("Punched");
        node.LocalScale = new Vector3(2f);
        EffectManager.PunchScale(node, 1.5f, 0.1f, 0.1f);
        _range.Game.Run(0.1f);
        // The peak is 2 x 1.5 = 3, and the punch should be near it after 0.1 s.
        Assert.InRange(node.LocalScale.X, 2.5f, 3.01f);
        _range.Game.Run(0.2f);
        Assert.Equal(new Vector3(2f), node.LocalScale);
    }

    [Fact]
    public void Whatever_goes_wrong_in_an_explosion_lets_go_of_the_shot()
    {
        Effects.ExplodePegs([], 0.2f, static () => throw new InvalidOperationException("bang"), null);
        // The first explosion has a callback that throws, the second lasts until 0.5 s. So the
        // shot is still held at 0.4 s and must be free at 0.6 s in spite of the exception.
        Effects.ExplodePhysicsObjects([], 0.5f);
        _range.Game.Run(0.4f);
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        _range.Game.Run(0.2f);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
    }
}
