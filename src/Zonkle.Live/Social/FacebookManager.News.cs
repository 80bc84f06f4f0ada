using static Zonkle.Services.MessageData;

namespace Zonkle.Live.Social;

/// <summary>Events about the login and about messages to friends. The dialogs tell here what the player has chosen in them.</summary>
public sealed partial class FacebookManager
{
    /// <summary>Declined means an offer, GivenUp a login that had begun.</summary>
    public enum LoginStep { Chosen, Declined, GivenUp, Failed, Succeeded }

    public enum RequestStep { Offered, SelectedAll, SelectedNone, Declined, Canceled, Sent }

    /// <summary>A message to friends: from where in the game, and once it is sent its id and the friends' ids.</summary>
    public sealed record Request(string Place, RequestType? Type = null, string Id = "", string Recipients = "");

    /// <summary>A step on the way to the player's friends, from a <see cref="Place"/>.</summary>
    public event Action<LoginStep, string>? OnLoginStep;

    public event Action<RequestStep, Request>? OnRequestStep;

    public void Tell(LoginStep step, string place) => OnLoginStep.Raise(step, place);

    public void Tell(RequestStep step, Request request) => OnRequestStep.Raise(step, request);
}
