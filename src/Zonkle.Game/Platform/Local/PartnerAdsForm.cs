using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Platform.Local;

/// <summary>Asks whether partners may pick ads by how the player plays. Closing it keeps what held before.</summary>
public sealed class PartnerAdsForm : Component
{
    private const string TemplateName = "global/partner-ads";

    /// <summary>Yes and no; the one that holds is lit.</summary>
    public SpriteWidget[] answers = [];
    public Node[] ticks = [];

    private Action<bool> answered = null!;
    private bool isAllowed;

    public static void Ask(bool isAllowed, Action<bool> answered)
    {
        EngineHost host = EngineHost.Current;
        var form = host.Content.GetTemplate(TemplateName).Instantiate<PartnerAdsForm>(host.Scenes.Survivors);
        host.Service<PanelStack>().BringForward(form.Node);
        (form.isAllowed, form.answered) = (isAllowed, answered);
    }

    public override void OnStart()
    {
        answers[isAllowed ? 1 : 0].Sprite = "button-violet";
        ticks[isAllowed ? 1 : 0].SetActive(false);
    }

    public void OnYesClicked() => Answer(true);

    public void OnNoClicked() => Answer(false);

    /// <summary>Named by the back key, too.</summary>
    public void OnClose() => Answer(isAllowed);

    private void Answer(bool allowed) => DialogManager.Answer(this, () => answered(allowed));
}
