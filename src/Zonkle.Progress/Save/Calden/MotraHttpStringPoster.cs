using Zonkle.Engine.Net;

namespace Zonkle.Progress.Save.Calden;

/// <summary>Posts JSON texts. Requests don't wait for each other.</summary>
public sealed class MotraHttpStringPoster : Component
{
    private const int TimeoutSeconds = 15;

    public static MotraHttpStringPoster GetInstance() => AppWide<MotraHttpStringPoster>.GetOrCreate("MotraHttpStringPoster");

    /// <summary>
    /// Posts a text. The results callback always comes, after a failed post with whatever arrived, mostly nothing; the
    /// error callback comes before it. The text isn't logged: it may hold a token.
    /// </summary>
    public void UploadString(string address, string data, Action<string> resultsCallback, Action<string>? errorCallback = null)
    {
        WebRequest request = WebRequest.PostJson(address, data, TimeoutSeconds);
        request.Completed += answer =>
        {
            if (answer.Error is { } error)
            {
                ZDebug.LogError($"Calden error in UploadStringCoroutine2 sending strings to the server!: {answer.Status}Error String \t{error}\tError Code{answer.Status}");
                errorCallback?.Invoke(error);
            }
            resultsCallback(answer.Text);
        };
        request.Send(Host);
    }
}
