using Zonkle.Engine.Particles;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A whirl that takes in what touches it and lets it go at its exit, as fast as it came.</summary>
public sealed class Warp : ZonklePhysicsComponent
{
    public enum WarpColor { COLOR_A = 0, COLOR_B = 1, COLOR_C = 2, COLOR_D = 3 }

    /// <summary>The part of an idle effect that takes the colour of its end.</summary>
    private const string PortalName = "portal";

    private const float SwallowSeconds = 0.3f;

    // Settings

    /// <summary>The exit. Without one the whirl is something round that balls bounce off.</summary>
    public Node? warpTo;

    /// <summary>Played at both ends when something passes.</summary>
    public Template? warpEffectTemplate;

    /// <summary>Played where something is taken in.</summary>
    public Template? objectEffectTemplate;

    /// <summary>What the ends look like; their own pictures are for whoever lays out a level.</summary>
    public Template? idleEffectTemplate;

    public Template? targetIdleEffectTemplate;

    /// <summary>Seconds between the ends.</summary>
    [Within(0, 20)]
    public float warpTime = 0.5f;

    public Vector3 effectOffsetZ;
    public Vector3 idleEffectOffsetZ;

    /// <summary>Things leave as fast as they came. Otherwise they only fall out of the exit.</summary>
    public bool maintainBallVelocity = true;

    /// <summary>Which ends belong together.</summary>
    public WarpColor color;

    public Color[] colorOptions = [];
    public Color[] targetColorOptions = [];

    public override SerializableType serializableType => SerializableType.Warp;

    public override bool EndsGuide(Ball ball) => warpTo is not null;

    // Life cycle

    public override void OnCreate()
    {
        base.OnCreate();
        SetUpEnd(Node, colorOptions, idleEffectTemplate);
        if (warpTo is not null) SetUpEnd(warpTo, targetColorOptions, idleEffectTemplate is null ? null : targetIdleEffectTemplate);
    }

    private void SetUpEnd(Node end, Color[] colors, Template? idleEffect)
    {
        var sprite = end.Get<SpriteRenderer>();
        if (sprite is not null) sprite.Color = (int)color < colors.Length ? colors[(int)color] : Color.White;
        if (idleEffect is null) return;
        Node effect = idleEffect.Instantiate(end, end.Position + idleEffectOffsetZ);
        if (sprite is null) return;
        sprite.Enabled = false;
        if (effect.Find(PortalName) is not { } portal) return;
        if (portal.Get<ParticleSystem>() is { } particles) particles.StartColor = sprite.Color;
        if (portal.Get<SpriteRenderer>() is { } water) water.Color = sprite.Color;
    }

    // The passage

    public override void OnCollision(PhysShape? other)
    {
        if (other?.GetUserData() is not ZonklePhysicsComponent thing || warpTo is null) return;
        if (thing.isInWarp) ZDebug.LogWarning("Shape was already in a warp! Ignoring collision");
        else StartTask(Carry(thing, other, warpTo));
    }

    private IEnumerator<Wait> Carry(ZonklePhysicsComponent thing, PhysShape shape, Node exit)
    {
        thing.isInWarp = true;
        if (thing is Ball)
        {
            Managers.soundManager.BallEnterWarp(thing.Node);
            SharedManagers.Find<IChallengeCounter>().RecordWarpEntered();
        }
        DromVector2 velocity = maintainBallVelocity ? shape.mLastVelocity : default;
        // The thing is about to be hidden, with all that hangs on it. So its effect hangs on the whirl, and sinks into its middle.
        Node? sinking = Play(objectEffectTemplate, thing.Node.Position, Node);
        sinking?.TweenMoveTo(new Vector3(0f, 0f, effectOffsetZ.Z), SwallowSeconds);
        // The effect gets the picture of the thing.
        if (sinking?.Get<ParticleSystem>() is { } picture && thing.Node.GetBelow<SpriteRenderer>() is { } look)
            (picture.Sprites, picture.StartSize) = ([look.Sprite], new Vector2(look.Scale.X * look.Node.WorldScale.X));
        var absence = new Absence(thing, shape);
        try
        {
            yield return Wait.Frame;
            Play(warpEffectTemplate, Node.Position, Node);
            yield return Wait.Seconds(warpTime);
        }
        finally
        {
            // Also when the whirl itself is gone: a ball that never came back would hold the shot for ever.
            thing.isInWarp = false;
            absence.End(exit.Position, velocity);
        }
        Play(warpEffectTemplate, exit.Position, exit);
        if (thing is Ball && thing.Alive() is not null) Managers.soundManager.BallExitWarp(thing.Node);
    }

    private Node? Play(Template? effect, Vector3 place, Node parent) =>
        effect is null ? null : Managers.effectManager.PlayParticleEffect(effect, place + effectOffsetZ, null, parent);

    public override void CreatePhysicsObject(PhysWorld world) => PlaceCircle(world, out _);
}
