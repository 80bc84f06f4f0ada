using Zonkle.Engine.Particles;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Scoring;
using Zonkle.Physics;

namespace Zonkle.Game.Presentation;

/// <summary>Short effects of all kinds: particles, punches and fades, pictures over the board, explosions that hold the shot open.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class EffectManager : Component
{
    internal const float FeedbackImageScale = 1.5f;
    private const string FadeAwayTween = "fade-away";

    /// <summary>Where feedback pictures fly when they are sent to the cannon, on the screen.</summary>
    public Vector3 feedbackImageLocation;

    // Particles

    /// <summary>Plays a copy of an effect at a place of the world; the copy goes when it is over.</summary>
    public Node PlayParticleEffect(Template effectPrefab, Vector3 position, Action? onCompleteCallback = null, Node? parent = null,
        Vector3? localScale = null, float forceDuration = -1f) =>
        PlayParticleEffectImpl(effectPrefab.Instantiate(position: position), true, position, onCompleteCallback, parent, localScale, forceDuration);

    /// <summary>Plays an effect from a pool, to which it returns by itself.</summary>
    public Node PlayPooledParticleEffect(string poolType, Vector3 position, Action? onCompleteCallback = null, Node? parent = null,
        Vector3? localScale = null, float forceDuration = -1f)
    {
        Node effect = Managers.objectPoolManager.GetObject(poolType, position, Quaternion.Identity);
        effect.GetBelow<ParticleSystem>()?.Clear();
        return PlayParticleEffectImpl(effect, false, position, onCompleteCallback, parent, localScale, forceDuration);
    }

    private Node PlayParticleEffectImpl(Node effect, bool destroyOnComplete, Vector3 position, Action? onCompleteCallback, Node? parent,
        Vector3? localScale, float forceDuration)
    {
        effect.SetParent(parent ?? Managers.objectRegistry.levelObjects);
        effect.Position = position;
        effect.LocalScale = localScale ?? Vector3.One;
        if (destroyOnComplete || onCompleteCallback is not null)
        {
            this.InvokeAsync(forceDuration > 0f ? forceDuration : OwnDuration(effect), () =>
            {
                if (destroyOnComplete) Host.Destroy(effect);
                onCompleteCallback?.Invoke();
            });
        }
        return effect;
    }

    /// <summary>
    /// Plays an effect on the map, where no board exists. The given component removes it when it is over; without one
    /// the caller must.
    /// </summary>
    public static Node PlayMetaMapParticleEffect(Template effectPrefab, Vector3 position, Action? onCompleteCallback = null, Node? parent = null,
        Component? parentMB = null, Vector3? localScale = null, float forceDuration = -1f)
    {
        Node effect = effectPrefab.Instantiate(parent, position);
        effect.LocalScale = localScale ?? Vector3.One;
        bool isEndless = effect.Get<ParticleSystem>() is { Looping: true } && forceDuration <= 0f;
        if (parentMB is null || isEndless) return effect;
        parentMB.InvokeAsync(forceDuration > 0f ? forceDuration : OwnDuration(effect), () =>
        {
            effect.Host.Destroy(effect);
            onCompleteCallback?.Invoke();
        });
        return effect;
    }

    /// <summary>The seconds that an effect states, or those until the last of its particle systems has thrown out everything.</summary>
    public static float GetComplexParticleEffectDuration(Node effect)
    {
        if (effect.Get<ExplicitDuration>() is { } told) return told.duration;
        float longest = 0f;
        foreach (ParticleSystem system in effect.GetAllBelow<ParticleSystem>(includeInactive: true))
            longest = MathF.Max(longest, system.Duration + system.StartDelay);
        return longest;
    }

    /// <summary>What an effect has thrown into the air dies down on the board, while whatever carried the effect goes.</summary>
    public void LeaveBehind(ParticleSystem effect)
    {
        effect.Node.SetParent(Managers.objectRegistry.levelObjects);
        effect.Stop();
        float longest = effect.Node.GetAllBelow<ParticleSystem>(includeInactive: true).Max(static system => system.Lifetime.Y);
        this.InvokeAsync(longest, () => Host.Destroy(effect.Node));
    }

    /// <summary>Sends an effect along some points.</summary>
    public Node DoParticleWipe(Template wipePrefab, IReadOnlyList<Vector3> points, float duration, Color? color = null)
    {
        Node wipe = wipePrefab.Instantiate(Managers.objectRegistry.levelObjects, points[0]);
        foreach (ParticleSystem system in wipe.GetAllBelow<ParticleSystem>(includeInactive: true))
        {
            system.Emission = true;
            if (color is { } start) system.StartColor = start;
        }
        StartTask(Travel());
        return wipe;

        IEnumerator<Wait> Travel()
        {
            // Never more than one frame's way at once: after a hitch the wipe goes on where it was.
            float step = 1f / Clock.TargetRate;
            float elapsed = 0f;
            while (elapsed < duration)
            {
                elapsed += MathF.Min(step, Clock.Delta);
                if (wipe.Alive() is null) yield break;
                wipe.Position = VectorUtils.ListLerp(points, elapsed / duration);
                yield return Wait.Frame;
            }
            float rest = duration;
            foreach (ParticleSystem system in wipe.GetAllBelow<ParticleSystem>())
            {
                system.Emission = false;
                rest = MathF.Max(rest, system.Lifetime.Y);
            }
            yield return Wait.Seconds(rest);
            Host.Destroy(wipe);
        }
    }

    private static float OwnDuration(Node effect) =>
        effect.Get<ParticleSystem>() is { } system ? system.Duration + system.StartDelay : GetComplexParticleEffectDuration(effect);

    // Punches and fades

    public TweenHelper PunchSpriteScale(SpriteRenderer sprite, float scaleMultiplier, float durationIn, float durationOut,
        Ease easeIn = Ease.Linear, Ease easeOut = Ease.Linear, Action? onComplete = null)
    {
        Vector3 scale = sprite.Scale;
        if (onComplete is not null) this.InvokeAsync(durationIn + durationOut, onComplete);
        return new TweenHelper(sprite.Node, value => sprite.Scale = scale * value).Punch(1f, scaleMultiplier, durationIn, durationOut, easeIn, easeOut);
    }

    /// <summary>Swells a node and lets it shrink back.</summary>
    public static TweenHelper PunchScale(Node go, float scaleMultiplier, float durationIn, float durationOut,
        Ease easeIn = Ease.Linear, Ease easeOut = Ease.Linear, Component? parentMB = null, Action? onComplete = null)
    {
        Vector3 scale = go.LocalScale;
        if (onComplete is not null) parentMB?.InvokeAsync(durationIn + durationOut, onComplete);
        return new TweenHelper(go, value => go.LocalScale = scale * value).Punch(1f, scaleMultiplier, durationIn, durationOut, easeIn, easeOut);
    }

    public TweenHelper FadeInOutSprite(SpriteRenderer sprite, float durationIn, float durationOut, Ease easeIn, Ease easeOut, Action? onComplete = null)
    {
        sprite.Alpha = 0f;
        if (onComplete is not null) this.InvokeAsync(durationIn + durationOut, onComplete);
        return new TweenHelper(sprite.Node, value => sprite.Alpha = value).Punch(0f, 1f, durationIn, durationOut, easeIn, easeOut);
    }

    /// <summary>Fades in with an easing of the caller's choice; fading out is always the same.</summary>
    public static TweenHelper? FadeSprite(SpriteRenderer? sprite, float duration, bool fadeIn = false, Ease easeType = Ease.InOutSine) =>
        sprite.Alive() is { } live ? Fade(live.Node, duration, fadeIn, easeType, value => live.Alpha = value) : null;

    public TweenHelper FadeSprite(SpriteRenderer sprite, float duration, Color startColor, Color endColor, Ease easeType = Ease.InOutSine) =>
        new TweenHelper(Node, value =>
        {
            if (sprite.Alive() is not null) sprite.Color = Color.Lerp(startColor, endColor, value);
        }).Tween(0f, 1f, duration, easeType);

    public TweenHelper FadeTextMesh(TextRenderer text, float duration, bool fadeIn = false, Ease easeType = Ease.InOutSine) =>
        Fade(Node, duration, fadeIn, easeType, value =>
        {
            if (text.Alive() is not null) text.Alpha = value;
        });

    private static TweenHelper Fade(Node host, float duration, bool fadeIn, Ease easeType, Action<float> update)
    {
        var helper = new TweenHelper(host, update);
        return fadeIn ? helper.Tween(0f, 1f, duration, easeType) : helper.Tween(1f, 0f, duration);
    }

    // Pictures

    /// <summary>Pops a picture up at a place of the board, or at its template's own.</summary>
    public Node DisplayFeedbackImage(Template imagePrefab, Vector3? position, float duration = 1.5f, bool moveToShooter = true, float scaleFactor = 1f)
    {
        Node image = imagePrefab.Instantiate(Managers.objectRegistry.levelObjects);
        Vector3 scale = Vector3.One * (scaleFactor * FeedbackImageScale);
        image.LocalPosition = (position ?? image.LocalPosition) with { Z = image.LocalPosition.Z - 0.1f };
        if (image.Get<DestroyAfterDelay>() is { } end) end.delay = duration;
        else this.InvokeAsync(duration, () => Host.Destroy(image));
        image.LocalScale = new Vector3(0f, 0f, scale.Z);
        image.TweenScaleTo(scale, duration).Eased(Ease.OutCirc);
        if (moveToShooter) image.TweenMoveTo(feedbackImageLocation, duration * 0.5f);
        // The picture of a style shot fades in its own time.
        if (image.Get<StyleShotSplash>() is not null) return image;
        this.InvokeAsync(duration * 0.5f, () =>
        {
            if (image.Alive() is not null) FadeAway(image, duration * 0.5f);
        });
        return image;
    }

    /// <summary>Fades a picture with all its parts. One that is fading already isn't held up.</summary>
    public static void FadeAway(Node image, float duration)
    {
        if (image.HasTween(FadeAwayTween)) return;
        SpriteRenderer[] sprites = [.. image.GetAllBelow<SpriteRenderer>()];
        float[] full = [.. sprites.Select(static sprite => sprite.Alpha)];
        TextRenderer[] texts = [.. image.GetAllBelow<TextRenderer>()];
        image.TweenValue(1f, 0f, duration, left =>
        {
            for (int i = 0; i < sprites.Length; i++) sprites[i].Alpha = full[i] * left;
            foreach (TextRenderer text in texts) text.Alpha = left;
        }).Named(FadeAwayTween).Eased(Ease.InOutSine);
    }

    // Explosions

    /// <summary>Two hits for each peg, unless told otherwise: they also light one in jelly.</summary>
    public void ExplodePegs(IReadOnlyList<Peg> pegs, float activationDelay, Action? onBeginCallback = null, Action? onEndCallback = null, int numberOfCollisions = 2)
    {
        StartTask(Explode(activationDelay, () =>
        {
            onBeginCallback?.Invoke();
            int count = pegs.Count;
            for (int i = 0; i < count; i++)
                for (int hit = 0; hit < numberOfCollisions && pegs[i].Alive() is { } peg; hit++) peg.OnCollision(null);
            onEndCallback?.Invoke();
        }));
    }

    /// <summary>Pegs in the list are left to <see cref="ExplodePegs"/>.</summary>
    public void ExplodePhysicsObjects(IReadOnlyList<ZonklePhysicsComponent> objects, float activationDelay)
    {
        StartTask(Explode(activationDelay, () =>
        {
            foreach (ZonklePhysicsComponent thing in objects)
                if (thing.Alive() is { } live && live.Node.Get<Peg>() is null) live.OnAreaEffect();
        }));
    }

    private IEnumerator<Wait> Explode(float activationDelay, Action explode)
    {
        using IDisposable openShot = Managers.boardManager.shotCompleteLock.Hold();
        if (activationDelay > 0f) yield return Wait.Seconds(activationDelay);
        explode();
    }
}
