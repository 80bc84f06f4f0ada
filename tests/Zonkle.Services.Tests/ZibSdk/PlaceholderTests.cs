/*
 * Calls the dummies that the three factories make for advertising, central services and analytics,
 * and notes what they report. The host is never run here, so each callback has to arrive within
 * the call that asked for it. Missing arguments must still be refused with the parameter's name.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Services.ZibSdk.Ads;
using Zonkle.Services.ZibSdk.Analytics;
using Zonkle.Services.ZibSdk.CentralServices;

namespace Zonkle.Services.Tests.ZibSdk;

/// <summary>What stands in for the maker's libraries where there are none: whoever asks is answered at once, with nothing.</summary>
public sealed class PlaceholderTests : IDisposable
{
    private readonly TestServices _services = new();

    private Node Place => _services.Host.Scenes.Root;

    public void Dispose() => _services.Dispose();

    [Fact]
    public void There_is_never_an_advertisement()
    {
        IAdvertising advertising = ZibAdsFactory.CreateDummyAdvertising(Place, "", null);
        var heard = new List<string>();
        advertising.PlacementEventReceived += told => heard.Add($"{told.AdvertisementType} {told.Placement} {told.Status} {told.Error?.Message}");
        Assert.False(advertising.IsLoaded("video", "shop"));
        advertising.Load("video", "shop");
        advertising.Show("video", "shop");
        // Both calls report a finish, with "Dummy." as the error message, so a caller waiting for
        // either event goes on.
        Assert.Equal(["video shop loadFinished Dummy.", "video shop showFinished Dummy."], heard);
        Assert.Equal("placement", Assert.Throws<ArgumentNullException>(() => advertising.Load("video", null!)).ParamName);

        advertising.Dispose();
        // After Dispose a call neither throws nor raises an event; the count stays at the two from
        // before.
        advertising.Load("video", "shop");
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void Central_services_keep_the_tag_and_refuse_the_rest()
    {
        IZibCentralServices services = ZibCentralServicesFactory.CreateDummy(Place, "", null);
        var heard = new List<string?>();
        // The current value comes back unchanged with "{}" as its metadata, and the error callback
        // must stay silent.
        services.Tags.GetTag("tag", "current", (tag, metadata) => heard.Add(tag + metadata), _ => Assert.Fail("There is no file."));
        services.EVS.CheckState((state, _) => heard.Add(state));
        services.Account.RequestAccountOperation(AccountAction.DELETE, status => heard.Add(status.Status));
        Assert.Equal(["current{}", "INVALID", "INVALID"], heard);
        Assert.Equal("payloadCallback", Assert.Throws<ArgumentNullException>(() => services.Tags.GetTag("tag", null, (_, _) => { }, null!)).ParamName);
    }

    [Fact]
    public void Analytics_measure_nothing()
    {
        var measure = new PerfMeasure();
        measure.Reset();
        Assert.Equal(measure, ZibAnalyticsFactory.CreateZibAnalyticsDummy(Place, "", []).PerfGetValues());
        // A reset measure holds -1 for memory, which keeps "not measured" apart from a real 0.
        Assert.Equal(-1, measure.currentMem);
    }
}
