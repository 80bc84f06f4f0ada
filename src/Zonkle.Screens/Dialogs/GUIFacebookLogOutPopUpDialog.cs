namespace Zonkle.Screens.Dialogs;

/// <summary>Asks whether the player wants to leave his friends.</summary>
public sealed class GUIFacebookLogOutPopUpDialog : Component
{
    private const string MapEvent = "2646";

    /// <summary>Comes after a yes, and does it.</summary>
    public Template warningDialogPrefab = null!;

    // Named by the dialog's buttons

    public void OnYesButtonRelease() => DialogManager.Answer(this, () =>
    {
        DialogManager.SpawnDialog(warningDialogPrefab);
        Report("CONTINUE");
    });

    public void OnNoButtonRelease() => DialogManager.Answer(this, static () => Report("CANCEL"));

    private static void Report(string answer) => MetricsManager.SendQZDPCustomEvents(MapEvent, "SETTINGS", "FB_LOGOUT", answer, "", "", "", false);
}
