/*
 * Decides whether a rewarded video may be offered at a place, and draws the reward. ShouldShowAds
 * and GetRandomRewardType first let SetupParams take the server's settings, which happens once and
 * not after a test has set values through ApplyABTestVariables. An offer needs an open level gate
 * and a turn left; ResetCap fills the turns up from the caps. The life bank's turns and its next
 * date are also kept in the registry, so OnStart can go on where the last run stopped, and
 * OnUpdate refills them when the time is over.
 */
using System.Globalization;

namespace Zonkle.Game.Store;

/// <summary>
/// Each place of the game may offer a video from some level on, and a few times only: within a level until the next
/// one is loaded, at the life bank until a time is over. Tests come before the server's settings, and those before the
/// values here.
/// </summary>
public sealed partial class AdsMissionControl
{
    /// <summary>
    /// This key and the next belong together: the date at which the life bank refills, and the
    /// turns left until then. Both outlast the program.
    /// </summary>
    private const string TimeCapKey = "AdsTimeCap";
    private const string TurnCapKey = "AdsTurnCap";
    private const int DefaultWeight = 25;

    /// <summary>
    /// The type's number is the index into weights. Rewards without a name here keep DefaultWeight.
    /// </summary>
    private static readonly Dictionary<string, AdsRewardType> WeightKeys = new()
    {
        ["prob_extraBalls"] = AdsRewardType.ExtraBalls,
        ["prob_extraGreen"] = AdsRewardType.ExtraGreenPegs,
        ["prob_superGuide"] = AdsRewardType.SuperGuide,
        ["prob_ringOfFire"] = AdsRewardType.RingOfFire,
    };

    // Limits

    private bool adsEnabled = true;
    private string polLevel = "level010";
    private string lifeLevel = "level010";
    private string preLevelLevel = "level010";
    private int preLvlTurnCap = 2;
    private int polTurnCap = 2;
    private int lifeTurnCap = 3;

    /// <summary>Seconds until the life bank offers anew.</summary>
    private int lifeTimeCap = 1800;

    // State

    /// <summary>The limits were set by the server or a test.</summary>
    private bool sstInitialized;

    /// <summary>
    /// Turns left, counted down by each question that gets past the other conditions. They may fall
    /// below 0, which means the same as 0.
    /// </summary>
    private int preLvlTurn;
    private int polTurn;
    private int lifeTurn;

    /// <summary>Seconds since 1970.</summary>
    private long nextLifeTime = -1;

    /// <summary>How likely each reward is to be drawn, by its type.</summary>
    private readonly int[] weights = [.. Enum.GetValues<AdsRewardType>().Select(static _ => DefaultWeight)];

    public override void OnStart()
    {
        SharedManagers.abTestManager.RegisterTestable(this);
        ResetCap(AdsServingLocation.PointOfLose);
        ResetCap(AdsServingLocation.PreLevelStart);
        // With no date kept, nextLifeTime stays -1, so the first OnUpdate fills the life bank and
        // writes both keys.
        if (Device.ReadDataFromRegistry(TimeCapKey, "") is not { Length: > 0 } kept) return;
        if (long.TryParse(kept, CultureInfo.InvariantCulture, out long time)) nextLifeTime = time;
        lifeTurn = ParseOr(Device.ReadDataFromRegistry(TurnCapKey, "3"), 0);
    }

    public override void OnUpdate()
    {
        // The second condition also catches a cap that has become shorter: with 1500 seconds to go
        // and a new lifeTimeCap of 600, the life bank refills at once.
        long now = Clock.UnixTime;
        // A clock that once ran ahead doesn't close the life bank until that date.
        if (now > nextLifeTime || nextLifeTime > now + lifeTimeCap) ResetCap(AdsServingLocation.LifeBankDialog);
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    /// <summary>Whether a video may be offered here now. Asking counts, so ask once for each offer.</summary>
    public bool ShouldShowAds(AdsServingLocation location)
    {
        SetupParams();
        PersistedDataManager saved = PersistedDataManager.instance;
        switch (location)
        {
            case AdsServingLocation.PointOfLose:
                // The turn is counted last, so a closed gate or an earlier purchase costs none.
                // With a cap of 2 the answers are true, true, then false until ResetCap.
                return IsOpen(polLevel) && !saved.GetBoughtPOLPurchase() && polTurn-- > 0;
            case AdsServingLocation.PreLevelStart:
                return IsOpen(preLevelLevel) && preLvlTurn-- > 0;
            case AdsServingLocation.LifeBankDialog:
                bool isOffered = IsOpen(lifeLevel) && !saved.GetBoughtLifePacks() && lifeTurn-- > 0;
                // Written after every question, so a restart doesn't give back turns already used.
                Device.WriteDataToRegistry(TurnCapKey, lifeTurn.ToString(CultureInfo.InvariantCulture));
                return isOffered;
            default:
                throw new ArgumentOutOfRangeException(nameof(location), location, "There is no such place.");
        }

        // The name is put into lower case first, so a setting may write "Level010" for "level010".
        bool IsOpen(string level) => adsEnabled && level != "" && !saved.IsLevelLocked(level.ToLowerInvariant());
    }

    /// <summary>The place may offer as often as at first.</summary>
    public void ResetCap(AdsServingLocation location)
    {
        switch (location)
        {
            case AdsServingLocation.PointOfLose:
                polTurn = polTurnCap;
                break;
            case AdsServingLocation.PreLevelStart:
                preLvlTurn = preLvlTurnCap;
                break;
            case AdsServingLocation.LifeBankDialog:
                // Date and turns are written together; a new date beside old turns would leave the
                // life bank short after a restart.
                lifeTurn = lifeTurnCap;
                nextLifeTime = Clock.UnixTime + lifeTimeCap;
                Device.WriteDataToRegistry(TimeCapKey, nextLifeTime.ToString(CultureInfo.InvariantCulture));
                Device.WriteDataToRegistry(TurnCapKey, lifeTurn.ToString(CultureInfo.InvariantCulture));
                break;
        }
    }

    /// <summary>Draws by weight.</summary>
    public AdsRewardType GetRandomRewardType()
    {
        SetupParams();
        int sum = weights.Sum();
        // Takes each weight off the drawn number until it falls below 0. With weights of 25, a
        // draw of 30 leaves 5 and then -20, which is type 1. A weight of 0 is passed over, and if
        // all are 0 the loop finds nothing and ExtraBalls is the answer.
        int drawn = sum > 0 ? Host.Random.Range(0, sum) : 0;
        for (int type = 0; type < weights.Length; type++)
        {
            drawn -= weights[type];
            if (drawn < 0) return (AdsRewardType)type;
        }
        return AdsRewardType.ExtraBalls;
    }

    public string GetABTestResourceID() => "abtest_ads";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        // Weights start over so that none stays from earlier settings; caps and gates that aren't
        // named keep their values.
        Array.Fill(weights, DefaultWeight);
        bool isLifeBankChanged = false;
        foreach ((string name, string value) in variables)
        {
            switch (name)
            {
                case "turncap_pol":
                    // A test can't close a place by its cap: "0" becomes 1, and unreadable text
                    // keeps the present cap.
                    polTurnCap = Math.Max(ParseOr(value, polTurnCap), 1);
                    ResetCap(AdsServingLocation.PointOfLose);
                    break;
                case "truncap_preLvl":
                    preLvlTurnCap = Math.Max(ParseOr(value, preLvlTurnCap), 1);
                    ResetCap(AdsServingLocation.PreLevelStart);
                    break;
                case "turncap_life":
                    lifeTurnCap = Math.Max(ParseOr(value, lifeTurnCap), 1);
                    isLifeBankChanged = true;
                    break;
                case "timecap_life":
                    lifeTimeCap = Math.Max(ParseOr(value, lifeTimeCap), 1);
                    isLifeBankChanged = true;
                    break;
                default:
                    if (WeightKeys.TryGetValue(name, out AdsRewardType type)) weights[(int)type] = Math.Max(ParseOr(value, DefaultWeight), 0);
                    else SetGate(name, value);
                    break;
            }
        }
        // Waits for the end of the loop because the date depends on lifeTimeCap, which may come
        // after lifeTurnCap. A wait that already has a date isn't started anew.
        if (isLifeBankChanged && nextLifeTime <= 0) ResetCap(AdsServingLocation.LifeBankDialog);
        // An empty set of variables leaves the way open for the server's settings.
        if (variables.Count > 0) sstInitialized = true;
    }

    /// <summary>Takes the server's settings once they are there. What can't be read counts as 0.</summary>
    private void SetupParams()
    {
        if (sstInitialized || !GameDataTunables.IsGameDataTunablesEnabled()) return;
        // Set before the settings are fetched: if there are none, the present values stay and
        // nobody asks again.
        sstInitialized = true;
        if (GameDataTunables.GetQZ2Settings() is not { } settings) return;
        Array.Fill(weights, DefaultWeight);
        foreach ((string name, string value) in settings)
        {
            switch (name)
            {
                // Only text that reads as true keeps videos on; "1" doesn't, and shuts every
                // place.
                case "AdsEnabled": adsEnabled = bool.TryParse(value, out bool isOn) && isOn; break;
                // Here a cap may be 0, unlike in a test. Only the cap changes; turns already
                // running go on until the next ResetCap.
                case "truncap_preLvl": preLvlTurnCap = ParseOr(value, 0); break;
                case "turncap_pol": polTurnCap = ParseOr(value, 0); break;
                case "turncap_life": lifeTurnCap = ParseOr(value, 0); break;
                case "timecap_life": lifeTimeCap = ParseOr(value, 0); break;
                default:
                    if (WeightKeys.TryGetValue(name, out AdsRewardType type)) weights[(int)type] = ParseOr(value, 0);
                    else SetGate(name, value);
                    break;
            }
        }
    }

    private void SetGate(string name, string level)
    {
        switch (name)
        {
            case "POLLevel": polLevel = level; break;
            case "PreLvlLevel": preLevelLevel = level; break;
            case "LifeBankLevel": lifeLevel = level; break;
        }
    }

    /// <summary>
    /// A number too large for an int, such as "3000000000", counts as unreadable, too.
    /// </summary>
    private static int ParseOr(string text, int otherwise) => int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : otherwise;
}
