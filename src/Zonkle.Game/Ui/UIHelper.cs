namespace Zonkle.Game.Ui;

/// <summary>Small services for all screens.</summary>
public static class UIHelper
{
    private static readonly PerHost<Blocker> Current = new(static _ => new Blocker());

    /// <summary>While active, no touch reaches anything. It ends with the scene at the latest.</summary>
    public static void SetFullscreenInputBlockerActive(bool isActive)
    {
        Blocker blocker = Current.Value;
        if (isActive && blocker.Node.Alive() is null) blocker.Node = EngineHost.Current.Content.GetTemplate("dialogs/input-blocker").Instantiate();
        else if (!isActive && blocker.Node.Alive() is { } open) EngineHost.Current.Destroy(open);
    }

    private sealed class Blocker
    {
        public Node? Node;
    }
}
