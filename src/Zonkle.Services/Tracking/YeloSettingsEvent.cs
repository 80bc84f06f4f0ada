namespace Tracking;

/// <summary>The player decides on a setting.</summary>
public sealed class YeloSettingsEvent : YeloEvent
{
    public YeloSettingsEvent(string? type, string? status) : base("settings")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("status", status);
    }

    public void setSettings(object? value) => addParameterAsJsonNode("settings", value);

    public static class Status
    {
        public const string ACCEPTED = "accepted", DECLINED = "declined", SKIPPED = "skipped";
    }

    public static class Type
    {
        public const string OPT_IN_TEL = "opt_in_tel", OPT_IN_CRASH = "opt_in_crash", OPT_IN_PN = "opt_in_pn", GEO_IP = "geo_ip",
            GAME_SETTING = "game_setting";
    }
}
