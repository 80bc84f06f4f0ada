/*
 * Turns a challenge definition into its localized title, its description and the name of its
 * picture. Types whose text or picture depends on the running game are handled in the switches;
 * the others take title and picture from a table. Texts pass through one helper that fills the
 * placeholders from the definition, the challenge manager and the level manager, so those managers
 * must be there before a text is asked for. Nothing is cached, so a result holds for the state at
 * the time of the call.
 */
using static Zonkle.Game.App.Challenges.ChallengeManager;
using static Zonkle.Game.Masters.MasterPowersManager;

namespace Zonkle.Game.App.Challenges;

/// <summary>What challenges and their Masters are called, and their pictures.</summary>
public static class ChallengeLooks
{
    /// <summary>
    /// Read by indexer from the last arm of the title and picture switches, so a type that gets
    /// there without a row throws KeyNotFoundException. A new challenge type needs a row here or an
    /// arm in both.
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

    /// <summary>
    /// Neither key can be worked out from the ID, so a new Master needs a row. One without a row
    /// throws nothing: its picture and its name both come out as "".
    /// </summary>
    private static readonly Dictionary<MasterPowerID, (string NameKey, string Icon)> Masters = new()
    {
        [MasterPowerID.ORVIK] = ("MasterNameOrvik", "challengeIconMasterOrvik"),
        [MasterPowerID.BLUE_YOURSELF] = ("MasterNameBlue", "challengeIconMasterZuffet"),
        [MasterPowerID.SHOTGUN] = ("MasterNameZaffia", "challengeIconMasterPellira"),
        [MasterPowerID.DRAGGABLE_BUCKET] = ("MasterNameRuckel", "challengeIconMasterRuckel"),
        [MasterPowerID.KASSO] = ("MasterNameKasso", "challengeIconMasterKasso"),
        [MasterPowerID.SPAWN_SHOOTERS] = ("MasterNameVondra", "challengeIconMasterMirel"),
        [MasterPowerID.SUPER_SLIME] = ("MasterNameGumbrel", "challengeIconMasterMerrow"),
        [MasterPowerID.SONIC_SCREAM] = ("MasterNameBat", "challengeIconMasterTavela"),
        [MasterPowerID.GROWING_BALL] = ("MasterNameFizzet", "challengeIconMasterFizzet"),
        [MasterPowerID.TAP_TO_EXPLODE] = ("MasterNameOriel", "challengeIconMasterOriel"),
        [MasterPowerID.GOOD_GRIMBUL] = ("MasterNameGrimbul", "challengeIconGrimbul"),
    };

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    /// <summary>
    /// The arms before the last are for types that have no row in the table; taking one out would
    /// send its type to a lookup that throws.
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
    /// GetValueOrDefault gives a pair of nulls for a Master without a row, hence the fallback to
    /// "".
    /// </summary>
    public static string GetSpriteNameForChallenge(ChallengeDefinition challenge) => challenge.challengeType switch
    {
        ChallengeType.PlayWithCurrentMaster or ChallengeType.PlayWithRandomMaster => Masters.GetValueOrDefault(MasterOf(challenge)).Icon ?? "",
        ChallengeType.WinCurrentLevel => "challengeIconWin",
        var type => Things[type].Icon,
    };

    /// <summary>
    /// Each type but PlayWithCurrentMaster gets the random Master, even one that has nothing to do
    /// with Masters, because the placeholders are filled for every text.
    /// </summary>
    private static MasterPowerID MasterOf(ChallengeDefinition challenge) =>
        challenge.challengeType == ChallengeType.PlayWithCurrentMaster ? Challenges.currentMaster : Challenges.randomMaster;

    /// <summary>
    /// All three values are worked out on each call, whether or not the text uses them. The level
    /// number counts from zero and is shown from one: 4 becomes "5".
    /// </summary>
    private static string Localized(string key, ChallengeDefinition challenge) => DialogManager.Localized(key, new()
    {
        ["{COUNT}"] = $"{challenge.amount}",
        ["{MASTER}"] = Masters.TryGetValue(MasterOf(challenge), out (string NameKey, string Icon) master) ? DialogManager.Localized(master.NameKey) : "",
        ["{LEVEL_NUMBER}"] = $"{SharedManagers.levelManager.GetLevelNumber(Challenges.currentLevelName) + 1}",
    });
}
