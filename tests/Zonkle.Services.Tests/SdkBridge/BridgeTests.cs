/*
 * Checks how the bridge classes behave for the game while LocalSdk plays the library behind them.
 * Errors, listeners and requests own handles, so the tests also look at what happens after they
 * are disposed. Notifications are held back until a frame runs, which is why Run stands between
 * sending one and looking at what was heard.
 */
using Zonkle.Services.Local;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.SdkBridge;

public sealed class BridgeTests : IDisposable
{
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    [Fact]
    public void An_error_tells_its_codes_name_and_its_causes()
    {
        // An error made without arguments means that nothing went wrong. It still has to be
        // disposed like a real one.
        using var nothing = new TavrinBridge_Error();
        Assert.True(nothing.IsNull());
        Assert.Equal(TavrinBridge_Error.Code.NOT_A_ERROR, nothing.GetCode());

        // 20018 is printed as a number, while NETWORK_TIMEOUT is printed by name. The text follows
        // the causes down to the empty error, which ends the chain as "null".
        using var deferred = new TavrinBridge_Error((TavrinBridge_Error.Code)20018, "wait", nothing, "TavrinMTXError");
        using var error = new TavrinBridge_Error(TavrinBridge_Error.Code.NETWORK_TIMEOUT, "slow", deferred, "Net");
        Assert.False(error.IsNull());
        Assert.Equal("Net(NETWORK_TIMEOUT): slow Cause: TavrinMTXError(20018): wait Cause: null", error.ToString());
        // The using disposes it a second time at the end of the test, which must do no harm.
        error.Dispose();
        Assert.Throws<ObjectDisposedException>(() => error.GetReason());
    }

    [Fact]
    public void A_listener_hears_all_its_names_until_it_is_unregistered()
    {
        var heard = new List<string>();
        var listener = new TavrinBridge_NotificationListener((name, data, _) => heard.Add($"{name} {data.Count}"));
        // The listener isn't registered yet, so that nothing ends.
        TavrinBridge_NotificationCenter.UnregisterListener(listener);
        // One listener may stand under several names. The name it is called with tells them apart,
        // and "three", which nobody registered, is dropped.
        TavrinBridge_NotificationCenter.RegisterListener("one", listener);
        TavrinBridge_NotificationCenter.RegisterListener("two", listener);
        LocalSdk.Notify("one", new() { ["error"] = "offline" });
        LocalSdk.Notify("two", []);
        LocalSdk.Notify("three", []);
        _services.Run(1f / 60f);
        Assert.Equal(["one 1", "two 0"], heard);

        // One call takes it off both names, so the count stays at 2 after "one" is sent again. It
        // also ends the listener for good: registering it once more throws, unlike after the early
        // call above, when it wasn't registered yet.
        TavrinBridge_NotificationCenter.UnregisterListener(listener);
        LocalSdk.Notify("one", []);
        _services.Run(1f / 60f);
        Assert.Equal(2, heard.Count);
        Assert.Throws<ObjectDisposedException>(() => TavrinBridge_NotificationCenter.RegisterListener("one", listener));
        Assert.Throws<ArgumentNullException>("listenerWrapper", () => TavrinBridge_NotificationCenter.RegisterListener("one", null!));
    }

    [Theory]
    [InlineData("", "http://here")]
    [InlineData("missing", "")]
    public void Ids_and_addresses_come_with_the_start_up_data(string startup, string address)
    {
        // The expected id is worked out first. Without the start-up data there is no id, so all
        // three ways of asking for it give an empty text.
        string id = startup == "missing" ? "" : ZonkleUtil.Instance.EncryptedPlayerId;
        ServiceSettings.Set("answers.startup", startup);
        TavrinBridge_OrvelloEnvironment environment = TavrinBridge_OrvelloEnvironment.GetComponent();
        // Setting the address reports no error in either case, but without the start-up data it
        // can't be read back.
        Assert.True(environment.setServerUrl(TavrinBridge_OrvelloEnvironment.SERVER_URL_KEY_ORVELLO_USER, "http://here").IsNull());
        Assert.Equal(
            (id, id, id, address),
            (environment.GetOrvelloId(), environment.GetQZHardwareId(), TavrinBridge_OrvelloIdManager.GetComponent().GetOrvelloId(),
            environment.GetServerUrlWithKey(TavrinBridge_OrvelloEnvironment.SERVER_URL_KEY_ORVELLO_USER)));
    }

    /// <summary>
    /// Both wrappers lead to the same inner request: a header set through one is seen through the
    /// other, although each is disposed by itself.
    /// </summary>
    [Fact]
    public void A_backend_request_has_a_plain_one_inside()
    {
        using var request = new TavrinBridge_OrvelloRequest("api", TavrinBridge_HttpRequest.Method.HTTP_GET, _ => { });
        using TavrinBridge_HttpRequest inner = request.GetHttpRequest(), same = request.GetHttpRequest();
        inner.SetHeaders(new Dictionary<string, string?> { ["X-Test"] = "1" });
        Assert.Equal("1", same.GetHeaders()["X-Test"]);
    }

    [Fact]
    public void Entries_that_the_game_has_no_use_for_answer_with_nothing()
    {
        TavrinBridge_MTX store = TavrinBridge_MTX.GetComponent();
        store.SetPlatformParameters(new Dictionary<string, string?> { ["a"] = "b" });
        // These callbacks fail the test if they run at all. Running the game for 0.1 seconds
        // further down gives late answers the time to arrive before the problems are looked at.
        store.RefreshReceipt(_ => Assert.Fail("There is nobody to answer."));
        store.FetchStorePromotionOrder((_, _) => Assert.Fail("There is nobody to answer."));
        store.UpdateStorePromotionOrder(["869901"], _ => Assert.Fail("There is nobody to answer."));
        store.FetchStorePromotionVisibility("869901", (_, _) => Assert.Fail("There is nobody to answer."));
        store.UpdateStorePromotionVisibility("869901", TavrinBridge_StorePromotionVisibility.SHOW, _ => Assert.Fail("There is nobody to answer."));
        store.RegisterPromotedPaymentHandler(_ => TavrinBridge_PromotedPaymentAction.PROMOTED_PAYMENT_DELAY);
        // Login reports success without signing anyone in, the product id is null rather than
        // empty, and an entry that doesn't exist is denied instead of causing an error.
        Assert.True(TavrinBridge_OrvelloIdManager.GetComponent().Login("player", "anonymous").IsNull());
        Assert.Null(TavrinBridge_OrvelloEnvironment.GetComponent().GetProductId());
        Assert.False(LocalSdk.Has("TavrinBridge_MTX_sellEverything"));
        _services.Run(0.1f);
        Assert.Empty(_services.Problems);
    }
}
