namespace Zonkle.Game.Presentation;

/// <summary>Puts a text of the player's language in place of its key, on its node and on the copies below it that draw rims.</summary>
public sealed class LocalizedText : Component
{
    public string key = "";

    public override void OnCreate()
    {
        string text = SharedManagers.localizationManager.GetLocalizedString(key);
        foreach (TextRenderer renderer in Node.GetAllBelow<TextRenderer>(includeInactive: true)) renderer.Text = text;
    }
}
