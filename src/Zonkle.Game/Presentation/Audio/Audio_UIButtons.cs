/*
 * Posts one interface sound per button press. Each public method stands for a kind of button and
 * hands its event name to the private Post, which plays it on this component's own node. Templates
 * choose a method by its name, so renaming one here means changing the templates that mention it.
 */
namespace Zonkle.Game.Presentation.Audio;

/// <summary>The sounds of buttons. A button's template names one of them as its "clickSound".</summary>
public sealed class Audio_UIButtons : Component
{
    public void PlayUIButtonGeneric() => Post("Play_UI_Generic");

    public void PlayUIButtonPlay() => Post("Play_UI_Play");

    public void PlayUIButtonReplay() => Post("Play_UI_Replay");

    public void PlayUIButtonGiveUp()
    {
        Post("Play_UI_Give_Up");
        // Loops run on other nodes, such as the ball that carries a boost, so this event goes out
        // without a node, unlike the click.
        Host.Sound.Post("Stop_All_Level_Loops");
    }

    public void PlayUIButtonNext() => Post("Play_UI_Next");

    public void PlayUIButtonHome() => Post("Play_UI_Home");

    public void PlayUIButtonClose() => Post("Play_UI_Close");

    public void PlayUIButtonBuy() => Post("Play_UI_Buy");

    public void PlayUIButtonHelp() => Post("Play_UI_Help");

    public void PlayUIButtonBoost() => Post("Play_UI_Boost");

    public void PlayUIButtonAddBalls() => Post("Play_UI_Add_Balls");

    public void PlayUIButtonMasterSelect() => Post("Play_UI_Master_Select");

    public void PlayUIButtonUnlock() => Post("Play_UI_Unlock");

    public void PlayUIButtonFacebook() => Post("Play_UI_Facebook");

    public void PlayUIButtonTutorialNext() => Post("Play_UI_Tutorial_Next");

    public void PlayUIButtonMasterDialogNext() => Post("Play_UI_Master_Dialog_Next");

    public void PlayUIButtonEvents() => Post("Play_UI_Events");

    private void Post(string name) => Host.Sound.Post(name, Node);
}
