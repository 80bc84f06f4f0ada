/*
 * Books a style shot and announces it. AddStyleShot plays the sound, scales the points, adds them
 * to the score, shows a text if asked to, raises the counters and only then tells the listeners of
 * OnStyleShot. Names come from the localisation table, by keys built mostly from the enum's member
 * names. ShowText remembers the time of the last text and the length of the current run, so that
 * texts asked for in quick succession follow each other.
 */
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring;

/// <summary>Named bonuses for skilful or lucky shots.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class StyleShotsManager : Component
{
    /// <summary>
    /// Names and numbers both matter: GetStyleShotName puts most member names into a localisation
    /// key, and HasPlural takes the whole range up to CoolClear, so a new number can gain or lose a
    /// kind its plural.
    /// </summary>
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

    /// <summary>
    /// Serves both as the longest gap at which two texts still count as coming at once and as the
    /// spacing between them.
    /// </summary>
    private const float GameTextDelay = 1f / 3f;

    // Settings

    [Within(2, 100)]
    public int extremeSlidePegCount = 12;

    [Within(2, 100)]
    public int megaExtremeSlidePegCount = 24;

    /// <summary>Seconds from the bucket's rim to the catch that make it a lucky one.</summary>
    [Within(0, 20)]
    public float luckyBounceMinTime;

    /// <summary>How many orange pegs one shot must hit, by the number of those left; the last entry holds for more, 0 is never.</summary>
    public int[] orangeAttackThresholds = [];

    public bool suppressOrangeAttack;
    public bool suppressCoolClear;

    // State

    private readonly Dictionary<StyleShot, int> _styleShotCounters = [];
    /// <summary>
    /// Negative until the first text, which therefore counts as alone whatever the clock says.
    /// </summary>
    private double _lastGameTextTime = -1f;
    private int _gameTextDelayCount;

    public event Action<StyleShot>? OnStyleShot;

    /// <summary>How often it was scored on this level.</summary>
    public int GetStyleShotCount(StyleShot shot) => _styleShotCounters.GetValueOrDefault(shot);

    // Names

    public static string GetStyleShotName(StyleShot shot, bool plural)
    {
        // A null key marks a kind without a name: BonusPeg and numbers outside the enum. LongShot
        // gives StyleShotLongShot, or StyleShotLongShotPlural for the plural.
        string? key = shot switch
        {
            StyleShot.BossBattleBucketBonus => "BucketBonus",
            StyleShot.BossBattleCompleteMiss => "CompleteMiss",
            StyleShot.BossBattleNoOrangePegs => "NoOrange",
            StyleShot.BonusPeg => null,
            _ => Enum.IsDefined(shot) ? "StyleShot" + shot : null,
        };
        if (key is null) return "Unknown style shot: " + shot;
        return SharedManagers.localizationManager.GetLocalizedString(plural && HasPlural(shot) ? key + "Plural" : key);
    }

    private static bool HasPlural(StyleShot shot) => shot
        is <= StyleShot.CoolClear or StyleShot.LuckyBounce or StyleShot.BossBattleBucketBonus or StyleShot.PhoenixHatch or StyleShot.DropTheThing;

    // Scoring

    /// <summary>Scores a style shot for whoever holds the cannon.</summary>
    public void AddStyleShot(StyleShot shot, int points, Vector3 position, bool displayTextAndPoints, bool allCaps)
    {
        Managers.soundManager.StyleShot(shot);
        // The cast drops the fraction: 25 points at a multiplier of 1.5 become 37, in the score
        // and in the text alike.
        points = (int)(points * Managers.bossBattleManager.GetStyleShotMultiplier());
        Managers.scoreManager.AddStylePoints(points);
        if (displayTextAndPoints)
        {
            string name = GetStyleShotName(shot, false);
            ShowText(allCaps ? name.ToUpperInvariant() : name, points, position);
        }
        Count(shot);
        // The greater kinds count as the plain one too.
        if (shot is StyleShot.DoubleLongShot or StyleShot.TripleLongShot or StyleShot.SuperLongShot) Count(StyleShot.LongShot);
        if (shot == StyleShot.MegaExtremeSlide) Count(StyleShot.ExtremeSlide);
        // Comes last, so a listener that calls GetStyleShotCount finds this shot counted. It is
        // raised once, with the kind scored, even when a plain kind was counted too.
        OnStyleShot.Raise(shot);
    }

    private void Count(StyleShot shot) => _styleShotCounters[shot] = GetStyleShotCount(shot) + 1;

    private void ShowText(string name, int points, Vector3 position)
    {
        string text = points >= 1 ? $"{name}\n+{ScoreUIController.FormatScoreString(points)}" : name;
        float displayTime = Managers.objectRegistry.scoreUI.scoreDisplayTime;
        // Texts that come at once follow each other.
        bool isAlone = _lastGameTextTime < 0f || Clock.Time - _lastGameTextTime > GameTextDelay;
        // Three texts at the same moment get the counts 0, 1 and 2: the first shows at once, the
        // others after 1/3 and 2/3 of a second.
        _gameTextDelayCount = isAlone ? 0 : _gameTextDelayCount + 1;
        _lastGameTextTime = Clock.Time;
        GameTextManager texts = Managers.gameTextManager;
        GameTextController label = isAlone
            ? texts.ActivateGameText(text, position, displayTime, ObjectPoolManager.PoolType.GameText_FreeBall)
            : texts.ActivateGameTextAsync(_gameTextDelayCount * GameTextDelay, text, position, displayTime, ObjectPoolManager.PoolType.GameText_FreeBall);
        label.SetPositionTween(position, position + Vector3.UnitY, 1f);
        label.SetScaleTween(0f, label.initialScale, 10f);
    }
}
