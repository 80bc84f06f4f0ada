namespace Zonkle.Game.Telemetry;

/// <summary>Failsafes report here, for a hosted log that is switched off in the released game.</summary>
public static class LogManager
{
    public static void log(string message) { }
}
