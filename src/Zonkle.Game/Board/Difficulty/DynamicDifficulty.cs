using System.Globalization;
using System.Text;
using Zonkle.Engine.Json;
using Zonkle.Game.Boosts;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Progress.Save;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Game.Board.Difficulty;

/// <summary>
/// Asks a service which colouring suits the player. There is none unless its address stands in the settings; then it
/// hears how the player is doing and how the last level went, if he shares how he plays.
/// </summary>
public static class DynamicDifficulty
{
    public const string DDAOrvelloDirectorKey = "qvb.dynamicdifficulty.url";
    private const string GovIdKey = "govId";
    private const string DDAStartingObjectiveKey = "starting_obj";
    private const string DDARemainingObjectiveKey = "remaining_obj";
    private const string DDAStarsKey = "star";
    private const string DDARemainingBallsKey = "remaining_ball";
    private const double DDARequestTimeout = 2.0;

    private static readonly (string Key, string Name)[] LastLevelKeys =
    [
        (DDAStartingObjectiveKey, "starting-objective"),
        (DDARemainingObjectiveKey, "remaining-objective"),
        (DDAStarsKey, "stars"),
        (DDARemainingBallsKey, "remaining_balls"),
    ];

    /// <summary>Keeps how a level ended for the next question.</summary>
    public static void RememberLevel()
    {
        if (!PlayerConsent.Current.MaySend) return;
        LevelObjective? objective = Managers.objectivesManager.GetPrimaryObjective();
        int goal = objective?.GetGoalValue() ?? 0;
        using TavrinBridge_Persistence store = OpenStore();
        store.SetValue(DDAStartingObjectiveKey, Text(goal));
        store.SetValue(DDARemainingObjectiveKey, Text(goal - (objective?.GetCurrentValue() ?? 0)));
        store.SetValue(DDAStarsKey, Text(BoardManager.StarsOfThisPlay));
        store.SetValue(DDARemainingBallsKey, Text(Managers.boardManager.ballsLeftByPlayer));

        static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Forgets all that was kept for the service if the player doesn't share how he plays.</summary>
    public static void DropWhatIsRefused()
    {
        if (!PlayerConsent.Current.Refuses) return;
        using TavrinBridge_Persistence store = OpenStore();
        store.Clean();
    }

    /// <summary>Gives the service's seed, or null when there is no service or no valid answer; at once or some frames later.</summary>
    public static void AskForSeed(EngineHost host, Action<int?> answer)
    {
        string? address = TavrinBridge_OrvelloEnvironment.GetComponent().GetServerUrlWithKey(DDAOrvelloDirectorKey);
        if (string.IsNullOrEmpty(address) || !PlayerConsent.Current.MaySend)
        {
            answer(null);
            return;
        }
        using TavrinBridge_HttpRequest request = TavrinBridge_HttpRequest.RequestWithUrl(address + "/platform/android/advice/DDA");
        request.SetMethod(TavrinBridge_HttpRequest.Method.HTTP_POST);
        request.SetHeaders(new Dictionary<string, string?> { ["Content-Type"] = "application/json" });
        request.SetData(Encoding.UTF8.GetBytes(JsonText.Write(Question(host))));
        request.SetTimeout(DDARequestTimeout);
        TavrinBridge_Network.GetComponent().SendRequest(request, connection => answer(ReadSeed(connection))).Dispose();
    }

    private static TavrinBridge_Persistence OpenStore() => TavrinBridge_PersistenceService.GetAppPersistence(TavrinBridge_Persistence.Storage.STORAGE_CACHE);

    private static int? ReadSeed(TavrinBridge_NetworkConnectionHandle connection)
    {
        using TavrinBridge_HttpResponse response = connection.GetResponse();
        using TavrinBridge_Error error = response.GetError();
        if (!error.IsNull() || !JsonText.TryParseMap(Encoding.UTF8.GetString(response.GetData() ?? []), out JsonMap? advice)) return null;
        if (advice.GetValueOrDefault(GovIdKey) is string { Length: > 0 } govId)
        {
            using TavrinBridge_Persistence store = OpenStore();
            store.SetValue(GovIdKey, govId);
        }
        if (advice.GetMap("adviceParams")?.GetMap("modelOutput") is not { } output || !output.TryGetValue("seed", out object? given)) return null;
        if (given is string text && int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int seed)) return seed;
        ZDebug.Log("Could not parse the DDA seed int.");
        return null;
    }

    private static JsonMap Question(EngineHost host)
    {
        TavrinBridge_OrvelloEnvironment environment = TavrinBridge_OrvelloEnvironment.GetComponent();
        var question = new JsonMap { ["clientId"] = "Zonkle X", ["gameId"] = environment.GetSellId() };
        using TavrinBridge_Persistence store = OpenStore();
        if (store.GetStringValue(GovIdKey) is { Length: > 0 } govId) question[GovIdKey] = govId;
        question["pidMap"] = new JsonMap { ["orvello"] = environment.GetOrvelloId() };
        question["didMap"] = new JsonMap { ["qzDeviceId"] = environment.GetQZHardwareId() };
        PersistedDataManager saved = PersistedDataManager.instance;
        var state = new JsonMap
        {
            ["current_level"] = SharedManagers.levelManager.currentLevelIndex + 1L,
            ["max_level_unlocked"] = (long)saved.GetMaxLevelPlayed(),
            ["star_cumulative"] = (long)saved.GetTotalStars(),
            ["life_balance"] = (long)LifeManager.instance.GetLifeCount(),
            ["sum_fail_curr_level"] = (long)saved.GetLivesLostOnLevel(host.Scenes.CurrentName),
        };
        foreach ((string key, string name) in LastLevelKeys)
        {
            if (store.GetStringValue(key) is not { Length: > 0 } kept) continue;
            if (int.TryParse(kept, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value)) state[key] = (long)value;
            else ZDebug.Log($"Could not successfully retrieve {name} value from Tavrin Persistence.");
        }
        state["extra_green"] = Stock(Boost.BoostType.ExtraGreenPegs);
        state["super_master"] = Stock(Boost.BoostType.SuperMaster);
        state["ring_of_fire"] = Stock(Boost.BoostType.RingOfFire);
        state["super_guide"] = Stock(Boost.BoostType.SuperGuide);
        state["rainbow"] = Stock(Boost.BoostType.RainbowBall);
        question["state"] = state;
        return question;

        static long Stock(Boost.BoostType boost) => BoostManager.GetBoostInventoryCount(boost);
    }
}
