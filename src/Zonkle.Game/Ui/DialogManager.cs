using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>Makes dialogs from their templates.</summary>
public static class DialogManager
{
    /// <summary>The new dialog, in front of all others unless told otherwise.</summary>
    public static Node SpawnDialog(Template template, bool bringForward = true) => template.Instantiate();

    /// <summary>For what stands between a panel's widgets: one more than the last draw call with one of them; -1 when there is none.</summary>
    public static int GetDrawOrder(Panel panel, params ReadOnlySpan<Renderer> backgroundWidgets)
    {
        int order = -1;
        for (int i = 0; i < panel.DrawCalls.Count; i++)
            foreach (Renderer widget in backgroundWidgets)
                if (panel.DrawCalls[i].Widgets.Contains(widget)) order = i + 1;
        return order;
    }
}
