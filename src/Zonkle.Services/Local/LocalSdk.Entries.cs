using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zonkle.Services.Local;

/// <summary>
/// How an entry is found by its name: as a method of that name here, as a member of the class that stands for its part
/// of the library, or among those that the game has no use for. Methods may take values in the library's forms or
/// ordinary ones.
/// </summary>
public static partial class LocalSdk
{
    private const string Library = "TavrinBridge_";

    private static readonly Dictionary<string, Type> Classes = new()
    {
        ["ApplicationEnvironment"] = typeof(Application),
        ["Error"] = typeof(LocalError),
        ["HttpRequest"] = typeof(Request),
        ["HttpResponse"] = typeof(Reply),
        ["MTXCatalogItem"] = typeof(LocalStoreItem),
        ["MTXTransaction"] = typeof(LocalTransaction),
        ["Network"] = typeof(Exchange),
        ["NetworkConnectionHandle"] = typeof(Exchange),
        ["NetworkConnectionHandleWrapper"] = typeof(Exchange),
        ["NotificationListener"] = typeof(Listener),
        ["OrvelloRequest"] = typeof(BackendRequest),
        ["OrvelloResponse"] = typeof(Reply),
        ["OrvelloNetwork"] = typeof(BackendRequest),
        ["OrvelloNetworkConnectionHandle"] = typeof(Exchange),
        ["OrvelloNetworkConnectionHandleWrapper"] = typeof(Exchange),
        ["Persistence"] = typeof(ValueStore),
        ["PersistenceService"] = typeof(ValueStore),
        ["PersistenceWrapper"] = typeof(ValueStore),
    };

    /// <summary>
    /// Entries that the game has no use for. They do nothing, and answer nothing or the number behind their name: a state of
    /// 1 means that an outside account isn't connected.
    /// </summary>
    private static readonly Dictionary<string, int?> Idle = ReadTable(
        ("", "notifyApplicationQuit MTXRefreshReceipt"),
        ("ApplicationConfiguration_", "getConfigValueInt getConfigValueDouble getConfigValueBool getConfigValueString"),
        ("ApplicationEnvironment_", "getCarrier getIadAttribution refreshAgeCompliance"),
        ("Base_", "setupTavrin teardownTavrin getComponentList"),
        ("Log_", "getLogFilePath"),
        ("MTX_", "setPlatformParameters registerPromotedPaymentHandler fetchStorePromotionOrder updateStorePromotionOrder fetchStorePromotionVisibility updateStorePromotionVisibility"),
        ("MTXCatalogItem_", "getMetaDataUrl getAdditionalInfo"),
        ("MTXTransaction_", "getType getItemSellId getReceipt getAdditionalInfo"),
        ("Network_", "forceRedetectNetworkStatus"),
        ("OperationalTelemetryDispatch_", "getEvents setMaxEventCount getMaxEventCount"),
        ("OperationalTelemetryEvent_", "getEventType getLoggedTime getEventDictionary Dispose"),
        ("OrvelloEnvironment_", "getProductId getLatestAppVersionCheckResult isUpdateInProgress checkAndInitiateOrvelloEnvironmentUpdate"),
        ("OrvelloIdManager_", "login logout"),
        ("OrvelloNetwork_", "sendPostRequest_withHeaders"),
        ("Persistence_", "getEncryption setEncryption synchronize"),
        ("TavrinLocalNotifications_", "registerForLocalNotifications scheduleNotification cancelAllNotifications cancelNotification isEnabled setEnabled setBadgeCount getBadgeCount"),
        ("WebView_", "showAuthView"),
        ("Apple", "Connect Disconnect GetState=1 GetParameters"),
        ("Facebook", "Connect Connect2 Disconnect GetState=1 GetParameters"),
        ("GameCenter", "Connect Disconnect GetState=1 GetParameters"),
        ("Line", "Connect Disconnect GetState=1 GetParameters"),
        ("Twitter", "Connect Disconnect GetState=1 GetParameters"),
        ("SocialConnectorGoogle_", "connect connectBase connectWithSources disconnect getState=1 getParameters addStateChangedListener removeStateChangedListener requestServerAuthCode RequestCallback_Invoke"));

    private static readonly ConcurrentDictionary<string, MethodInfo?> Methods = new();

    /// <summary>Copies that don't move in memory, for as long as their originals live.</summary>
    private static readonly ConditionalWeakTable<byte[], byte[]> Blocks = [];

    public static bool Has(string name) => Idle.ContainsKey(name) || FindMethod(name) is not null;

    /// <summary>Calls an entry with values in the library's forms, and answers in them; null for nothing.</summary>
    /// <exception cref="EntryPointNotFoundException">There is no such entry.</exception>
    internal static object? Call(string name, object?[] values)
    {
        if (Idle.TryGetValue(name, out int? answer))
        {
            ReleaseKeys(values);
            return answer;
        }
        MethodInfo method = FindMethod(name) ?? throw new EntryPointNotFoundException($"The platform's library has no entry {name}.");
        ParameterInfo[] parameters = method.GetParameters();
        object? target = method.IsStatic ? null : Read(values[0], typeof(object));
        object?[] read = [.. parameters.Zip(method.IsStatic ? values : values[1..], static (parameter, value) => Read(value, parameter.ParameterType))];
        if ((target is null && !method.IsStatic) || parameters.Zip(read).Any(static pair => pair.Second is null && NeedsObject(pair.First.ParameterType)))
        {
            ReleaseKeys(values);
            return null;
        }
        object? result = method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, read, null);
        // A call that is refused at once never calls back.
        if (result is LocalError) ReleaseKeys(values);
        return Give(result);
    }

    private static MethodInfo? FindMethod(string name) => Methods.GetOrAdd(name, static name =>
    {
        if (typeof(LocalSdk).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic) is { } own) return own;
        if (name.Split('_') is not [_, var part, var operation] || !Classes.TryGetValue(part, out Type? type)) return null;
        if (operation == "Dispose") return ((Action<nint>)Dispose).Method;
        string member = char.ToUpperInvariant(operation[0]) + operation[1..];
        return type.GetMethod(member) ?? type.GetProperty(member)?.GetMethod ?? member[..3] switch
        {
            "Get" => type.GetProperty(member[3..])?.GetMethod,
            "Set" => type.GetProperty(member[3..])?.SetMethod,
            _ => null,
        };
    });

    /// <summary>
    /// Whether a call needs an object of this type: with the handle 0 it does and answers nothing. Among errors 0
    /// stands for success, and can be asked.
    /// </summary>
    private static bool NeedsObject(Type type) => type != typeof(LocalError) && Classes.ContainsValue(type);

    private static void Dispose(nint item)
    {
        if (item != 0) Objects.Free(item);
    }

    private static object? Read(object? value, Type type) => value switch
    {
        null when type == typeof(Dictionary<string, string?>) => new Dictionary<string, string?>(),
        null when type == typeof(string[]) => Array.Empty<string>(),
        nint text when type == typeof(string) => MarshalUtility.ReadString(text),
        nint texts when type == typeof(string[]) => ReadTexts(texts),
        nint item when type != typeof(nint) => item == 0 ? null : Objects.Get<object>(item),
        int number when type == typeof(bool) => number != 0,
        TavrinBridge_Map map when type != typeof(TavrinBridge_Map) => ReadMap(map),
        TavrinBridge_Data data when type != typeof(TavrinBridge_Data) => MarshalUtility.ConvertStructToData(data),
        _ => value,
    };

    /// <summary>Hands texts, dictionaries and new references to objects over to the game; blocks of bytes stay here.</summary>
    private static object? Give(object? value) => value switch
    {
        null or ValueType => value,
        string text => HandText(text),
        Dictionary<string, string?> dictionary => MarshalUtility.ConvertDictionaryToMap(dictionary),
        byte[] bytes => new TavrinBridge_Data { length = bytes.Length, bytes = Marshal.UnsafeAddrOfPinnedArrayElement(Blocks.GetValue(bytes, Pin), 0) },
        _ => Hand(value),
    };

    private static byte[] Pin(byte[] bytes)
    {
        byte[] block = GC.AllocateUninitializedArray<byte>(bytes.Length, pinned: true);
        bytes.CopyTo(block, 0);
        return block;
    }

    /// <summary>A copy: the map stays the game's.</summary>
    private static Dictionary<string, string?> ReadMap(TavrinBridge_Map map)
    {
        var values = new Dictionary<string, string?>(map.length);
        for (int i = 0; i < map.length; i++) values[TextAt(map.keys, i)!] = TextAt(map.values, i);
        return values;
    }

    private static string[] ReadTexts(nint array)
    {
        var texts = new List<string>();
        while (array != 0 && TextAt(array, texts.Count) is { } text) texts.Add(text);
        return [.. texts];
    }

    private static string? TextAt(nint array, int place) => MarshalUtility.ReadString(Marshal.ReadIntPtr(array, place * nint.Size));

    /// <summary>Releases callbacks that nobody will call: each key follows its handler.</summary>
    private static void ReleaseKeys(object?[] values)
    {
        for (int i = 1; i < values.Length; i++)
            if (values[i - 1] is Delegate && values[i] is nint key) Keys.Value.Dispose(key);
    }

    private static Dictionary<string, int?> ReadTable(params (string Part, string Operations)[] rows) => (
        from row in rows
        from operation in row.Operations.Split(' ')
        let answer = operation.Split('=')
        select (Name: Library + row.Part + answer[0], Answer: answer.Length > 1 ? int.Parse(answer[1]) : (int?)null))
        .ToDictionary(static entry => entry.Name, static entry => entry.Answer);
}
