using Zonkle.Screens.Settings;

namespace Zonkle.Screens.Practice;

/// <summary>Asks whether partners may pick ads by how the player plays. Closing it keeps what held before.</summary>
public sealed class PartnerAdsForm : Component
{
    private const string TemplateName = "global/partner-ads";

    public YesNoChoice choice = null!;

    private Action<bool> _answered = null!;
    private bool _isAllowed;

    public static void Ask(bool isAllowed, Action<bool> answered)
    {
        var form = DialogManager.SpawnForm<PartnerAdsForm>(TemplateName);
        (form._isAllowed, form._answered) = (isAllowed, answered);
    }

    public override void OnStart()
    {
        choice.UpdateButtonsState(_isAllowed);
        choice.Chosen += Answer;
    }

    /// <summary>Called by the back key, too.</summary>
    public void OnClose() => Answer(_isAllowed);

    private void Answer(bool allowed) => DialogManager.Answer(this, () => _answered(allowed));
}
