/*
 * Carries what the central services send back, and names the account operations that can be asked
 * for.
 */
namespace Zonkle.Services.ZibSdk.CentralServices;

/// <summary>A file that came with a tag.</summary>
public sealed record PayloadResult(string? TagName, string? PayloadName, string? PayloadMetadata, string? PayloadPath);

/// <summary>
/// The number itself is passed to the library, so the values must stay as they are.
/// </summary>
public enum AccountAction { QUERY = 0, DELETE = 1, CANCEL_DELETE = 2 }

public readonly record struct AccountStatus(string? Status, AccountStatus.ErrorCode Code, string? Error, IReadOnlyDictionary<string, string>? Extra)
{
    /// <summary>
    /// Cast from the number in the library's JSON: 4003 becomes ErrorRequestTimedOut, and an
    /// unlisted number stays a value without a name.
    /// </summary>
    public enum ErrorCode
    {
        Success = 0,
        ErrorNotConnectedToInternet = 1000,
        ErrorInternal = 1001,
        ErrorBadRequest = 4000,
        ErrorRequestTimedOut = 4003,
        ErrorAlreadyInPending = 4009,
        ErrorCancelDeletion = 4012,
        ErrorInvalidJsonResponse = 5000,
    }
}

/// <summary>Something the maker's services ask the game to do.</summary>
public readonly record struct CustomAction(string? Action, IReadOnlyDictionary<string, string>? Data);
