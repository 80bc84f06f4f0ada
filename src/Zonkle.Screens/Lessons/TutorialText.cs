namespace Zonkle.Screens.Lessons;

/// <summary>The texts of a lesson's dialog that change from step to step.</summary>
public sealed class TutorialText : Component
{
    public List<TextRenderer> labels = [];

    public void SetStringIDs(IReadOnlyList<string> ids, Dictionary<string, string>? replacements)
    {
        for (int i = 0; i < Math.Min(ids.Count, labels.Count); i++) SetStringID(ids[i], i, replacements);
    }

    public void SetStringID(string id, int index, Dictionary<string, string>? replacements) =>
        labels[index].Text = SharedManagers.localizationManager.GetLocalizedString(id, replacements);
}
