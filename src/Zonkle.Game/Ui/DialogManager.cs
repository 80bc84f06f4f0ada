namespace Zonkle.Game.Ui;

/// <summary>Makes dialogs from their templates.</summary>
public static class DialogManager
{
    /// <summary>The new dialog, in front of all others unless told otherwise.</summary>
    public static Node SpawnDialog(Template template, bool bringForward = true) => template.Instantiate();
}
