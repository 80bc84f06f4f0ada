using Zonkle.Game.Masters;
using Zonkle.Game.Scoring;

namespace Zonkle.Game.Duels;

/// <summary>One side's plate above a duel: its Master, score and balls. It shines while that side holds the cannon.</summary>
public sealed class DuelSide : Component
{
    // Settings

    public bool isBoss;
    public SpriteRenderer plate = null!;
    public SpriteRenderer balls = null!;
    public SpriteRenderer medal = null!;
    public TextRenderer total = null!;

    public string restingPlateSprite = "";
    public string restingBallsSprite = "";

    /// <summary>Over the medal while the other side fires.</summary>
    public Color restingColor = Color.White;

    // State

    private string _plateSprite = "";
    private string _ballsSprite = "";

    private static BossBattleManager Duel => Managers.bossBattleManager;

    private MasterPower? Power => isBoss ? Duel.bossMasterPower : Duel.playerMasterPower;

    public override void OnStart()
    {
        if (!Duel.isBossBattleActive) return;
        (_plateSprite, _ballsSprite) = (plate.Sprite, balls.Sprite);
        ShareTexts();
        ShowMaster();
        Shine(false);
        Managers.masterPowersManager.OnMasterChanged += ShowMaster;
        Duel.OnTurn += () => Shine(Duel.isBossControllingShooter == isBoss);
    }

    /// <summary>The plate shows the total of its side. What a shot brought is shown in the same place for both sides.</summary>
    private void ShareTexts()
    {
        ScoreUIController player = Managers.objectRegistry.playerScoreUI;
        if (!isBoss) player.scoreTotal = total;
        else if (Managers.objectRegistry.bossScoreUI is { } boss)
            (boss.scoreTotal, boss.scoreTallyUpper, boss.scoreTallyLower, boss.scoreTallyStyle) = (total, player.scoreTallyUpper, player.scoreTallyLower, player.scoreTallyStyle);
    }

    private void ShowMaster() => medal.Sprite = Power?.medalSprite ?? "";

    private void Shine(bool isOn)
    {
        plate.Sprite = isOn ? _plateSprite : restingPlateSprite;
        balls.Sprite = isOn ? _ballsSprite : restingBallsSprite;
        medal.Color = isOn ? Color.White : restingColor;
    }
}
