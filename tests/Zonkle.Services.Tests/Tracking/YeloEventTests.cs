/*
 * Pins the JSON that the Yelo event records write, the errors they gather and how the tracking
 * service treats them. A record collects values through its constructor, setters and add methods,
 * and getJsonString writes them with the "core" part first. Mistakes do not throw but pile up in
 * getError, which the service consults before sending. The last test finds the kinds by
 * reflection, so a new kind has to be entered in the list of names below.
 */
using System.Reflection;
using Tracking;
using Zonkle.Engine.Json;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.Tracking;

public sealed class YeloEventTests : IDisposable
{
    /// <summary>
    /// Class names without "Yelo" in front and "Event" behind: YeloFpsEvent is "Fps". Both sides
    /// are sorted before they are compared, so the grouping here is free.
    /// </summary>
    private static readonly string[] Kinds =
    [
        "Account", "Registration", "Login", "Logout", "Settings", "HardwareProfile",
        "BootStart", "BootEnd", "GameStart", "GameEnd", "PlaySessionStart", "PlaySessionEnd", "RoundStart", "RoundEnd", "ModeEnter", "ModeExit",
        "Challenge", "Milestone", "PlayerDecision", "PlayerLevel", "Sequence",
        "Inventory", "Entitlement", "Transaction",
        "Friends", "Group", "Favorite", "Message", "SocialMessage", "MultiplayerMatchInfo", "MultiplayerMatchJoin",
        "Connection", "Download", "PageView", "Survey",
        "Fps", "Error", "CustomError",
    ];

    private readonly TestServices _services = new();

    public void Dispose() => _services.Dispose();

    [Fact]
    public void A_record_says_in_order_what_it_was_given()
    {
        var login = new YeloLoginEvent("t", "s");
        Assert.Equal("""{"core":{"en":"login"},"type":"t","status":"s"}""", login.getJsonString());
        login.setSource("x");
        // An empty text is passed over and does not clear the value: the source stays "x".
        login.setSource("");
        login.addParameterAsUInt("n", uint.MaxValue);
        // The later value replaces the earlier one under the same key. 16777217 is 2^24 + 1, the
        // first whole number a float cannot hold, so it is written as 16777216.
        login.addParameterAsLong("n", 16777217);
        // False is left out unless allowFalse is given, and so is a default timestamp below;
        // neither counts as an error.
        login.addParameterAsBool("off", false);
        login.addParameterAsBool("no", false, allowFalse: true);
        login.addParameterAsTimestamp("never", default);
        login.addParameterAsTimestamp("when", new DateTime(2026, 5, 4, 10, 0, 0, DateTimeKind.Utc));
        // Although added late, this goes inside "core" beside the event's name, not after the
        // other values.
        login.addCoreParameter("v", 1L);
        login.setCritical();
        Assert.Equal(
            """{"core":{"en":"login","v":1},"type":"t","status":"s","source":"x","n":16777216,"no":false,"when":"2026-05-04T10:00:00Z","_tavrinFlagCritical":true}""",
            login.getJsonString());
        using TavrinBridge_Error error = login.getError();
        Assert.True(error.IsNull());
    }

    [Fact]
    public void A_record_that_lacks_something_says_so_and_is_not_sent()
    {
        // The recorder is made before anything is logged and is not registered by hand here, yet
        // the last check expects an event in it.
        var recorder = new EventRecorder();
        // Without a name there is no "core" part at all. This and the three calls below each add
        // one line to the reason, in the order of the calls, while the record itself stays "{}".
        var record = new YeloEvent("");
        record.addRequiredParameterAsString("type", "");
        record.addParameterAsString("", "optional");
        record.addRequiredParameterAsJsonNode("node", null);
        Assert.Equal("{}", record.getJsonString());
        TavrinBridge_TrackingService service = TavrinBridge_TrackingService.GetService();
        using (TavrinBridge_Error error = service.LogEvent(record))
        {
            Assert.Equal(TavrinBridge_Error.Code.INVALID_ARGUMENT, error.GetCode());
            Assert.Equal("Invalid event name.\nNull/empty value for key type\nNull/empty key\nNull/empty value for key node\n", error.GetReason());
        }
        // A record with nothing but its name is complete enough to be sent. As the recorder ends
        // up with this one alone, the refused record cannot have gone out.
        using (TavrinBridge_Error error = service.LogFTEvent(new YeloCustomErrorEvent())) Assert.True(error.IsNull());
        _services.Run(0.1f);
        Assert.Equal("""{"core":{"en":"error_custom"}}""", JsonText.Write(Assert.Single(recorder.Events)));
    }

    /// <summary>
    /// Empty input is treated differently by kind: zeros and nulls vanish from the fps record, null
    /// assets are written as null, a null account type as an empty text, and null statistics as
    /// empty objects. The milestone row also shows that keys need not follow the order of the
    /// constructor's arguments: "id" is given last but written before "now".
    /// </summary>
    public static TheoryData<YeloEvent, string> Records() => new()
    {
        { new YeloFpsEvent(0f, 0, null, null, 0f), """{"core":{"en":"fps"}}""" },
        { new YeloMilestoneEvent("t", "now", "id"), """{"core":{"en":"milestone"},"type":"t","mstid":"id","moment":"now"}""" },
        { new YeloInventoryEvent(null), """{"core":{"en":"inventory"},"assets":null}""" },
        { new YeloAccountEvent("create", null), """{"core":{"en":"account"},"type":"create","account_type":""}""" },
        { new YeloMultiplayerMatchInfoEvent("join", "in_game", null, null), """{"core":{"en":"mp_match_info"},"status":"join","phase":"in_game","teams_stats":{},"player_stats":{}}""" },
        { new YeloTransactionEvent("gain", "gift", "mtx", "complete", null, null), """{"core":{"en":"transaction"},"code":"gain","type":"gift","revenue_model":"mtx","status":"complete"}""" },
    };

    [Theory]
    [MemberData(nameof(Records))]
    public void What_is_empty_stays_out_unless_it_says_something(YeloEvent record, string json) => Assert.Equal(json, record.getJsonString());

    [Fact]
    public void A_challenge_takes_only_nodes_that_are_a_text()
    {
        var challenge = new YeloChallengeEvent("sent");
        // A map is not a text, so it is dropped without an exception and "recipients" does not
        // appear, while the plain text given next is kept.
        challenge.setRecipients(new JsonMap { ["a"] = "b" });
        challenge.setChallenger("me");
        Assert.Equal("""{"core":{"en":"challenge"},"status":"sent","challenger":"me"}""", challenge.getJsonString());
    }

    [Fact]
    public void The_hardware_tells_itself()
    {
        // The constructor takes nothing and fills the three attribute groups from the machine and
        // the host's display, so a host must already be running.
        var profile = new YeloHardwareProfileEvent();
        JsonText.TryParseMap(profile.getJsonString(), out JsonMap? json);
        Assert.Equal(["core", "cpu_attr", "display_attr", "system_attr"], json!.Keys);
        Assert.Equal("1080x1920", profile.getDisplayAttribute(YeloHardwareProfileEvent.DisplayAttribute.RESOLUTION));
        Assert.Equal((long)Environment.ProcessorCount, profile.getCpuAttribute(YeloHardwareProfileEvent.CpuAttribute.CORE_COUNT));
    }

    /// <summary>Every kind can be made and filled, and every setter adds one value that can be written.</summary>
    [Fact]
    public void All_kinds_can_be_filled()
    {
        // Only direct subclasses are found; a kind derived from another kind would escape both the
        // list and the checks below.
        System.Type[] kinds = [.. typeof(YeloEvent).Assembly.GetTypes().Where(type => type.BaseType == typeof(YeloEvent))];
        Assert.Equal(Kinds.Order(), kinds.Select(static kind => kind.Name["Yelo".Length..^"Event".Length]).Order());
        foreach (System.Type kind in kinds)
        {
            // Each kind must have exactly one public constructor, since this one is called with
            // made-up arguments.
            ConstructorInfo constructor = Assert.Single(kind.GetConstructors());
            var record = (YeloEvent)constructor.Invoke([.. constructor.GetParameters().Select(Fill)]);
            using TavrinBridge_Error error = record.getError();
            Assert.True(error.IsNull(), kind.Name);
            // Inherited methods are excluded, so only the setters a kind declares itself are
            // tried.
            foreach (MethodInfo setter in kind.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            {
                if (!setter.Name.StartsWith("set")) continue;
                setter.Invoke(record, [.. setter.GetParameters().Select(Fill)]);
                // The record is written after each setter, so a value that cannot be written is
                // reported under the name of the setter that added it. Values from earlier setters
                // stay in the record.
                Assert.True(JsonText.TryParseMap(record.getJsonString(), out _), setter.Name);
            }
        }

        // The order of the arms matters: the last one takes whatever is left and converts 1 to it,
        // giving true for a bool or 1 for a number, which is not an empty value. An enum or a
        // nullable type would make that conversion throw, so a setter with such a parameter needs
        // an arm of its own above it.
        static object Fill(ParameterInfo parameter) => parameter.ParameterType switch
        {
            { } type when type == typeof(string) || type == typeof(object) => "text",
            { } type when type == typeof(string[]) => (string[])["a", "b"],
            { } type when type == typeof(float[]) => (float[])[1f, 2.5f],
            { IsInterface: true } => new Dictionary<string, string?> { ["a"] = "b" },
            { } type when type == typeof(DateTime) => DateTime.UnixEpoch,
            { } type => Convert.ChangeType(1, type),
        };
    }
}
