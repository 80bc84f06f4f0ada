using Zonkle.Engine.Graphics;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Progress.Ui;

/// <summary>Makes dialogs from their templates, and closes them.</summary>
public static class DialogManager
{
    /// <summary>The new dialog, in front of all others unless told otherwise. Only forms stay in front of it.</summary>
    public static Node SpawnDialog(Template template, bool bringForward = true)
    {
        Node dialog = template.Instantiate();
        if (!bringForward) return dialog;
        var panels = dialog.Host.Service<PanelStack>();
        panels.BringForward(dialog);
        // The dialog may wait for what a form asks, and would hide the question.
        foreach (DialogFrame form in dialog.Host.Scenes.Survivors.GetAllBelow<DialogFrame>()) panels.BringForward(form.Node);
        return dialog;
    }

    /// <summary>Makes a form that belongs to no scene, in front of everything: neither a pause nor a change of scene loses it.</summary>
    public static T SpawnForm<T>(string template) where T : Component
    {
        EngineHost host = EngineHost.Current;
        var form = host.Content.GetTemplate(template).Instantiate<T>(host.Scenes.Survivors);
        host.Service<PanelStack>().BringForward(form.Node);
        return form;
    }

    /// <summary>Closes a dialog and gives its answer. Only the first one counts, whatever else is clicked in the same frame.</summary>
    public static void Answer(Component dialog, Action? answer)
    {
        if (dialog.Alive() is null) return;
        dialog.Node.Require<DialogFrame>().Close(dialog);
        answer.Raise();
    }

    /// <summary>
    /// The draw order of something between a panel's widgets: right after the last draw call that holds one of the
    /// given; -1 when none does.
    /// </summary>
    public static int GetDrawOrder(Panel panel, params ReadOnlySpan<Renderer> backgroundWidgets)
    {
        int order = -1;
        for (int i = 0; i < panel.DrawCalls.Count; i++)
            foreach (Renderer widget in backgroundWidgets)
                if (panel.DrawCalls[i].Widgets.Contains(widget)) order = i + 1;
        return order;
    }

    public static string Localized(string key, Dictionary<string, string>? replacements = null) =>
        LocalizationManager.GetInstance().GetLocalizedString(key, replacements);
}
