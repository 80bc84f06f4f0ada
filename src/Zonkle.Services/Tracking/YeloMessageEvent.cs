namespace Tracking;

/// <summary>A message to the player, on its way to his answer.</summary>
public sealed class YeloMessageEvent : YeloEvent
{
    public YeloMessageEvent(string? type, string? service, string? status) : base("message")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("service", service);
        addRequiredParameterAsString("status", status);
    }

    public void setContentType(string? value) => addParameterAsString("content_type", value);

    public void setContent(string? value) => addParameterAsString("content", value);

    public void setOption(string? value) => addParameterAsString("option", value);

    public void setFormat(string? value) => addParameterAsString("format", value);

    public void setClientState(string? value) => addParameterAsString("client_state", value);

    public void setMessageId(string? value) => addParameterAsString("msg_id", value);

    public void setCampaignId(string? value) => addParameterAsString("campaign_id", value);

    public void setSegmentId(string? value) => addParameterAsString("segment_id", value);

    public void setDestinationName(string? value) => addParameterAsString("destination_name", value);

    public void setDestinationId(long value) => addParameterAsLong("destination_id", value);

    public void setCount(uint value) => addParameterAsUInt("count", value);

    public void setMedia(string? value) => addParameterAsString("media", value);

    public void setPlace(string? value) => addParameterAsString("place", value);

    public void setLoc(float[]? value) => addParameterAsFloatArray("loc", value);

    public void setSize(float[]? value) => addParameterAsFloatArray("size", value);

    public void setTrack(object? value) => addParameterAsJsonNode("track", value);

    public void setRealCurrentSessionDuration(uint value) => addParameterAsUInt("sdur", value);

    public static class Type
    {
        public const string PN = "pn", IN_GAME = "in_game", EMAIL = "email", THIRD_PARTY = "third_party";
    }

    public static class Format
    {
        public const string INTERSTITIAL = "interstitial", VIDEO = "video", BANNER = "banner", NATIVE = "native", LIVE_TILE = "live_tile",
            PERSISTENCE = "persistence", CAROUSEL = "carousel", AD_3D = "3d_ad", DIG_ASSET = "dig_asset", PN = "pn", EMAIL = "email";
    }

    public static class Media
    {
        public const string IMAGE = "image", TEXT = "text", IMAGE_WITH_TEXT = "image_with_text", RICH_MEDIA = "rich_media", VIDEO = "video",
            TEXT_WITH_LINK = "text_with_link";
    }

    public static class ClientState
    {
        public const string FOREGROUND = "foreground", BACKGROUND = "background";
    }

    public static class Status
    {
        public const string SENT = "sent", RECEIVED = "received", CLICK = "click", DEEP_LINK_CLICK = "deep_link_click", CONVERSION = "conversion",
            ERROR_STATUS = "error", OPENED = "opened", STARTED = "started", PARTIAL_VIEW = "partial_view", COMPLETE = "complete",
            END_CLICK = "end_click", IMPRESSION = "impression", CANCELED = "canceled", TIME_OUT = "time_out";
    }

    public static class Option
    {
        public const string OPTION_YES = "yes", OPTION_NO = "no", OPTION_CANCEL = "cancel", OPTION_INFO = "info";
    }

    public static class Place
    {
        public const string TOP = "top", TOP_LEFT = "top_left", TOP_RIGHT = "top_right", BOTTOM = "bottom", BOTTOM_LEFT = "bottom_left",
            BOTTOM_RIGHT = "bottom_right";
    }
}
