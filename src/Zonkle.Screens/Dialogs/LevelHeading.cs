using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;

namespace Zonkle.Screens.Dialogs;

/// <summary>What the dialogs before and after a level say of it.</summary>
public static class LevelHeading
{
    /// <summary>The name of the current level, with its number when it has one.</summary>
    public static string GetLevelTitle()
    {
        string name = DialogManager.Localized(Managers.boardManager.GetLevelNameStringID());
        int number = SharedManagers.levelManager.currentLevelNumber;
        return number < 0
            ? name
            : DialogManager.Localized("UIIntroLevelName", new() { ["{LEVEL_NAME}"] = name, ["{LEVEL_NUMBER}"] = $"{number + 1}" });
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
}
