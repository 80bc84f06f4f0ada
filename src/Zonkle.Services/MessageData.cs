namespace Zonkle.Services;

/// <summary>A message from a friend.</summary>
/// <param name="sentTime">In local time.</param>
public sealed record MessageData(string messageID, MessageData.RequestType requestType, string senderName, string senderID, DateTime sentTime)
{
    public enum RequestType { RequestLife = 0, GrantLife = 1, ReturnLife = 2, RequestCrew = 3, GrantCrew = 4 }

    public override string ToString() => $"{requestType} from {senderName} at {sentTime}";
}
