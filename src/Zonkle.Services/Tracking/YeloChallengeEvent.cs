/*
 * Builds the record of a challenge between players. Only the status is required, and the setters
 * add the rest where it isn't empty. Recipients and challenger may come as loose JSON values,
 * which TextOf turns into text first.
 */
using Zonkle.Engine.Json;

namespace Tracking;

/// <summary>One player challenges another.</summary>
public sealed class YeloChallengeEvent : YeloEvent
{
    public YeloChallengeEvent(string? status) : base("challenge")
    {
        addRequiredParameterAsString("status", status);
    }

    public void setType(string? value) => addParameterAsString("type", value);

    public void setChallengeId(string? value) => addParameterAsString("challenge_id", value);

    /// <summary>
    /// An object or array becomes null in TextOf, so the key is left out without an error.
    /// </summary>
    public void setRecipients(object? value) => addParameterAsString("recipients", TextOf(value));

    public void setChallenger(object? value) => addParameterAsString("challenger", TextOf(value));

    public void setChallengeGUID(string? value) => addParameterAsString("challenge_guid", value);

    /// <summary>The text of a value; null for objects and arrays.</summary>
    private static string? TextOf(object? json) => json is JsonMap or List<object?> ? null : JsonText.ValueText(json);

    public static class Status
    {
        public const string SENT = "sent", ACCEPTED = "accepted", DECLINED = "declined", CANCELED = "canceled", ABORTED = "aborted",
            COMPLETED = "completed", ERROR_STATUS = "error";
    }

    /// <summary>
    /// Empty on purpose: it only passes on the constants of RecipientTypes and IdTypes.
    /// </summary>
    public abstract class RecipientType : RecipientTypes;

    public static class StatusCode
    {
        public const string TIE = "tie", WIN = "win", LOSE = "lose";
    }
}
