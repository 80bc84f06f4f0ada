using Zonkle.Services.Local;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Services;

/// <summary>
/// What the player has told about himself and what he allows: the one place that knows, for everybody who gathers or
/// sends something of him. It says no until he has answered. All of it stays in one file on this computer.
/// </summary>
public sealed class PlayerConsent
{
    private const string YearKey = "yearOfBirth", PartnerAdsKey = "partnerAds", ChildKey = "isChild";

    /// <summary>Answers that don't say whether a child gave them date from this year.</summary>
    private const int YearOfUnmarkedAnswers = 2026;

    private const long EarliestYear = 1900;

    /// <summary>His three switches. The one question about ads at the first start answers all of them.</summary>
    private static readonly string[] Switches = [nameof(PrivacySetting.usageSharing), nameof(PrivacySetting.internalTargetedAds), PartnerAdsKey];

    private static readonly PerHost<PlayerConsent> Instances = new(_ => new PlayerConsent());

    private readonly LocalService _service = new("privacy");
    private readonly EngineHost _host = EngineHost.Current;

    public static PlayerConsent Current => Instances.Value;

    /// <summary>
    /// Raised when the player has answered, and when <see cref="Confirm"/> takes over earlier answers: whoever has
    /// gathered something drops it if he <see cref="Refuses"/>.
    /// </summary>
    public event Action? Changed;

    /// <summary>What he told before can't be read now: he is asked nothing anew, and nothing is allowed.</summary>
    public bool IsOutOfReach => _service.IsHeld();

    /// <summary>Null before the first question was answered.</summary>
    public int? YearOfBirth => !IsOutOfReach && _service.Kept.GetValueOrDefault(YearKey) is long year && IsPossible(year) ? (int)year : null;

    /// <summary>An answer holds for the age at which it was given: whoever has grown up since is asked again.</summary>
    public bool IsAnswered => YearOfBirth is not null && (IsChild || !WasChild);

    /// <summary>The age that he has for certain: his birthday this year may still be to come.</summary>
    public int? Age => AgeIn(_host.Clock.LocalNow.Year);

    /// <summary>He is too young to agree to anything, by the rules of his country.</summary>
    public bool IsChild => IsChildIn(_host.Clock.LocalNow.Year);

    /// <summary>He has answered, and is old enough for his answers to count.</summary>
    public bool CanAgree => IsAnswered && !IsChild;

    /// <summary>The question of every sender: may something of the player be gathered, and leave this computer now?</summary>
    public bool MaySend => Allows(nameof(PrivacySetting.usageSharing));

    /// <summary>
    /// The question before online saves, which serve nobody but the player: they don't depend on whether he shares how
    /// he plays. A child's progress is kept on this computer only.
    /// </summary>
    public bool MaySaveOnline => CanAgree;

    /// <summary>His answer is no: what was gathered of him goes. While nobody knows his answer, nothing is added and nothing lost.</summary>
    public bool Refuses => IsAnswered && !MaySend;

    /// <summary>Partners may pick ads by how he plays.</summary>
    public bool PartnerAds => Allows(PartnerAdsKey);

    /// <summary>What the question about ads shows at first: his last answer, no if he was a child then, yes if he never gave one.</summary>
    public bool WantedFittingAds => !WasChild && Array.TrueForAll(Switches, property => _service.Kept.GetValueOrDefault(property, true) is true);

    /// <summary>He was too young when his answers were last looked at.</summary>
    private bool WasChild => _service.Kept.TryGetValue(ChildKey, out object? wasChild) ? wasChild is true : IsChildIn(YearOfUnmarkedAnswers);

    /// <summary>The country that a service found, else the one that the device names.</summary>
    private static string Country => GDPRUtils.GetGeoIpCountryCode() is { Length: > 0 } found ? found : Platform.GetCountryShortCode();

    /// <summary>One of the player's switches by its name. What he was never asked is off, and for children all are.</summary>
    public bool Allows(string property) => CanAgree && _service.Kept.GetValueOrDefault(property) is true;

    /// <summary>The answers of the first start.</summary>
    public void Answer(int yearOfBirth, bool wantsFittingAds)
    {
        foreach (string property in Switches) _service.Kept[property] = wantsFittingAds;
        CorrectYear(yearOfBirth);
    }

    public void CorrectYear(int yearOfBirth) => Set(YearKey, (long)yearOfBirth);

    public void AllowPartnerAds(bool isAllowed) => Set(PartnerAdsKey, isAllowed);

    public void Allow(string property, bool isAllowed) => Set(property, isAllowed);

    /// <summary>Takes over earlier answers each time the map opens, by the rules that hold in the player's country now.</summary>
    public void Confirm()
    {
        if (IsChild && _service.Kept.GetValueOrDefault(ChildKey) is not true) CorrectYear(YearOfBirth!.Value);
        else Changed.Raise();
    }

    private void Set(string key, object value)
    {
        _service.Kept[key] = value;
        _service.Kept[ChildKey] = IsChild;
        // A child agrees to nothing, also when he corrects his year later.
        if (IsChild) foreach (string property in Switches) _service.Kept[property] = false;
        _service.Keep();
        Changed.Raise();
    }

    /// <summary>A damaged file may hold any year. A clock that is years behind must not rule out a true one.</summary>
    private bool IsPossible(long yearOfBirth) => yearOfBirth >= EarliestYear && yearOfBirth <= Math.Max(_host.Clock.LocalNow.Year, YearOfUnmarkedAnswers);

    private int? AgeIn(int year) => year - YearOfBirth - 1;

    private bool IsChildIn(int year) => AgeIn(year) < CountryUtils.GetCompliantAge(Country);
}
