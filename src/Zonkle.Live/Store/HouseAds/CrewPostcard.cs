using Zonkle.Progress.Ui;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>The crew waves to a player who has been away.</summary>
public sealed class CrewPostcard : Component
{
    private const string TemplateName = "global/postcard";

    private Action _closed = null!;

    public static void Show(Action closed) => DialogManager.SpawnForm<CrewPostcard>(TemplateName)._closed = closed;

    /// <summary>Called by the buttons and the back key.</summary>
    public void OnClose() => DialogManager.Answer(this, _closed);
}
