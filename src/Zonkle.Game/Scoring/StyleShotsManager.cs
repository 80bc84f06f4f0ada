namespace Zonkle.Game.Scoring;

/// <summary>Named bonuses for skilful or lucky shots.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class StyleShotsManager : Component
{
    public enum StyleShot
    {
        LongShot = 0,
        DoubleLongShot = 1,
        TripleLongShot = 2,
        SuperLongShot = 3,
        KickTheBucket = 4,
        ExtremeSlide = 5,
        OrangeAttack = 6,
        CoolClear = 7,
        FreeBallSkills = 8,
        LuckyBounce = 9,
        BossBattleBucketBonus = 10,
        BossBattleCompleteMiss = 11,
        BossBattleNoOrangePegs = 12,
        PhoenixHatch = 13,
        DropTheThing = 14,
        DropIntoBucket = 15,
        BlazeOfGlory = 16,
        BonusPeg = 17,
        MegaExtremeSlide = 18,
        DoubleGuide = 19,
        MultiballMadness = 20,
        TriplePlay = 21,
        WallSkillz = 22,
        FreeBallFrenzy = 23,
        OffTheWall = 24,
        EggBasket = 25,
        ZonkleTwomp = 26,
    }

    [Within(2, 100)]
    public int extremeSlidePegCount = 12;

    [Within(2, 100)]
    public int megaExtremeSlidePegCount = 24;

    public event Action<StyleShot>? OnStyleShot;

    public static string GetStyleShotName(StyleShot shot, bool plural) => "Unknown style shot: " + shot;

    /// <summary>Another sail of the finale's boats is lit.</summary>
    public void NotifyBonusBucketTwompHit() { }

    internal void Raise(StyleShot shot) => OnStyleShot.Raise(shot);
}
