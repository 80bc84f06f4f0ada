/*
 * Wraps another advertisement and reports on it without changing its outcome. Show posts the view
 * before the wrapped ad appears, and the click once that ad has closed with one; the caller's
 * callback comes last.
 */
using System.Text;
using Zonkle.Engine.Net;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>Tells the server that an advertisement was seen, and that it was clicked.</summary>
public sealed class TrackAd(IAd adToWrap, EngineHost host, string? viewTrackUrl, string? clickTrackUrl) : IAd
{
    public bool IsLoaded => adToWrap.IsLoaded;

    public void Show(Action<bool> ShowCompleted)
    {
        Post(viewTrackUrl);
        adToWrap.Show(wasClicked =>
        {
            if (wasClicked) Post(clickTrackUrl);
            ShowCompleted(wasClicked);
        });
    }

    /// <summary>Nobody waits for the answer.</summary>
    private void Post(string? address)
    {
        // Without a web address or the player's consent the report is dropped, but the ad runs as
        // usual.
        if (!Platform.IsWebAddress(address) || !PlayerConsent.Current.MaySend) return;
        ZDebug.Log("[Fenlow] Posting to url:  " + address);
        new WebRequest(address!, "POST", Encoding.UTF8.GetBytes(" ")) { Headers = { ["Accept"] = "application/json", ["Content-Type"] = "application/json" } }.Send(host);
    }
}
