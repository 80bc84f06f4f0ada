/*
 * Turns the loaded tunables into typed values that callers can use without checks of their own. A
 * few switches read a single top-level value straight from `ServerTunablesManager`; the other
 * queries build a slash path, which is split into names and followed through nested maps, and the
 * text found there is parsed and held against a range. Nothing is stored here, so each call reads
 * the tables anew and its answer can change after a later load. Until a first document has been
 * applied, a query logs an error and finds nothing.
 */
using System.Globalization;
using System.Numerics;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Tunables;

/// <summary>
/// Typed queries of the tunables, most by a path below "gameData". An entry that is absent, of another type or
/// unplayable gives null, and callers keep the value that their scene sets.
/// </summary>
public static class GameDataTunables
{
    /// <summary>The most balls, pegs, figures or gifts of one kind that a level can take.</summary>
    public const int MostOfAKind = 200;

    /// <summary>Whether game data may override what scenes set.</summary>
    public static bool IsGameDataTunablesEnabled() => ServerTunablesManager.QueryBool("gameDataEnabled", false);

    /// <summary>
    /// On by default: an absent entry, or one that doesn't parse as a boolean, gives true, so it
    /// takes an explicit false to switch this off.
    /// </summary>
    public static bool IsQuindleEnabled() => ServerTunablesManager.QueryBool("quindleEnabled", true);

    /// <summary>
    /// An empty address counts like an absent one and falls back to the service setting.
    /// </summary>
    public static string GetQuindleHelpUrl() =>
        ServerTunablesManager.QueryString("quindleHelpUrl", null) is { Length: > 0 } address ? address : ServiceSettings.Get("helpAddress");

    public static bool IsConsumableMastersEnabled() => ServerTunablesManager.QueryBool("consumableMastersEnabled", true);

    public static bool IsDailyChallengesEnabled() => ServerTunablesManager.QueryBool("dailyChallengesEnabled", true);

    // Levels

    public static void GetLevelRegPegObjective(string levelName, out int? orangePegs) =>
        orangePegs = Int($"/gameData/objectives/data/{levelName}/redPegCount", 1, MostOfAKind);

    /// <summary>
    /// 0 lies outside the range and gives null, so a document can't set an objective of nothing.
    /// </summary>
    public static void GetLevelStyleShotObjective(string levelName, out int? styleShots) =>
        styleShots = Int($"/gameData/objectives/data/{levelName}/styleShotCount", 1, MostOfAKind);

    public static void GetLevelScoreThreshold(string levelName, out int? score) =>
        score = Int($"/gameData/objectives/data/{levelName}/scoreThreshold", 1, 100_000_000);

    /// <summary>
    /// The number stands directly under the level's name, with no map in between. 1 and 200 are
    /// taken; 0 and 201 give null and a warning.
    /// </summary>
    public static void GetLevelShotCount(string levelName, out int? shotCount) => shotCount = Int($"/gameData/shotCounts/data/{levelName}", 1, MostOfAKind);

    /// <summary>
    /// Null means that the document is silent, which a caller must keep apart from an explicit
    /// false.
    /// </summary>
    public static void IsBucketEnabled(string levelName, out bool? enabled) => enabled = Bool($"/gameData/bucket/data/{levelName}/enabled");

    /// <summary>
    /// A scale out of range is dropped, not pulled to the nearest bound: 3.5 gives null, not 3.
    /// </summary>
    public static void GetBucketScale(string levelName, out float? scale) => scale = Float($"/gameData/bucket/data/{levelName}/scale", 0.2f, 3f);

    /// <summary>
    /// Unlike a shot count, 0 is a valid answer here and differs from null.
    /// </summary>
    public static void GetBaddieCount(string levelName, out int? number) => number = Int($"/gameData/baddieCount/data/{levelName}", 0, MostOfAKind);

    /// <summary>
    /// Each number is read and judged by itself, so some can be null while the others are set.
    /// </summary>
    public static void GetCuratedRandomnessData(
        string levelName, out int? reserveRedPegs, out int? minRedPegs, out int? maxRedPegs, out int? minGreenPegs, out int? maxGreenPegs)
    {
        string level = $"/gameData/curatedRandomness/data/{levelName}/";
        reserveRedPegs = Int(level + "reserveRedPegs", 0, MostOfAKind);
        minRedPegs = Int(level + "minRedPegs", 0, MostOfAKind);
        maxRedPegs = Int(level + "maxRedPegs", 0, MostOfAKind);
        minGreenPegs = Int(level + "minGreenPegs", 0, MostOfAKind);
        maxGreenPegs = Int(level + "maxGreenPegs", 0, MostOfAKind);
    }

    public static void GetBossBattleDetails(string levelName, out float? coinFlip, out int? iterations, out float? fraction)
    {
        string battle = $"/gameData/bossBattles/data/{levelName}/";
        coinFlip = Float(battle + "coinFlip", 0f, 1f);
        iterations = Int(battle + "refinementIterations", 0, MostOfAKind);
        fraction = Float(battle + "RefinementQualityFraction", 0f, 1f);
    }

    public static void IsBossBattleWarningEnabled(string levelName, out bool? enabled) =>
        enabled = Bool($"/gameData/bossBattles/data/{levelName}/warningEnabled");

    public static void IsBossRebattleEnabled(string levelName, out bool? enabled) =>
        enabled = Bool($"/gameData/bossBattles/data/{levelName}/rebattleEnabled");

    /// <summary>The remix spinner's weights for a level and a test group.</summary>
    public static string? GetStageRemixWeights(string levelName, string abTestGroup) =>
        QueryJSONValueByPath($"/gameData/stageRemix/data/{abTestGroup}/{levelName}");

    // Boosts

    public static void GetBoostSeededAmmount(string boostType, out int? amount) => amount = Int($"/gameData/boosts/data/{boostType}/seededAmount", 0, MostOfAKind);

    /// <summary>What a boost gets on top for one level; an entry may be for first attempts only, or for later ones.</summary>
    public static void GetExtraBoostSeededAmmount(string boostType, string levelName, bool firstAttempt, out int? amount)
    {
        // Ends in a slash so that the member names below can be appended directly.
        string entry = $"/gameData/boosts/data/{boostType}/extraSeededAmount/{levelName}/";
        bool? wanted = Bool(entry + "firstAttempt");
        // Without a readable `firstAttempt` the amount holds for all attempts. With `firstAttempt`
        // true and a caller on a later attempt, the result is null and the amount isn't even read.
        amount = wanted is null || wanted == firstAttempt ? Int(entry + "amount", 0, MostOfAKind) : null;
    }

    // The map

    public static void IsCrewGateEnabled(string crewGateName, out bool? enabled) => enabled = Bool($"/gameData/crewGates/data/{crewGateName}/enabled");

    public static void IsCrewGateTimerShown(string crewGateName, out bool? showTimer) =>
        showTimer = Bool($"/gameData/crewGates/data/{crewGateName}/showTimer");

    public static void GetCrewGateRequiredFriendsNumber(string crewGateName, out int? requiredFriends) =>
        requiredFriends = Int($"/gameData/crewGates/data/{crewGateName}/numOfRequiredUsers", 0, MostOfAKind);

    /// <summary>
    /// The upper bound is 8760 hours, a year of 365 days.
    /// </summary>
    public static void GetCrewGateTimerDurationInHours(string crewGateName, out int? duration) =>
        duration = Int($"/gameData/crewGates/data/{crewGateName}/timerDurationInHours", 0, 24 * 365);

    public static void GetCrewGateBundleID(string crewGateName, out string? bundleID) =>
        bundleID = QueryJSONValueByPath($"/gameData/crewGates/data/{crewGateName}/bundleID");

    /// <summary>
    /// Only negative numbers are turned down by the range; anything above `int.MaxValue` already
    /// fails to parse.
    /// </summary>
    public static void GetMasterHeartWarningLevelCount(out int? levelCount) => levelCount = Int("/gameData/metamap/data/masterHeartWarningLevelCount", 0, int.MaxValue);

    public static JsonMap? GetEventsData() => QueryDictionaryByPath("/gameData/events/eventConfigs");

    /// <summary>
    /// Here silence means off: null becomes false, so the caller has no scene value to fall back
    /// on.
    /// </summary>
    public static bool GetEventsEnabled() => Bool("/gameData/events/enableFeature") ?? false;

    public static bool GetEventFreeBoostEnabled(string levelName) => Bool($"/gameData/events/freeBoostGrant/{levelName}") ?? false;

    // The store and ads

    public static List<object?>? GetLootWheelWeights(string wheelId) => QueryArrayByPath($"/gameData/lootWheelWeights/data/{wheelId}");

    /// <summary>
    /// Null when there is no such map, so a caller can tell that from an empty table.
    /// </summary>
    public static Dictionary<string, string>? GetSkuTable() => Texts("/gameData/iac/skuMapping/Android");

    public static List<object?>? GetVSkuItems() => QueryArrayByPath("/gameData/iac/vsku");

    public static List<object?>? GetSaleItems() => QueryArrayByPath("/gameData/iac/sale");

    public static List<object?>? GetCoinStoreItems() => QueryArrayByPath("/gameData/iac/storeItems");

    public static JsonMap? GetSaleTimerDef() => QueryDictionaryByPath("/gameData/iac/saleTimer");

    public static Dictionary<string, string>? GetQZ2Settings() => Texts("/gameData/qz2");

    // Messages between friends

    /// <summary>
    /// Fills in the limits of messages between friends. The lists go by position and must be equally long; reading
    /// ends at the first gap, and what was read before it stays.
    /// </summary>
    public static void GetMessageSettings(
        ref Dictionary<string, int> capDict, ref Dictionary<string, int> expiryDict, ref Dictionary<string, int> limitsPerFriendDict,
        ref int maxMessagesShown, ref int maxGrantsAcceptedPerDay, ref int maxRequestsAcceptedPerDay)
    {
        const string settings = "/gameData/messageCenter/data/";
        // All four lists are read before anything is written, so a missing or unequal one leaves
        // every argument as it was. Types "a,b" with caps "5" have lengths 2 and 1 and end the
        // call here.
        if (List("msgTypes", null) is not { } types || List("caps", types.Length) is not { } caps
            || List("expiries", types.Length) is not { } expiries || List("limitsPerFriend", types.Length) is not { } limits) return;
        for (int i = 0; i < types.Length; i++)
        {
            // A number that can't be read counts as 0 here, while the single settings below keep
            // their old value. Entries of types that aren't listed stay, and a type listed twice
            // ends up with its last numbers.
            capDict[types[i]] = TryToConvertStringToInt(caps[i]) ?? 0;
            expiryDict[types[i]] = TryToConvertStringToInt(expiries[i]) ?? 0;
            limitsPerFriendDict[types[i]] = TryToConvertStringToInt(limits[i]) ?? 0;
        }
        // The chain stops at the first setting that is absent, and the ones after it aren't read.
        if (Read("maxMessagesShown", ref maxMessagesShown) && Read("maxGrantsAcceptedPerDay", ref maxGrantsAcceptedPerDay))
            Read("maxRequestsAcceptedPerDay", ref maxRequestsAcceptedPerDay);

        static string[]? List(string name, int? wantedCount)
        {
            // Names aren't trimmed: "a, b" gives a second key that starts with a space.
            string[]? items = QueryJSONValueByPath(settings + name)?.Split(',');
            if (items is not null && (wantedCount is null || items.Length == wantedCount)) return items;
            ZDebug.Log($"The message settings have no {name} to use.");
            return null;
        }

        static bool Read(string name, ref int setting)
        {
            if (QueryJSONValueByPath(settings + name) is not { } text) return false;
            // Text that is no number keeps the old setting yet still returns true, so the chain
            // goes on.
            setting = TryToConvertStringToInt(text) ?? setting;
            return true;
        }
    }

    // The rest

    /// <summary>The share of players, 0 to 1, that takes part in A/B tests.</summary>
    public static float GetABTestsPopulationThrottle() => Math.Clamp(TryToConvertStringToFloat(QueryJSONValueByPath("/gameData/abtests/populationThrottle")) ?? 1f, 0f, 1f);

    public static bool GetAchievementsEnabled() => Bool("/gameData/achievements/enableFeature") ?? false;

    public static bool IsNotifcationPermissionDialogEnabled() => Bool("/gameData/notifcationpermissiondialog/enableFeature") ?? false;

    public static string GetLevelForNotifcationPermissionDialog() =>
        QueryJSONValueByPath("/gameData/notifcationpermissiondialog/level_name") ?? "";

    // Paths

    /// <summary>The value at a path like "/gameData/shotCounts/data/level001" as text, or null.</summary>
    public static string? QueryJSONValueByPath(string path)
    {
        string[] names = Split(path);
        // A single name must go to the table of plain values; `Find` would look for it inside an
        // object of the same name.
        return names.Length == 1 ? ServerTunablesManager.QueryString(names[0], null) : JsonText.ValueText(Find(names));
    }

    public static JsonMap? QueryDictionaryByPath(string path)
    {
        string[] names = Split(path);
        return names.Length == 1 ? ServerTunablesManager.QueryObject(names[0]) : Find(names) as JsonMap;
    }

    public static List<object?>? QueryArrayByPath(string path)
    {
        string[] names = Split(path);
        // A list at the top level can't be reached, since the tables keep only maps and texts from
        // there.
        return names.Length == 1 ? null : Find(names) as List<object?>;
    }

    /// <summary>
    /// Null, a decimal point and overflow all give null: "12" is 12, "2147483648" is nothing.
    /// </summary>
    public static int? TryToConvertStringToInt(string? intStr) =>
        int.TryParse(intStr, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : null;

    /// <summary>
    /// Case doesn't matter, but "1" and "0" are no booleans and give null.
    /// </summary>
    public static bool? TryToConvertStringToBool(string? boolStr) => bool.TryParse(boolStr, out bool value) ? value : null;

    /// <summary>
    /// NaN and infinity are refused here because `Math.Clamp`, which the A/B test share goes
    /// through, would hand NaN on.
    /// </summary>
    public static float? TryToConvertStringToFloat(string? floatStr) =>
        float.TryParse(floatStr, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) ? value : null;

    private static bool? Bool(string path) => TryToConvertStringToBool(QueryJSONValueByPath(path));

    private static int? Int(string path, int least, int most) => Within(TryToConvertStringToInt(QueryJSONValueByPath(path)), least, most, path);

    private static float? Float(string path, float least, float most) => Within(TryToConvertStringToFloat(QueryJSONValueByPath(path)), least, most, path);

    /// <summary>
    /// Both bounds are allowed. Null passes silently, as an absent entry is normal; only a value
    /// that is there and out of range is logged.
    /// </summary>
    private static T? Within<T>(T? value, T least, T most, string path) where T : struct, INumber<T>
    {
        if (value is not { } number || (number >= least && number <= most)) return value;
        ZDebug.LogWarning($"{path} is {number} and passed over: it must lie between {least} and {most}.");
        return null;
    }

    /// <summary>
    /// Members that are null are left out, so the result holds texts only.
    /// </summary>
    private static Dictionary<string, string>? Texts(string path) =>
        QueryDictionaryByPath(path)?.Where(member => member.Value is not null).ToDictionary(member => member.Key, member => JsonText.ValueText(member.Value)!);

    /// <summary>
    /// Drops one leading slash, which would otherwise yield an empty first name. The result has at
    /// least one element, even for an empty path. A slash inside a level or boost name would add a
    /// step to the path.
    /// </summary>
    private static string[] Split(string path) => (path.StartsWith('/') ? path[1..] : path).Split('/');

    /// <summary>
    /// For "/gameData/shotCounts/data/level001" the first name picks the top-level object, the loop
    /// steps through `shotCounts` and `data`, and `level001` is looked up in the last map, whatever
    /// its type.
    /// </summary>
    private static object? Find(string[] names)
    {
        JsonMap? map = ServerTunablesManager.QueryObject(names[0]);
        // Stops before the last name, whose value needn't be a map. Once a step is missing, `map`
        // stays null to the end.
        for (int i = 1; i < names.Length - 1; i++) map = map?.GetMap(names[i]);
        // An absent entry and an explicit null look the same to callers.
        return map is not null && map.TryGetValue(names[^1], out object? value) ? value : null;
    }
}
