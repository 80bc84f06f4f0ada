using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Shop;

/// <summary>Celebrates bought coins. On the map they fly to the counter, which shows them as they arrive.</summary>
public sealed class CoinPurchaseSuccess : Component
{
    private const string DescStringKey = "CurrencyTransactionSuccessBody";

    public Label coinLabel = null!;
    public SpriteWidget coinSprite = null!;
    public Template coinEffectPrefab = null!;

    /// <summary>How long one burst of coins lives and flies.</summary>
    [Within(0.01, 10)] public float coinEffectDuration = 0.5f;

    public float coinEffectStartDelay = 0.5f;
    public float coinEffectSpacing = 0.4f;
    public int coinEffectRenderQueue = 4000;

    /// <summary>How many coins make a burst.</summary>
    public int numCoinsPerEffect = 10;

    public int maxEffects = 10;

    /// <param name="coin">How many were bought.</param>
    /// <param name="refCoinSprite">The picture of the pack.</param>
    /// <param name="grantItemCallback">Runs last.</param>
    public void Setup(long coin, string refCoinSprite, Action? grantItemCallback)
    {
        coinLabel.Text = string.Format(DialogManager.Localized(DescStringKey), coin);
        coinSprite.Sprite = refCoinSprite;
        List<MetaMapCoinUI> counters = Host.Scenes.FindComponents<MetaMapCoinUI>();
        if (counters.Count > 0)
        {
            PlayCoinEffect(coin, counters[0].Node.Position);
            foreach (MetaMapCoinUI counter in counters) counter.HoldBalance(coinEffectStartDelay);
        }
        grantItemCallback?.Invoke();
    }

    /// <summary>Called by the dialog's button and the back key.</summary>
    public void OnContinueButtonClicked() => DialogManager.Answer(this, null);

    private void PlayCoinEffect(long coins, Vector3 target)
    {
        long bursts = numCoinsPerEffect > 0 ? Math.Min(coins / numCoinsPerEffect, maxEffects) : 0;
        for (int i = 0; i < bursts; i++) this.InvokeAsync(coinEffectStartDelay + coinEffectSpacing * i, () => PlayBurst(target));
    }

    private void PlayBurst(Vector3 target)
    {
        Node burst = EffectManager.PlayMetaMapParticleEffect(
            coinEffectPrefab, coinSprite.Node.Position with { Z = 0f }, parent: Node, parentMB: this,
            localScale: new Vector3(Sprite.PixelsPerUnit), forceDuration: coinEffectDuration);
        foreach (Renderer renderer in burst.GetAllBelow<Renderer>()) renderer.Queue = coinEffectRenderQueue;
        burst.TweenMoveTo(target, coinEffectDuration).InWorld().IgnoringTimeScale();
    }
}
