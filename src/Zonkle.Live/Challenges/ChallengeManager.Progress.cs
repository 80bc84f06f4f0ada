using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;

namespace Zonkle.Live.Challenges;

/// <summary>What counts for the day's challenges.</summary>
public sealed partial class ChallengeManager
{
    /// <summary>The counters' names in the save data, in the order of the kinds.</summary>
    private static readonly string[] TrackingKeys =
    [
        "starsEarned", "friendsHelped", "playedWithCurrentMaster", "playedWithRandomMaster", "wonCurrentLevel",
        "orangePegsTouched", "purplePegsTouched", "eggsHatched", "gemsDropped", "pinatasExploded",
        "bombsDefused", "gnomesHit", "spidersHit", "frogsHit", "warpsEntered",
    ];

    // Sums of the level that are counted already
    private int _eggTotalLastTurn;
    private int _gemTotalLastTurn;
    private int _baddieTotalLastTurn;
    private int _bombTotalLastTurn;

    /// <summary>Counted since the last shot ended.</summary>
    public int pinatasExplodedThisTurn { get; private set; }

    public int frogsHitThisTurn { get; private set; }

    public int spidersHitThisTurn { get; private set; }

    public int warpsEnteredThisTurn { get; private set; }

    public static int GetProgressForChallenge(ChallengeDefinition challenge) => Saved.GetChallengeTrackingData(CounterOf(challenge.challengeType));

    /// <summary>The name under which the save data counts what was done of a kind.</summary>
    public static string CounterOf(ChallengeType type) => TrackingKeys[(int)type];

    public static bool IsComplete(ChallengeDefinition challenge) => GetProgressForChallenge(challenge) >= challenge.amount;

    public int GetCompleteChallengesCount() => todaysChallenges.Count(IsComplete);

    // Called by the elements; the end of the shot counts them

    /// <summary>A barrel burst.</summary>
    public void RecordPinataExploded() => pinatasExplodedThisTurn++;

    /// <summary>A hopping puffer burst.</summary>
    public void RecordFrogHit() => frogsHitThisTurn++;

    /// <summary>A ball went into a whirl.</summary>
    public void RecordWarpEntered() => warpsEnteredThisTurn++;

    /// <summary>A crab was made dizzier.</summary>
    public void RecordSpiderHit() => spidersHitThisTurn++;

    // Called by the board

    /// <summary>A shot is over.</summary>
    public void RecordShotStats()
    {
        if (AreChallengesAvailable())
        {
            PegManager pegs = Managers.pegManager;
            Count(ChallengeType.HitOrangePegs, pegs.redPegsTouchedThisShot);
            Count(ChallengeType.HitPurplePegs, pegs.purplePegsTouchedThisShot);
            CountIncrease(ChallengeType.HatchEggs, Managers.eggHatcherObjective?.currentValue ?? 0, ref _eggTotalLastTurn);
            CountIncrease(ChallengeType.DropGems, Managers.dropTheThingObjective?.currentValue ?? 0, ref _gemTotalLastTurn);
            CountIncrease(ChallengeType.HitGnomes, Managers.baddieManager.baddiesDestroyed, ref _baddieTotalLastTurn);
            CountIncrease(ChallengeType.DefuseBombs, Managers.timeBombManager.bombsDefused, ref _bombTotalLastTurn);
            Count(ChallengeType.ExplodePinatas, pinatasExplodedThisTurn);
            Count(ChallengeType.HitFrogs, frogsHitThisTurn);
            Count(ChallengeType.HitSpiders, spidersHitThisTurn);
            Count(ChallengeType.EnterWarps, warpsEnteredThisTurn);
            TellProgress();
        }
        pinatasExplodedThisTurn = frogsHitThisTurn = spidersHitThisTurn = warpsEnteredThisTurn = 0;
    }

    /// <param name="earnedStar">More stars than ever before in this level.</param>
    public void OnLevelEnd(MasterPowersManager.MasterPowerID chosenMaster, bool outcome, bool earnedStar)
    {
        if (!AreChallengesAvailable()) return;
        if (earnedStar) Count(ChallengeType.EarnAStar, 1);
        if (chosenMaster == currentMaster) Count(ChallengeType.PlayWithCurrentMaster, 1);
        if (chosenMaster == randomMaster) Count(ChallengeType.PlayWithRandomMaster, 1);
        string level = Host.Scenes.CurrentName;
        if (outcome && (level == currentLevelName || FirstOfSeries(level) == currentLevelName)) Count(ChallengeType.WinCurrentLevel, 1);
        TellProgress();
    }

    public void OnStarEarned()
    {
        if (!AreChallengesAvailable()) return;
        Count(ChallengeType.EarnAStar, 1);
        TellProgress();
    }

    /// <summary>Whoever gives a friend a life, or joins his crew, helps him.</summary>
    public void OnMessageSent(MessageData.RequestType requestType, int count)
    {
        if (!AreChallengesAvailable() || requestType is not (MessageData.RequestType.GrantLife or MessageData.RequestType.GrantCrew)) return;
        Count(ChallengeType.HelpAFriend, count);
        TellProgress();
    }

    private static void Count(ChallengeType type, int number)
    {
        if (number > 0) Saved.UpdateChallengeTrackingData(CounterOf(type), number);
    }

    private static void CountIncrease(ChallengeType type, int total, ref int totalLastTurn)
    {
        if (total <= totalLastTurn) return;
        Count(type, total - totalLastTurn);
        totalLastTurn = total;
    }

    /// <summary>The next level counts its own from 0.</summary>
    private void ForgetLevelTotals() => _eggTotalLastTurn = _gemTotalLastTurn = _baddieTotalLastTurn = _bombTotalLastTurn = pinatasExplodedThisTurn = 0;

    private void TellProgress()
    {
        OnProgressMade.Raise();
        OnChallengeProgressUpdated.Raise();
    }
}
