namespace Zonkle.Progress.Texts;

/// <summary>Turns the text keys that templates write into their labels into texts.</summary>
public sealed class GUILocalizationStringProcessor : Component
{
    public override void OnCreate() => Host.FindText = static key => LocalizationManager.GetInstance().GetLocalizedString(key);
}
