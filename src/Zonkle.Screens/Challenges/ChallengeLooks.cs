/*
 * Turns a challenge into the title, description and sprite name that ChallengeRow shows. Each
 * lookup switches on the challenge type: what concerns a Master or the current level is worked out
 * from the state of ChallengeManager, while other titles and icons come from a fixed table. Both
 * kinds of text then pass through one helper that fills in the placeholders. Nothing is kept
 * between calls, so a row configured earlier doesn't follow a later change of Master or level.
 */
using Zonkle.Game.Masters;
using Zonkle.Live.Challenges;

using static Zonkle.Live.Challenges.ChallengeManager;

namespace Zonkle.Screens.Challenges;

/// <summary>What challenges and their Masters are called, and their pictures.</summary>
public static class ChallengeLooks
{
    /// <summary>
    /// Holds the types whose title and icon depend on the type alone. The last arms for title and
    /// sprite index it directly, so a new type needs an entry here or its own arm in both, or the
    /// lookup throws KeyNotFoundException.
    /// </summary>
    private static readonly Dictionary<ChallengeType, (string TitleKey, string Icon)> Things = new()
    {
        [ChallengeType.EarnAStar] = ("ChallengeTitleStar", "challengeIconStar"),
        [ChallengeType.HelpAFriend] = ("ChallengeTitleFriend", "challengeIconHelpFriend"),
        [ChallengeType.HitOrangePegs] = ("ChallengeTitlePegsOrange", "challengeIconOrangePeg"),
        [ChallengeType.HitPurplePegs] = ("ChallengeTitlePegsPurple", "challengeIconPurplePeg"),
        [ChallengeType.HatchEggs] = ("ChallengeTitleEggs", "challengeIconEgg"),
        [ChallengeType.DropGems] = ("ChallengeTitleGems", "challengeIconGem"),
        [ChallengeType.ExplodePinatas] = ("ChallengeTitlePinatas", "challengeIconExplodingBarrel"),
        [ChallengeType.DefuseBombs] = ("ChallengeTitleBombs", "challengeIconTimeBomb"),
        [ChallengeType.HitGnomes] = ("ChallengeTitleGnomes", "challengeIconGnome"),
        [ChallengeType.HitSpiders] = ("ChallengeTitleSpiders", "challengeIconSpider"),
        [ChallengeType.HitFrogs] = ("ChallengeTitleFrogs", "challengeIconPopFrog"),
        [ChallengeType.EnterWarps] = ("ChallengeTitleWarps", "challengeIconWarpHole"),
    };

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    /// <summary>
    /// HatchEggs with an amount of 3, for example, falls to the last arm and gives the text of
    /// "ChallengeTitleEggs" with {COUNT} as "3".
    /// </summary>
    public static string GetTitleForChallenge(ChallengeDefinition challenge) => challenge.challengeType switch
    {
        ChallengeType.PlayWithCurrentMaster or ChallengeType.PlayWithRandomMaster => Localized("ChallengeTitlePlayWithMaster", challenge),
        ChallengeType.WinCurrentLevel => Localized(Challenges.currentLevelIsEvent ? "ChallengeTitleWinLevelEvent" : "ChallengeTitleWinLevel", challenge),
        var type => Localized(Things[type].TitleKey, challenge),
    };

    /// <summary>"" for what is drawn by lot: there a bar tells the rest.</summary>
    public static string GetDescriptionForChallenge(ChallengeDefinition challenge) => challenge.challengeType switch
    {
        ChallengeType.EarnAStar => Localized("ChallengeDescStar", challenge),
        ChallengeType.HelpAFriend => Localized("ChallengeDescFriend", challenge),
        ChallengeType.PlayWithCurrentMaster or ChallengeType.PlayWithRandomMaster => Localized("ChallengeDescPlayWithMaster", challenge),
        ChallengeType.WinCurrentLevel => Localized(Challenges.currentLevelIsEvent ? "ChallengeDescWinLevelEvent" : "ChallengeDescWinLevel", challenge),
        _ => "",
    };

    /// <summary>
    /// Gives "" when the Master isn't found.
    /// </summary>
    public static string GetSpriteNameForChallenge(ChallengeDefinition challenge) => challenge.challengeType switch
    {
        ChallengeType.PlayWithCurrentMaster or ChallengeType.PlayWithRandomMaster => MasterOf(challenge)?.challengeSprite ?? "",
        ChallengeType.WinCurrentLevel => "challengeIconWin",
        var type => Things[type].Icon,
    };

    /// <summary>
    /// Falls back to the random Master for every type but PlayWithCurrentMaster, even those that
    /// have no Master, because Localized asks for one each time.
    /// </summary>
    private static MasterPower? MasterOf(ChallengeDefinition challenge) =>
        KnownMasters.Find(challenge.challengeType == ChallengeType.PlayWithCurrentMaster ? Challenges.currentMaster : Challenges.randomMaster);

    /// <summary>
    /// Fills the same three placeholders whatever the key. An unknown Master becomes an empty name,
    /// and level number 0 is shown as 1.
    /// </summary>
    private static string Localized(string key, ChallengeDefinition challenge) => DialogManager.Localized(key, new()
    {
        ["{COUNT}"] = $"{challenge.amount}",
        ["{MASTER}"] = MasterOf(challenge)?.GetLocalizedName() ?? "",
        ["{LEVEL_NUMBER}"] = $"{SharedManagers.levelManager.GetLevelNumber(Challenges.currentLevelName) + 1}",
    });
}
