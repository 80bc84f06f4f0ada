using Zonkle.Engine.Json;
using Zonkle.Progress.Save.Calden;

namespace Zonkle.Live.Social;

/// <summary>Asks the service that ranks the player's friends, if the settings name one, and keeps its order until the logout.</summary>
public sealed class TuvoManager : Component
{
    private List<string> _sortedFriendIDs = [];

    private static FacebookManager Friends => FacebookManager.GetInstance();

    public override void OnCreate() => Friends.OnLoginChanged += ForgetOrder;

    public override void OnDestroy() => Friends.OnLoginChanged -= ForgetOrder;

    /// <summary>The first friends in the service's order, all for a limit of 0; none before it has answered.</summary>
    public List<string> GetSortedFriendIDs(int friendCountLimit) => [.. friendCountLimit > 0 ? _sortedFriendIDs.Take(friendCountLimit) : _sortedFriendIDs];

    /// <summary>Asks for the order of the friends who are known now.</summary>
    public void OnFBFriendsDataAvailable()
    {
        string server = ServiceSettings.Get("friendOrderServer");
        if (server == "" || !PlayerConsent.Current.MaySend || Friends.GetFBAppFriendsIds() is not { Length: > 0 } friends) return;
        string request = JsonText.Write(new JsonMap { ["execute"] = "friends", ["accounts"] = friends });
        MotraHttpStringPoster.GetInstance().UploadString(server.TrimEnd('/') + "/Tuvo/", request, OnAnswer, error =>
        {
            _sortedFriendIDs = [];
            ZDebug.Log("Error getting Tuvo data: " + error);
        });
    }

    private void ForgetOrder(bool isLoggedIn) => _sortedFriendIDs = [];

    /// <summary>An answer that is no list changes nothing, nor does one that comes after the logout.</summary>
    private void OnAnswer(string answer)
    {
        try
        {
            if (FacebookManager.IsFBLoggedIn() && answer != "" && JsonText.Parse(answer) is List<object?> order) _sortedFriendIDs = [.. order.Select(JsonText.ValueText).OfType<string>()];
        }
        catch (FormatException exception)
        {
            ZDebug.Log("Error getting Tuvo data: " + exception.Message);
        }
    }
}
