using Zonkle.Engine.Tests.Net;
using Zonkle.Game.Core;
using Zonkle.Game.Save;
using Zonkle.Game.Ui;

namespace Zonkle.Game.Tests.Save;

public sealed class AccountDeletionTests : IDisposable
{
    private readonly TestGame game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Who_deletes_his_account_leaves_an_empty_folder_and_a_closed_game()
    {
        game.Load("empty");
        PersistedDataManager.instance.RecordCoinData(700);
        PersistedDataManager.instance.SaveImmediate(false, false);
        DeleteAccountDialog dialog = Delete();
        Assert.True(ZonkleUtil.Instance.ignoreAllEvents);
        game.Run(1f);
        Assert.False(dialog.continueButton.ActiveSelf);
        game.Run(5f);
        Assert.True(dialog.continueButton.ActiveSelf);
        dialog.OnYesButtonRelease();
        game.Run(0.1f);
        Assert.True(game.Host.IsQuitting);
        Assert.Empty(Directory.GetFileSystemEntries(game.DataFolder, "*.json*"));
    }

    [Theory]
    [InlineData("Request timeout", "The server can’t be reached. Check your connection and try again.")]
    [InlineData("timeout, Server Error", "The server couldn’t delete your account. Try again later.")]
    public void A_failure_tells_why(string error, string message)
    {
        game.Load("empty");
        DeleteAccountDialog dialog = Delete();
        dialog.ChangeDialogText(DeleteAccountState.Failed);
        dialog.SetErrorText(error);
        Assert.Equal(message, dialog.message.Text);
        Assert.False(ZonkleUtil.Instance.ignoreAllEvents);
    }

    [Fact]
    public void An_answer_that_is_neither_leaves_everything_as_it_was()
    {
        using var server = new LocalServer { Reply = _ => "{}" };
        game.Load("empty");
        ServiceSettings.Set("onlineSaveServer", server.Address + "/ZonkleMobileWeb/");
        PersistedDataManager.instance.RecordCoinData(700);
        DeleteAccountDialog dialog = Delete();
        for (int i = 0; i < 500 && !dialog.continueButton.ActiveSelf; i++, Thread.Sleep(2)) game.Run(1f / 60f);
        dialog.OnYesButtonRelease();
        game.Run(0.1f);
        Assert.False(game.Host.IsQuitting || ZonkleUtil.Instance.ignoreAllEvents);
        Assert.Equal(700, PersistedDataManager.instance.GetCoinBalance());
    }

    private DeleteAccountDialog Delete()
    {
        DeleteAccountManager.CreateInstance(game.Host.Content.GetTemplate("global/account-deletion"));
        return game.Host.Scenes.FindComponent<DeleteAccountDialog>()!;
    }
}
