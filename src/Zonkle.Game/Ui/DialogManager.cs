using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>Makes dialogs from their templates, and knows what several of them show.</summary>
public static class DialogManager
{
    /// <summary>The new dialog, in front of all others unless told otherwise.</summary>
    public static Node SpawnDialog(Template template, bool bringForward = true)
    {
        Node dialog = template.Instantiate();
        if (bringForward) dialog.Host.Service<PanelStack>().BringForward(dialog);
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

    /// <summary>The name of the current level, with its number when it has one.</summary>
    public static string GetLevelTitle()
    {
        string name = Localized(Managers.boardManager.GetLevelNameStringID());
        int number = SharedManagers.levelManager.currentLevelNumber;
        return number < 0
            ? name
            : Localized("UIIntroLevelName", new() { ["{LEVEL_NAME}"] = name, ["{LEVEL_NUMBER}"] = $"{number + 1}" });
    }

    /// <summary>What the level asks for: points in the first label, its own objective in the second.</summary>
    public static void SetupObjectives(IReadOnlyList<Label> labels, SpriteWidget objectiveIcon)
    {
        string?[] texts = [Managers.objectivesManager.GetPointsObjectiveDescription(), Managers.objectivesManager.GetObjectiveDescriptionForDisplay()];
        for (int i = 0; i < Math.Min(texts.Length, labels.Count); i++) labels[i].Text = texts[i] ?? "";
        if (Managers.objectivesManager.GetObjectiveIconForDisplay() is { } icon) objectiveIcon.Sprite = icon;
        if (Managers.objectivesManager.asksForPoints) return;
        // The objective stands alone in the middle.
        Node points = labels[0].Node.Parent!, objective = labels[1].Node.Parent!;
        points.SetActive(false);
        objective.LocalPosition = (points.LocalPosition + objective.LocalPosition) * 0.5f;
    }

    public static string Localized(string key, Dictionary<string, string>? replacements = null) =>
        SharedManagers.localizationManager.GetLocalizedString(key, replacements);
}
