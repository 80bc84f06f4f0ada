using System.Globalization;
using Zonkle.Progress.Tunables;

namespace Zonkle.Live.Store;

/// <summary>
/// Each place of the game may offer a video from some level on, and a few times only: within a level until the next
/// one is loaded, at the life bank until a time is over. A/B tests come before the server's settings, and those before
/// the values here.
/// </summary>
public sealed partial class AdsMissionControl
{
    private const string TimeCapKey = "AdsTimeCap";
    private const string TurnCapKey = "AdsTurnCap";
    private const int DefaultWeight = 25;

    private static readonly Dictionary<string, AdsRewardType> WeightKeys = new()
    {
        ["prob_extraBalls"] = AdsRewardType.ExtraBalls,
        ["prob_extraGreen"] = AdsRewardType.ExtraGreenPegs,
        ["prob_superGuide"] = AdsRewardType.SuperGuide,
        ["prob_ringOfFire"] = AdsRewardType.RingOfFire,
    };

    // Limits

    private bool _adsEnabled = true;
    private string _polLevel = "level010";
    private string _lifeLevel = "level010";
    private string _preLevelLevel = "level010";
    private int _preLvlTurnCap = 2;
    private int _polTurnCap = 2;
    private int _lifeTurnCap = 3;

    /// <summary>Seconds until the life bank offers anew.</summary>
    private int _lifeTimeCap = 1800;

    // State

    /// <summary>The limits were set by the server or by an A/B test.</summary>
    private bool _areLimitsSet;

    private int _preLvlTurn;
    private int _polTurn;
    private int _lifeTurn;

    /// <summary>Seconds since 1970.</summary>
    private long _nextLifeTime = -1;

    /// <summary>How likely each reward is to be drawn, by its type.</summary>
    private readonly int[] _weights = [.. Enum.GetValues<AdsRewardType>().Select(static _ => DefaultWeight)];

    public override void OnStart()
    {
        SharedManagers.abTestManager.RegisterTestable(this);
        SharedManagers.levelManager.OnLevelChosen += ResetCapsOfLevel;
        ResetCapsOfLevel();
        if (Platform.ReadDataFromRegistry(TimeCapKey, "") is not { Length: > 0 } kept) return;
        if (long.TryParse(kept, CultureInfo.InvariantCulture, out long time)) _nextLifeTime = time;
        _lifeTurn = ParseOr(Platform.ReadDataFromRegistry(TurnCapKey, "3"), 0);
    }

    public override void OnUpdate()
    {
        if (Clock.UnixTime > _nextLifeTime) ResetCap(AdsServingLocation.LifeBankDialog);
    }

    public override void OnDestroy()
    {
        SharedManagers.abTestManager.UnregisterTestable(this);
        SharedManagers.levelManager.OnLevelChosen -= ResetCapsOfLevel;
    }

    private void ResetCapsOfLevel()
    {
        ResetCap(AdsServingLocation.PointOfLose);
        ResetCap(AdsServingLocation.PreLevelStart);
    }

    /// <summary>Whether a video may be offered here now. Asking counts, so ask once for each offer.</summary>
    public bool ShouldShowAds(AdsServingLocation location)
    {
        SetupParams();
        PersistedDataManager saved = PersistedDataManager.instance;
        switch (location)
        {
            case AdsServingLocation.PointOfLose:
                return IsOpen(_polLevel) && !saved.GetBoughtPOLPurchase() && _polTurn-- > 0;
            case AdsServingLocation.PreLevelStart:
                return IsOpen(_preLevelLevel) && _preLvlTurn-- > 0;
            case AdsServingLocation.LifeBankDialog:
                // If the clock once ran ahead, the saved time lies far in the future, and would keep the life bank closed until
                // then. Only here is it known how far is too far, since the limits have been read.
                if (_nextLifeTime > Clock.UnixTime + _lifeTimeCap) ResetCap(location);
                bool isOffered = IsOpen(_lifeLevel) && !saved.GetBoughtLifePacks() && _lifeTurn-- > 0;
                Platform.WriteDataToRegistry(TurnCapKey, _lifeTurn.ToString(CultureInfo.InvariantCulture));
                return isOffered;
            default:
                throw new ArgumentOutOfRangeException(nameof(location), location, "There is no such place.");
        }

        bool IsOpen(string level) => _adsEnabled && level != "" && !saved.IsLevelLocked(level.ToLowerInvariant());
    }

    /// <summary>The place may offer as often as at first.</summary>
    public void ResetCap(AdsServingLocation location)
    {
        switch (location)
        {
            case AdsServingLocation.PointOfLose:
                _polTurn = _polTurnCap;
                break;
            case AdsServingLocation.PreLevelStart:
                _preLvlTurn = _preLvlTurnCap;
                break;
            case AdsServingLocation.LifeBankDialog:
                _lifeTurn = _lifeTurnCap;
                _nextLifeTime = Clock.UnixTime + _lifeTimeCap;
                Platform.WriteDataToRegistry(TimeCapKey, _nextLifeTime.ToString(CultureInfo.InvariantCulture));
                Platform.WriteDataToRegistry(TurnCapKey, _lifeTurn.ToString(CultureInfo.InvariantCulture));
                break;
        }
    }

    /// <summary>Draws by weight.</summary>
    public AdsRewardType GetRandomRewardType()
    {
        SetupParams();
        int sum = _weights.Sum();
        int drawn = sum > 0 ? Host.Random.Range(0, sum) : 0;
        for (int type = 0; type < _weights.Length; type++)
        {
            drawn -= _weights[type];
            if (drawn < 0) return (AdsRewardType)type;
        }
        return AdsRewardType.ExtraBalls;
    }

    public string GetABTestResourceID() => "abtest_ads";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        Array.Fill(_weights, DefaultWeight);
        bool isLifeBankChanged = false;
        foreach ((string name, string value) in variables)
        {
            switch (name)
            {
                case "turncap_pol":
                    _polTurnCap = Math.Max(ParseOr(value, _polTurnCap), 1);
                    ResetCap(AdsServingLocation.PointOfLose);
                    break;
                case "truncap_preLvl":
                    _preLvlTurnCap = Math.Max(ParseOr(value, _preLvlTurnCap), 1);
                    ResetCap(AdsServingLocation.PreLevelStart);
                    break;
                case "turncap_life":
                    _lifeTurnCap = Math.Max(ParseOr(value, _lifeTurnCap), 1);
                    isLifeBankChanged = true;
                    break;
                case "timecap_life":
                    _lifeTimeCap = Math.Max(ParseOr(value, _lifeTimeCap), 1);
                    isLifeBankChanged = true;
                    break;
                default:
                    if (WeightKeys.TryGetValue(name, out AdsRewardType type)) _weights[(int)type] = Math.Max(ParseOr(value, DefaultWeight), 0);
                    else SetGate(name, value);
                    break;
            }
        }
        if (isLifeBankChanged && _nextLifeTime <= 0) ResetCap(AdsServingLocation.LifeBankDialog);
        if (variables.Count > 0) _areLimitsSet = true;
    }

    /// <summary>Takes the server's settings once they are there. What can't be read counts as 0.</summary>
    private void SetupParams()
    {
        if (_areLimitsSet || !GameDataTunables.IsGameDataTunablesEnabled()) return;
        _areLimitsSet = true;
        if (GameDataTunables.GetQZ2Settings() is not { } settings) return;
        Array.Fill(_weights, DefaultWeight);
        foreach ((string name, string value) in settings)
        {
            switch (name)
            {
                case "AdsEnabled": _adsEnabled = bool.TryParse(value, out bool isOn) && isOn; break;
                case "truncap_preLvl": _preLvlTurnCap = ParseOr(value, 0); break;
                case "turncap_pol": _polTurnCap = ParseOr(value, 0); break;
                case "turncap_life": _lifeTurnCap = ParseOr(value, 0); break;
                case "timecap_life": _lifeTimeCap = ParseOr(value, 0); break;
                default:
                    if (WeightKeys.TryGetValue(name, out AdsRewardType type)) _weights[(int)type] = ParseOr(value, 0);
                    else SetGate(name, value);
                    break;
            }
        }
    }

    private void SetGate(string name, string level)
    {
        switch (name)
        {
            case "POLLevel": _polLevel = level; break;
            case "PreLvlLevel": _preLevelLevel = level; break;
            case "LifeBankLevel": _lifeLevel = level; break;
        }
    }

    private static int ParseOr(string text, int otherwise) => int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : otherwise;
}
