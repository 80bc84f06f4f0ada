/*
 * Builds the "survey" tracking event: the constructor adds type, survey id and status as required
 * parameters, and the setters add optional ones under short keys such as "wave_no" and "qtime".
 * Status and CompleteFlag list texts for two of them, which are not checked here.
 */
namespace Tracking;

/// <summary>Questions to the player and his answers.</summary>
public sealed class YeloSurveyEvent : YeloEvent
{
    public YeloSurveyEvent(string? type, string? surveyId, string? status) : base("survey")
    {
        addRequiredParameterAsString("type", type);
        addRequiredParameterAsString("survey_id", surveyId);
        addRequiredParameterAsString("status", status);
    }

    public void setWaveNumber(long value) => addParameterAsLong("wave_no", value);

    public void setLanguage(string? value) => addParameterAsString("lang", value);

    public void setCompleteFlag(string? value) => addParameterAsString("complete_flag", value);

    public void setCompletionTime(uint value) => addParameterAsUInt("qtime", value);

    /// <summary>
    /// The key is "JSON" in capitals, unlike the other keys of this event.
    /// </summary>
    public void setJsonData(object? value) => addParameterAsJsonNode("JSON", value);

    public static class Status
    {
        public const string SENT = "sent", RECEIVED = "received", ERROR_STATUS = "error", SUBMITTED = "submitted";
    }

    public static class CompleteFlag
    {
        public const string PARTIAL = "partial", COMPLETE = "complete", EMPTY = "empty";
    }
}
