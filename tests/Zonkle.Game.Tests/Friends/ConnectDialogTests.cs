/*
 * Plays the Facebook login from the map and checks what it changes: the login state, the open
 * dialogs, the map's connect button and the life count. The tests call OpenMap first, script the
 * coming answer through ServiceSettings, call a dialog's handler and then run the game so that the
 * answer can arrive. Dialog and Find search the scenes anew at each use, so a null from Dialog
 * means that it has gone.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Map;
using Zonkle.Screens.Settings;
using Zonkle.Services.Local;

namespace Zonkle.Game.Tests.Friends;

/// <summary>The way from the map to the player's friends.</summary>
public sealed class ConnectDialogTests : IDisposable
{
    private readonly TestGame _game = new();

    private GUIFacebookLoginDialog? Dialog => _game.Host.Scenes.FindComponent<GUIFacebookLoginDialog>();

    private bool OffersToConnect => _game.Host.Scenes.FindComponent<MetaMapHUD>()!.messagesFacebookButton.ActiveInTree;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("offline", "true")]
    [InlineData("answers.friends", "cancel")]
    public void A_login_that_fails_leaves_the_dialog_ready_for_the_next_try(string setting, string value)
    {
        OpenMap();
        Assert.True(OffersToConnect);
        MetaMapManager.instance!.uiController.FacebookLogin();
        ServiceSettings.Set("answers.friends", "login");
        // Read after "answers.friends" was set to "login", so in the second row the kept value is
        // "login" itself. In the "offline" row it is whatever that setting held before. Putting it
        // back below lets the second try succeed.
        string answer = ServiceSettings.Get(setting);
        ServiceSettings.Set(setting, value);
        Dialog!.OnFacebookButtonRelease();
        Assert.False(Dialog.fbButton.Interactable);
        // Back is pressed while the login is still pending, with the button locked. The dialog has
        // to outlive it, as the next lines use it again.
        _game.PressBack();
        _game.Run(1f);
        Assert.True(Dialog.fbButton.Interactable && Dialog.closeButton.Interactable);

        ServiceSettings.Set(setting, answer);
        Dialog.OnFacebookButtonRelease();
        _game.Run(1f);
        Assert.Null(Dialog);
        Assert.True(FacebookManager.IsFBLoggedIn());
        Assert.False(OffersToConnect);
    }

    [Theory]
    [InlineData("login", true)]
    [InlineData("cancel", false)]
    public void A_link_begins_the_login_by_itself_and_leaves_no_dialog_behind(string answer, bool isLoggedIn)
    {
        OpenMap();
        ServiceSettings.Set("answers.friends", answer);
        // A player who is logged in already notices nothing of the second link.
        for (int i = 0; i < 2; i++)
        {
            // In the "login" row the second link meets a player who is logged in; in the "cancel"
            // row it starts and loses the login once more.
            LocalDeepLinks.Leave(_game.DataFolder, "reduzir://facebook");
            _game.Run(2f);
            Assert.Equal(isLoggedIn, FacebookManager.IsFBLoggedIn());
            Assert.Null(Dialog);
        }
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_leaves_his_friends_by_the_settings_is_asked_and_can_come_back_at_once(bool earnsHeart)
    {
        OpenMap();
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().incentivisedLoginEnabled = earnsHeart;
        MetaMapManager.instance!.uiController.FacebookLogin();
        _game.Run(0.1f);
        Assert.All(Dialog!.incentives, promise => Assert.Equal(earnsHeart, promise.ActiveInTree));
        Dialog.OnFacebookButtonRelease();
        _game.Run(0.5f);
        MetaMapManager.instance!.uiController.ShowPauseMenuDialog();
        Find<GUIMetaMapPauseMenuDialog>().OnAccountSettingButtonRelease();
        Find<GUIAccountInfoDialog>().OnFBButtonRelease();
        _game.Run(0.1f);
        // The room for one more heart goes with the friends.
        Assert.Equal(earnsHeart ? 6 : 5, LifeManager.instance.GetLifeCount());
        Find<GUIFacebookLogOutPopUpDialog>().OnYesButtonRelease();
        // Yes in the log-out question leads only to the warning; the login lasts until
        // OnDisconnectRelease.
        Assert.True(FacebookManager.IsFBLoggedIn());
        var warning = Find<GUIFacbookWarningDialog>();
        _game.Run(0.1f);
        warning.OnDisconnectRelease();
        Assert.False(FacebookManager.IsFBLoggedIn());
        Assert.Equal(5, LifeManager.instance.GetLifeCount());
        // The same handler now works the other way: called again on the warning after the log-out,
        // it logs in, as "answers.friends" is still "login".
        warning.OnDisconnectRelease();
        _game.Run(1f);
        Assert.True(FacebookManager.IsFBLoggedIn());
        Assert.Null(_game.Host.Scenes.FindComponent<GUIFacbookWarningDialog>());
        Assert.Empty(_game.Problems);
    }

    private T Find<T>() where T : Component => _game.Host.Scenes.FindComponent<T>()!;

    private void OpenMap()
    {
        PersistedDataManager.instance.UnlockLevel("level001");
        _game.Load("metamap");
        _game.Run(5f);
    }
}
