using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.Map;

/// <summary>How many lives there are, and when the next one comes: on the map, or wherever a board shows it.</summary>
public sealed class MetaMapLifeUI : Component
{
    /// <summary>One for each life that is shown by itself, if any; both lists are equally long.</summary>
    public Node[] emptyLifeHearts = [];
    public Node[] filledLifeHearts = [];

    public TextRenderer lifeTimerText = null!;

    /// <summary>The number of lives; hearts alone can show it, too.</summary>
    public TextRenderer? lifeCountText;

    /// <summary>Covers the lives while they are endless.</summary>
    public Node? masterHeart;

    /// <summary>Plays on the heart that comes back.</summary>
    public Template extraLifeEffectTemplate = null!;

    private int _currentLifeCount = -1;

    public override void OnStart()
    {
        _currentLifeCount = LifeManager.instance.GetLifeCount();
        MetaMapUIController.KeepUpdated(this, UpdateLives);
    }

    /// <summary>Called by the heart itself.</summary>
    public void OnLifeButtonRelease()
    {
        SharedManagers.uiHelper.Tell(ScreenChoice.Lives);
        if (MetaMapManager.instance is { } map) map.uiController.ShowLifeBankDialog(Place.MapLives);
        else Managers.boardManager.ShowLifeBankDialog(Place.MapLives, null);
    }

    private void UpdateLives()
    {
        // The prize is given before the wheel turns: new hearts would tell the player what he is going to win.
        if (Host.Scenes.FindComponent<AdsSpinnerDialog>() is not null) return;
        lifeTimerText.Text = LifeManager.instance.GetCounterText();
        int count = LifeManager.instance.GetLifeCount();
        for (int i = 0; i < emptyLifeHearts.Length; i++) filledLifeHearts[i].SetActive(i < count);
        if (lifeCountText is not null) lifeCountText.Text = count.ToString();
        masterHeart?.SetActive(PersistedDataManager.instance.GetUnlimitedLivesActive());
        if (count > _currentLifeCount) PlayExtraLifeEffect(count);
        _currentLifeCount = count;
    }

    private void PlayExtraLifeEffect(int count)
    {
        Node heart = filledLifeHearts.Length > 0 ? filledLifeHearts[Math.Min(count, filledLifeHearts.Length) - 1] : (lifeCountText ?? lifeTimerText).Node;
        EffectManager.PlayMetaMapParticleEffect(
            extraLifeEffectTemplate, heart.Position, parent: heart, parentMB: this, localScale: new Vector3(Sprite.PixelsPerUnit));
    }
}
