/*
 * Turns what happens on the map into metrics events. OnCreate hooks the map's start and the gate
 * steps, so both managers must have their instance by then. OnStart only sets a timer for the
 * consent report, and each gate step is translated and sent as it comes.
 */
using Zonkle.Screens.Map;

using static Zonkle.Screens.Map.CrewGateManager;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports each visit to the map, its gates, and what the player agreed to, once he has had the time to answer.</summary>
[ExecutionOrder(MapOrder.Manager)]
public sealed class MapTelemetry : Component
{
    private const string MapEvent = "2646";
    private const string GateEvent = "2650";
    private const string FirstTimeKey = "firstTime";

    /// <summary>Seconds on the map before the report; at the very first start there is more to read.</summary>
    private const float Delay = 10f, FirstDelay = 30f;

    public override void OnCreate()
    {
        MetricsManager.ResetGameplayFields();
        MetaMapManager.instance!.OnMetaMapStart += static () => MetricsManager.SendQZDPCustomEvents(MapEvent, "LOAD", "", "", "", "", "", false);
        CrewGateManager.instance!.OnGateStep += SendCrewGateFunnelEvent;
    }

    public override void OnStart() => this.InvokeAsync(CheckFirstLaunch() ? FirstDelay : Delay, MetricsManager.SendTelemetryForPPAndATT);

    /// <summary>
    /// Asking also uses up the answer: the first call stores the key, so a second one returns false
    /// even in the same run.
    /// </summary>
    private static bool CheckFirstLaunch()
    {
        if (Platform.ReadDataFromRegistry(FirstTimeKey, "").Length > 0) return false;
        Platform.WriteDataToRegistry(FirstTimeKey, "0");
        return true;
    }

    /// <summary>
    /// A step fills either the blocked action or the open action and its source: Buys gives
    /// "purchase" alone, SeesItBought gives "close" with "purchase". Steps not named in the switch
    /// count as opened by waiting.
    /// </summary>
    private static void SendCrewGateFunnelEvent(string levelBehind, GateStep step)
    {
        CrewGateManager gates = CrewGateManager.instance!;
        (string blockedAction, string openAction, string openSource) = step switch
        {
            GateStep.OpensFree => ("free", "", ""),
            GateStep.Buys => ("purchase", "", ""),
            GateStep.AsksFriends => ("beg", "", ""),
            GateStep.Leaves => ("close", "", ""),
            GateStep.SeesItBought => ("", "close", "purchase"),
            GateStep.SeesItOpenedByFriends => ("", "close", "beg"),
            _ => ("", "close", "wait"),
        };
        // A gate without a definition fails this pattern just as a free one does, and both are
        // reported with the timer "none" and the duration 0.
        bool hasTimer = gates.ShouldUseCrewGateTimers() && SharedManagers.levelManager.GetCrewGateDefinitionForLevel(levelBehind) is { IsCrewGateFree: false };
        string timer = !hasTimer ? "none" : gates.ShouldShowTimerForCrewGate(levelBehind) ? "visible" : "invisible";
        int hours = hasTimer ? gates.GetDurationForCrewGate(levelBehind) : 0;
        MetricsManager.SendQZDPCustomEvents(GateEvent, "map", blockedAction, openAction, openSource, timer, $"{hours}", false);
    }
}
