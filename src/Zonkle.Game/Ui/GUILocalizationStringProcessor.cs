using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>Turns the text keys that a template writes into its labels into texts.</summary>
public sealed class GUILocalizationStringProcessor : Component
{
    public List<Label?> uiLabels = [];

    public override void OnStart()
    {
        foreach (Label? label in uiLabels)
        {
            if (label is null) throw new ArgumentException($"A label for localization is set to null in the string processor of '{Node.Path}'.");
            label.Text = DialogManager.Localized(label.Text);
        }
    }
}
