/*
 * Fetches a list of advertisements over the web and holds at most one of them ready to show. Load
 * sends the request, HandleResponse parses the answer, and the coroutine TryLoadAd tries the
 * entries in turn with the registered providers. The winner is kept in _currentAd until Show takes
 * it out, so providers must be added before an answer arrives, and each Show needs a Load of its
 * own.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>Asks the house's server for advertisements and keeps the first one that can be shown.</summary>
public sealed class FenlowBase(EngineHost host, string server, string product, string platform, string language)
{
    private const string Version = "2";

    private readonly List<IAdProvider> _adProviders = [];
    private IAd _currentAd = EmptyAd.Instance;

    public void AddProvider(IAdProvider provider) => _adProviders.Add(provider);

    /// <summary>Asks for an advertisement. The callback tells whether there is one to show; without an answer it doesn't come.</summary>
    public void Load(string Placement, IReadOnlyDictionary<string, string> Parameters, Action<bool> HasLoadedCallback)
    {
        ZDebug.Log("FenlowBase:Load Placement: " + Placement);
        if (server == "" || !Platform.IsNetworkReachable() || !PlayerConsent.Current.MaySend) return;
        // Keys and values are escaped so that a value such as "a&b" travels as "a%26b" and doesn't
        // split into two parameters.
        string query = string.Join('&', Parameters.Select(static pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"));
        string address = $"{server}/{Version}/{product}/{platform}/{language}/{Placement}?{query}";
        ZDebug.Log("[Fenlow] Getting url:  " + address);
        var request = new WebRequest(address);
        request.Completed += answer =>
        {
            if (answer.Error is not null)
            {
                ZDebug.Log("[Fenlow] Error sending strings to the server! " + answer.Error);
                return;
            }
            ZDebug.Log("[Fenlow] Result :" + answer.Text);
            HandleResponse(HasLoadedCallback, answer.Text);
        };
        request.Send(host);
    }

    public void Show(Action<bool> ShowCompleted)
    {
        IAd ad = _currentAd;
        // Emptied before showing, so that a second Show without a new Load can't repeat the same
        // advertisement.
        _currentAd = EmptyAd.Instance;
        ad.Show(ShowCompleted);
    }

    private void HandleResponse(Action<bool> hasLoadedCallback, string body)
    {
        ZDebug.Log("FenlowBase:HandleResp: " + body);
        // The result isn't checked: without a map the list below is empty, and the callback hears
        // false.
        JsonText.TryParseMap(body, out JsonMap? answer);
        host.Tasks.Start(TryLoadAd(hasLoadedCallback, (answer?.GetList("ads") ?? []).OfType<JsonMap>()));
    }

    /// <summary>The server's best comes first; what can't be shown makes room for the next.</summary>
    private IEnumerator<Wait> TryLoadAd(Action<bool> hasLoadedCallback, IEnumerable<JsonMap> ads)
    {
        foreach (JsonMap next in ads)
        {
            if (_adProviders.FirstOrDefault(provider => provider.AdType == next.GetText("provider")) is not { } provider) continue;
            IAd? ad = null;
            provider.CreateAd(next.GetMap("payload"), created => ad = created);
            // A provider may answer within CreateAd or later; only in the latter case does the
            // coroutine wait. Every provider must therefore call back even when it fails, or the
            // entries after it are never tried.
            if (ad is null) yield return Wait.Until(() => ad is not null);
            if (!ad!.IsLoaded) continue;
            // Set before the callback runs, so that the callback may call Show at once.
            _currentAd = new TrackAd(ad, host, next.GetText("view_track"), next.GetText("click_track"));
            hasLoadedCallback(true);
            yield break;
        }
        hasLoadedCallback(false);
    }
}
