/*
 * Looks up the library's entries by name, and calls the public methods of the classes that wrap
 * them through reflection. CallAll invokes what fits a target, and Sample makes up an argument for
 * each parameter; one test gives them working objects, another gives them handles of 0. Both count
 * the calls, so that a filter that no longer matches much can't pass unseen. The last test repeats
 * one round of calls and measures how the process's memory grows, with frames run in between to
 * work off queued answers.
 */
using System.Diagnostics;
using System.Linq.Expressions;
using System.Reflection;
using Zonkle.Services.Local;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.SdkBridge;

/// <summary>Every entry of the platform's library, by its name and through the class that wraps it. It runs alone, since it looks at the program's memory.</summary>
[Collection(RealTime.Name)]
public sealed class EntriesTests : IDisposable
{
    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    /// <summary>
    /// A row holds a prefix, a colon and the names that follow it. The underscore belongs to the
    /// prefix, since some entries have none: "Apple: Connect" means TavrinBridge_AppleConnect,
    /// while "Apple_: getState" means TavrinBridge_Apple_getState. A row that begins with the colon
    /// has an empty prefix. The number in front is how many different names the table must give,
    /// and has to be changed along with it.
    /// </summary>
    [Theory]
    [InlineData(230, """
        : setInvalidateCallback setDisposeCallbackOnMainThread notifyApplicationQuit MTXRefreshReceipt
        ApplicationEnvironment_: getApplicationBundleId getApplicationName getApplicationVersion getApplicationLanguageCode setApplicationLanguageCode getDocumentPath getCachePath getTempPath getCarrier getDeviceString getAgeCompliance refreshAgeCompliance getPlayerIdMap setPlayerId getGameSpecifiedPlayerId setGameSpecifiedPlayerId getIadAttribution getParameter
        Base_: setupTavrin teardownTavrin getComponentList getConfiguration configurationToName configurationFromName getSdkVersion getReleaseVersion
        Error_: Error ErrorWithCause ErrorWithDomain isNull getCode getReason getCause getDomain Dispose
        HttpRequest_: requestWithUrl getUrl getMethod setMethod getData setData getHeaders setHeaders getTimeout setTimeout getTargetFilePath setTargetFilePath getRunInBackground setRunInBackground Dispose
        HttpResponse_: isCompleted getUrl getStatusCode getHeaders getExpectedContentLength getDownloadedContentLength getLastModified getData getError Dispose
        Log_: writeWithTitle getLogFilePath getThresholdLevel setThreshold Set_Callback
        MTX_: purchaseItem itemGranted finalizeTransaction restorePurchasedTransactions getPurchasedTransactions getPendingTransactions getRecoveredTransactions resumeTransaction refreshAvailableCatalogItems getAvailableCatalogItems setPlatformParameters registerPromotedPaymentHandler fetchStorePromotionOrder updateStorePromotionOrder fetchStorePromotionVisibility updateStorePromotionVisibility
        MTXCatalogItem_: getSku getTitle getDescription getPriceDecimal getPriceWithCurrencyAndFormat getItemType getMetaDataUrl getAdditionalInfo Dispose
        MTXTransaction_: getTransactionId getItemSku getState getType getPriceDecimal getItemSellId getTimestamp getReceipt getAdditionalInfo getError Dispose
        Network_: sendRequest sendGetRequest sendPostRequest getNetworkStatus isNetworkWifi forceRedetectNetworkStatus
        NetworkConnectionHandle_: wait cancel getRequest getResponse setHeaderCallback getHeaderCallback setProgressCallback getProgressCallback setCompletionCallback getCompletionCallback
        NetworkConnectionHandleWrapper_: Dispose
        NotificationCenter_: registerListener unregisterListener
        NotificationListener_: NotificationListener Dispose
        OperationalTelemetryDispatch_: getEvents setMaxEventCount getMaxEventCount
        OperationalTelemetryEvent_: getEventType getLoggedTime getEventDictionary Dispose
        OrvelloEnvironment_: getQZDeviceId getOrvelloId getSellId getProductId getQZHardwareId setServerUrl getServerUrlWithKey getLatestAppVersionCheckResult isDataAvailable isUpdateInProgress checkAndInitiateOrvelloEnvironmentUpdate
        OrvelloIdManager_: getOrvelloId getAnonymousOrvelloId login logout
        OrvelloNetwork_: sendGetRequest sendPostRequest sendRequest sendPostRequest_withHeaders
        OrvelloNetworkConnectionHandle_: wait cancel getRequest getResponse setHeaderCallback getHeaderCallback setProgressCallback getProgressCallback setCompletionCallback getCompletionCallback
        OrvelloNetworkConnectionHandleWrapper_: Dispose
        OrvelloRequest_: OrvelloRequest getHttpRequest setHttpRequest getBaseUrl setBaseUrl getApi setApi getUrlParameters setUrlParameters getJsonData setJsonData getMethod setMethod getPrepareRequestCallback setPrepareRequestCallback send Dispose
        OrvelloResponse_: getHttpResponse isCompleted getError getJsonData Dispose
        Persistence_: getIdentifier getStorage getEncryption setEncryption setValue getStringValue addEntries clean synchronize
        PersistenceService_: getAppPersistence getPersistence getPersistenceForTavrinComponent migratePersistence wipeAllDataAndForceTerminate
        PersistenceWrapper_: Dispose
        PushQuib_: start startDisabled getRegistrationStatus getDisableStatus
        TavrinLocalNotifications_: registerForLocalNotifications scheduleNotification cancelAllNotifications cancelNotification isEnabled setEnabled setBadgeCount getBadgeCount
        Tracking_: logEvent isEnabled setEnabled isPostEnabled setPostEnabled addCustomSessionData removeCustomSessionData setTrackingAttribute getSessionId isTavrinStandardEvent isEventTypeEqual isEventTypeMemberOfSet
        TrackingOrvello_: isSessionStartEventType isSessionEndEventType getStringNameForOrvelloTrackingEventType
        Utility_: getUTCDateStringFormat SHA256HashString
        WebView_: showAuthView
        """)]
    [InlineData(31, """
        Apple: Connect Disconnect GetState GetParameters
        Facebook: Connect Connect2 Disconnect GetState GetParameters
        GameCenter: Connect Disconnect GetState GetParameters
        Line: Connect Disconnect GetState GetParameters
        Twitter: Connect Disconnect GetState GetParameters
        SocialConnectorGoogle_: connect connectBase connectWithSources disconnect getState getParameters addStateChangedListener removeStateChangedListener requestServerAuthCode RequestCallback_Invoke
        """)]
    [InlineData(11, "TrackingService_: logEvent logFTEvent isEnabled setEnable isPostEnabled setPostEnable getSessionId getGameSessionId setContextAttribute setPlayerId setMotraCallback")]
    [InlineData(10, """
        ApplicationConfiguration_: getConfigValueInt getConfigValueDouble getConfigValueBool getConfigValueString
        AgeCompliance_: setBirthdate getBirthdate checkAgeCompliance checkAgeComplianceWithBirthdate requestRequirements getComplianceStatus
        """)]
    [InlineData(4, "Apple_: getState login logout getUserId")]
    public void Every_entry_is_found_by_its_name(int count, string table)
    {
        // Trim also takes off the carriage return that Windows line ends would leave on each row.
        string[] names = [.. table.Split('\n').Select(row => row.Trim().Split(": ")).SelectMany(row => row[^1].Split(' ').Select(name => $"TavrinBridge_{row[0].TrimEnd(':')}{name}"))];
        // Guards the table itself: a name that was lost or written twice would otherwise go
        // unnoticed, as the check below looks only at the names it is given.
        Assert.Equal(count, names.Distinct().Count());
        Assert.DoesNotContain(names, name => !LocalSdk.Has(name));
    }

    [Fact]
    public void Every_wrapper_reaches_its_entries_with_what_it_passes()
    {
        // Both services are told to fail before a wrapper reaches them.
        foreach (string service in (string[])["store", "apple"]) ServiceSettings.Set("answers." + service, "fail");
        using TavrinBridge_HttpRequest request = TavrinBridge_HttpRequest.RequestWithUrl("nowhere");
        using TavrinBridge_NetworkConnectionHandle connection = TavrinBridge_Network.GetComponent().SendRequest(request, _ => { });
        using var backendRequest = new TavrinBridge_OrvelloRequest("api", TavrinBridge_HttpRequest.Method.HTTP_GET, _ => { });
        using TavrinBridge_OrvelloNetworkConnectionHandle backendConnection = TavrinBridge_OrvelloNetwork.GetComponent().SendGetRequest("nowhere", "api", null, _ => { });
        // These objects serve twice: as the targets whose methods are called, and as arguments
        // where a method asks for such a type. A class that can't be made without arguments needs
        // an entry here, or just its static methods are called; a parameter type that Sample can't
        // make needs one too, or Sample throws.
        object[] items =
        [
            request, connection, connection.GetResponse(), backendRequest, backendConnection, backendConnection.GetResponse(), new TavrinBridge_Error(),
            TavrinBridge_PersistenceService.GetAppPersistence(TavrinBridge_Persistence.Storage.STORAGE_TEMP),
        ];
        int calls = 0;
        foreach (Type type in typeof(SdkLibrary).Assembly.GetTypes().Where(IsWrapper))
        {
            // An object from the list goes first, then one from a public constructor without
            // parameters. If there is neither, as with a static class, the target stays null.
            object? target = items.FirstOrDefault(type.IsInstanceOfType) ?? (type.GetConstructor([]) is { } make ? make.Invoke([]) : null);
            calls += CallAll(type, target, items);
        }
        // Gives the answers to these calls time to arrive, so that the callbacks made by Sample
        // run too and their problems are noted before the check below.
        _services.Run(0.2f);
        // The limits are wide, so that a new method doesn't break the test, but classes dropped by
        // the filter in numbers do.
        Assert.InRange(calls, 200, 400);
        // The calls above have ended this request. Setting a callback is still accepted and comes
        // to nothing, while asking for the present one throws; this is why CallAll leaves such
        // getters out.
        connection.SetHeaderCallback(_ => Assert.Fail("Its request was given up before."));
        Assert.Throws<InvalidOperationException>(connection.GetHeaderCallback);
        // The made-up arguments and the services told to fail may well cause other problems. Those
        // that name an entry are the ones that count.
        Assert.DoesNotContain(_services.Problems, problem => problem.Text.Contains("TavrinBridge_"));

        // The tracking classes have tests of their own; the others are bases and pieces.
        static bool IsWrapper(Type type) => type is { IsPublic: true, IsInterface: false, IsEnum: false, IsValueType: false }
            && type.Name.StartsWith("TavrinBridge_") && !type.Name.StartsWith("TavrinBridge_Track") && !type.IsSubclassOf(typeof(Delegate))
            && type != typeof(TavrinBridge_CallbackHelper) && type != typeof(TavrinBridge_NotificationCenter) && type != typeof(TavrinBridge_LifeCycleHelper);
    }

    [Fact]
    public void The_handle_0_is_taken_everywhere()
    {
        // A new public handle class is picked up by itself, provided it has a public constructor
        // that takes just the handle.
        Type[] types = [.. typeof(SdkLibrary).Assembly.GetTypes().Where(static type => type is { IsPublic: true, IsAbstract: false } && type.IsSubclassOf(typeof(OwningHandle)))];
        // The cast matters: the argument is boxed, and a plain 0 would arrive as an int, which
        // isn't what the constructor takes.
        object[] nothings = [.. types.Select(static type => Activator.CreateInstance(type, (nint)0)!)];
        // The empty handles are targets and arguments at once, so a wrapper meets 0 both as its
        // own handle and as one passed to it.
        int calls = types.Zip(nothings).Sum(pair => CallAll(pair.First, pair.Second, nothings));
        // Sending a request without a handle gives a connection without one. Its callback must
        // stay silent, also during the frames run below.
        using var request = new TavrinBridge_HttpRequest(0);
        using TavrinBridge_NetworkConnectionHandle connection = TavrinBridge_Network.GetComponent().SendRequest(request, _ => Assert.Fail("Nothing was sent."));
        Assert.True(connection.IsInvalid);
        _services.Run(0.1f);
        Assert.InRange(calls, 60, 120);
        // Stricter than the test with working objects: here no problem of whatever kind may be
        // noted.
        Assert.Empty(_services.Problems);
    }

    [Fact]
    public void A_hundred_thousand_calls_leave_nothing_behind()
    {
        // Texts and bytes are large, so that one kept by each call stands out clearly from the
        // usual ups and downs of memory.
        string text = new('x', 1000);
        var texts = new Dictionary<string, string?> { [text] = text };
        byte[] bytes = new byte[1000];
        using TavrinBridge_HttpRequest request = TavrinBridge_HttpRequest.RequestWithUrl(text);
        // A first run of 5,000 rounds lets compiled code, caches and the heap reach their size, so
        // that the measured growth comes from the rounds that follow.
        Call(5_000);
        // Growth alone is limited: the process may also have given memory back by the second look,
        // so the lower bound is left open.
        long before = Memory();
        Call(100_000);
        // A single text left behind by each call would add up to 100 million bytes.
        Assert.InRange(Memory() - before, long.MinValue, 60_000_000);

        // One round sends headers, bytes and texts in both directions, makes errors, and hands
        // over callbacks. What it gets to own is disposed at the end of the round, apart from the
        // one request, which serves all rounds.
        void Call(int times)
        {
            for (int i = 0; i < times; i++)
            {
                request.SetHeaders(texts);
                request.GetHeaders();
                request.SetData(bytes);
                request.GetData();
                request.GetUrl();
                using var error = new TavrinBridge_Error(TavrinBridge_Error.Code.UNKNOWN, text);
                TavrinBridge_MTX.GetComponent().UpdateStorePromotionOrder([text], _ => { });
                // The callback holds on to this array. If the bridge kept the callbacks of refused
                // purchases, the arrays would stay as well: 100,000 times 1,000 bytes, well above
                // the limit.
                byte[] goods = new byte[1000];
                using TavrinBridge_Error refusal = TavrinBridge_MTX.GetComponent().PurchaseItem("nothing", _ => { }, _ => goods[0]++);
                // A frame works off what has been queued for the game's thread; without it the
                // queue itself would grow and look like a leak. After the last frame, at round
                // 99,000, the leftovers of at most 999 rounds can remain, which the limit has room
                // for.
                if (i % 1000 == 0) _services.Run(1f / 60f);
            }
        }

        // Takes the private memory of the whole process, since what the library's side holds
        // outside the managed heap wouldn't show in the collector's own figures. That figure
        // includes whatever else runs at the time.
        static long Memory()
        {
            // The first collection finds objects with finalizers, the wait lets these release what
            // they hold, and the second collection frees the objects themselves.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            GC.Collect();
            // A new Process object each time, since one that has been read before keeps its old
            // figures until it is refreshed.
            using var process = Process.GetCurrentProcess();
            return process.PrivateMemorySize64;
        }
    }

    /// <summary>
    /// Calls the public methods of a type once each, overloads included, and returns how many there
    /// were. Property accessors are left out, and so is what is inherited from outside the bridge's
    /// namespace, such as ToString of object. With a null target the static methods remain. Results
    /// aren't looked at: a call passes if it doesn't throw.
    /// </summary>
    private static int CallAll(Type type, object? target, object[] items)
    {
        // What a request calls back is gone as soon as it has failed.
        MethodInfo[] methods = [.. type.GetMethods().Where(method =>
            !method.IsSpecialName && method.DeclaringType!.Namespace == typeof(SdkLibrary).Namespace && (method.IsStatic || target is not null)
            && !(method.Name.EndsWith("Callback") && method.Name.StartsWith("Get")))];
        // Without the wrapping, the exception that a method throws reaches the test as it is and
        // not inside a TargetInvocationException.
        foreach (MethodInfo method in methods)
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, [.. method.GetParameters().Select(parameter => Sample(parameter.ParameterType, items))], null);
        return methods.Length;
    }

    /// <summary>
    /// Makes an argument for a parameter of the given type. The order of the cases matters: special
    /// ones stand before the general ones that would catch them too, and the handles in items come
    /// last before delegates.
    /// </summary>
    private static object? Sample(Type type, object[] items)
    {
        // For a parameter passed by reference, reflection puts in the default value itself when it
        // is given null.
        if (type.IsByRef) return null;
        // "1" can be read as a text and as a number, so entries that parse their input accept it
        // too.
        if (type == typeof(string)) return "1";
        if (type == typeof(byte[])) return new byte[] { 1 };
        // Has to come before the value types, whose default would be a date in the year 1.
        if (type == typeof(DateTime)) return new DateTime(2000, 1, 1);
        // Gives 0, false or the enum value 0, and null for a nullable type.
        if (type.IsValueType) return Activator.CreateInstance(type);
        // Asks whether the parameter can hold a dictionary, so interfaces are covered as well. A
        // parameter of type object also ends here and gets the dictionary, not the array below.
        if (type.IsAssignableFrom(typeof(Dictionary<string, string?>))) return new Dictionary<string, string?> { ["a"] = "b" };
        if (type.IsAssignableFrom(typeof(string[]))) return new[] { "a" };
        if (type == typeof(TavrinBridge_LogSource)) return new Source();
        if (type == typeof(TavrinBridge_LocalNotifications.TavrinLocalNotification)) return new TavrinBridge_LocalNotifications.TavrinLocalNotification("a", "b", DateTime.UnixEpoch, "c");
        if (type == typeof(TavrinBridge_SocialConnectorBase.StateChangedListener)) return new TavrinBridge_SocialConnectorBase.StateChangedListener(1);
        // What isn't a delegate by now must be a handle from the list. If none fits, First throws,
        // which shows that a new type needs a sample.
        if (!type.IsSubclassOf(typeof(Delegate))) return items.First(type.IsInstanceOfType);
        // Builds a callback of the very type asked for, with the parameters of its Invoke method.
        // It ignores them and returns the default of its result, so a handler that must answer
        // with an enum gives the value 0, and one without a result does nothing.
        MethodInfo shape = type.GetMethod("Invoke")!;
        return Expression.Lambda(type, Expression.Default(shape.ReturnType), shape.GetParameters().Select(parameter => Expression.Parameter(parameter.ParameterType))).Compile();
    }

    private sealed class Source : TavrinBridge_LogSource
    {
        public string GetLogSourceTitle() => "test";
    }
}
