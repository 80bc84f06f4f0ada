using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Minigames;

/// <summary>The ribbon that tells what to do in a minigame, in the words of the Master on the cannon. It comes once the stars have filled.</summary>
public sealed class MinigamePrompt : Component
{
    private const string DefaultText = "MinigamePromptOrganID";

    private Vector3 _start;

    [Within(0.01, 5)]
    public float slideInTime = 0.9f;

    public TextRenderer minigameText = null!;

    public override void OnStart()
    {
        _start = Node.LocalPosition;
        Node.SetActive(false);
        Managers.minigameManager.OnMinigameComplete += Leave;
    }

    public void Activate()
    {
        Node.SetActive(true);
        string text = Managers.masterPowersManager.currentMasterPower?.promptString is { Length: > 0 } own ? own : DefaultText;
        minigameText.Text = SharedManagers.localizationManager.GetLocalizedString(text);
        this.InvokeWhenConditionIsTrue(TakeStarsPlace, () => Managers.objectRegistry.feverScoreTally.isRead);
    }

    private void TakeStarsPlace()
    {
        Managers.objectRegistry.feverStarUI.Leave();
        Node.TweenMoveTo(_start with { Y = 0f }, slideInTime).Eased(Ease.OutElastic);
    }

    private void Leave() => Node.TweenMoveTo(_start, 0.5f * slideInTime).Eased(Ease.InBack).OnComplete(() => Node.SetActive(false));
}
