using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Minigames;

/// <summary>The ribbon that tells what to do in a minigame, in the words of the Master on the cannon.</summary>
public sealed class MinigamePrompt : Component
{
    private const string DefaultText = "MinigamePromptOrganID";

    [Within(0.01, 5)]
    public float slideInTime = 0.9f;

    public TextRenderer minigameText = null!;

    public override void OnStart() => Node.SetActive(false);

    public void Activate()
    {
        Node.SetActive(true);
        string text = Managers.masterPowersManager.currentMasterPower?.promptString is { Length: > 0 } own ? own : DefaultText;
        minigameText.Text = SharedManagers.localizationManager.GetLocalizedString(text);
        Node.TweenMoveTo(Node.LocalPosition with { Y = 0f }, slideInTime).Eased(Ease.OutElastic);
    }
}
