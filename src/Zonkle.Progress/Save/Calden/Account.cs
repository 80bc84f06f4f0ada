namespace Zonkle.Progress.Save.Calden;

/// <summary>The account under whose id a record is stored, and the token that proves it.</summary>
/// <param name="AccountType">"fb", "apple", or nothing for this device's own account.</param>
public sealed record Account(string Id, string Token, string AccountType)
{
    public const string LocalType = "local";
    public const string FacebookType = "fb";
    public const string AppleType = "apple";

    /// <summary>The type under which the account's change numbers are filed.</summary>
    public string NumberType => TypeOf(AccountType);

    public static Account CreateNoAuth(string id) => new(id, "", "");

    public static Account CreateFacebook(string id, string token) => new(id, token, FacebookType);

    public static Account CreateApple(string id) => new(id, "", AppleType);

    public static string TypeOf(string accountType) => accountType == "" ? LocalType : accountType;
}

/// <summary>How a request to the service ended.</summary>
public enum CaldenResponseStatus
{
    Success = 0,

    /// <summary>The service holds another copy, which must be merged.</summary>
    NeedsResolve = 1,

    ServerError = 2,

    /// <summary>The social network's token was refused.</summary>
    AuthenticationError = 3,

    /// <summary>Too soon after the last one: nothing was sent.</summary>
    RequestLimitExceeded = 4,

    DeleteFailure = 5,
    DeleteSuccess = 6,
}

/// <summary>A record that the service keeps; its public fields travel under their names.</summary>
public interface PersistableData
{
    /// <summary>The name that the service files it under.</summary>
    string getServerBucket();
}
