using Zonkle.Services.ZibSdk;

namespace Zonkle.Services.Local;

/// <summary>What the player has told about himself and what he allows. All of it stays in one file on this computer.</summary>
internal sealed class LocalPrivacy
{
    private const string YearKey = "yearOfBirth", PartnerAdsKey = "partnerAds";

    private static readonly PerHost<LocalPrivacy> Instances = new(_ => new LocalPrivacy());

    private readonly LocalService _service = new("privacy");
    private readonly EngineHost _host = EngineHost.Current;

    public static LocalPrivacy Instance => Instances.Value;

    /// <summary>Null before the first question was answered.</summary>
    public int? YearOfBirth => _service.Kept.TryGetValue(YearKey, out object? year) && year is long whole ? (int)whole : null;

    /// <summary>Partners may pick ads by how he plays.</summary>
    public bool PartnerAds => !IsUnderAge && Flag(PartnerAdsKey, false);

    /// <summary>Whoever has his birthday still before him this year counts by the age that he has for certain.</summary>
    public int? Age => YearOfBirth is { } year ? _host.Clock.UtcNow.Year - year - 1 : null;

    public bool IsUnderAge => Age is { } age && age < CountryUtils.GetCompliantAge(GDPRUtils.GetGeoIpCountryCode());

    public void Answer(int yearOfBirth, bool wantsFittingAds)
    {
        _service.Kept[YearKey] = (long)yearOfBirth;
        _service.Kept[PartnerAdsKey] = wantsFittingAds;
        _service.Kept["internalTargetedAds"] = wantsFittingAds;
        _service.Keep();
    }

    public void SetPartnerAds(bool isAllowed) => Set(PartnerAdsKey, isAllowed);

    /// <summary>One of the two switches by its name; both are on until the player says otherwise, and off for children.</summary>
    public bool Get(string property) => !IsUnderAge && Flag(property, true);

    public void Set(string property, bool value)
    {
        _service.Kept[property] = value;
        _service.Keep();
    }

    private bool Flag(string key, bool otherwise) => _service.Kept.TryGetValue(key, out object? value) ? value is true : otherwise;
}
