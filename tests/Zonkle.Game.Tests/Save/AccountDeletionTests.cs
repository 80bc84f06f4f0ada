/*
 * Checks that deleting an account wipes the player's data and closes the game, and that a failure
 * or an unclear answer leaves both alone. Delete starts the deletion at once and returns its
 * dialog; the work then goes on while a test runs game time. Some tests put a local server behind
 * "onlineSaveServer" to count or answer the requests, and these wait in real time as well, since
 * replies do not come with game time alone. ignoreAllEvents tells whether a deletion holds the
 * game.
 */
using Zonkle.Engine.Tests.Net;
using Zonkle.Progress.Save;
using Zonkle.Screens.Settings;

namespace Zonkle.Game.Tests.Save;

public sealed class AccountDeletionTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Who_deletes_his_account_leaves_an_empty_folder_and_a_closed_game()
    {
        _game.Load("empty");
        // A saved balance makes sure that there is something on disk to delete.
        PersistedDataManager.instance.RecordCoinData(700);
        PersistedDataManager.instance.SaveImmediate(false, false);
        // A file that the game did not write must survive, so the folder may not simply be
        // emptied.
        string photo = Path.Combine(_game.DataFolder, "holidays.jpg");
        File.WriteAllText(photo, "the beach");
        DeleteAccountDialog dialog = Delete();
        Assert.True(ZonkleUtil.Instance.ignoreAllEvents);
        _game.Run(1f);
        // The player cannot go on while the deletion is under way; after six seconds in all the
        // button is there.
        Assert.False(dialog.continueButton.ActiveSelf);
        _game.Run(5f);
        Assert.True(dialog.continueButton.ActiveSelf);
        dialog.OnYesButtonRelease();
        _game.Run(0.1f);
        Assert.True(_game.Host.IsQuitting);
        // The folder is checked only after the host has finished, because files could still be
        // written while the game shuts down.
        _game.Host.Finish(TimeSpan.Zero);
        Assert.Equal([photo], Directory.GetFiles(_game.DataFolder));
        Assert.Equal(["content"], Directory.GetDirectories(_game.DataFolder).Select(Path.GetFileName));
    }

    /// <summary>Whatever is written until the program is killed goes at the next start.</summary>
    [Fact]
    public void Who_is_gone_leaves_nothing_behind_however_the_program_ends()
    {
        _game.Load("empty");
        PersistedDataManager.instance.RecordCoinData(700);
        Platform.WriteDataToRegistry("YearOfBirth", "1996");
        Delete();
        _game.Run(8f);
        // Written after the deletion has run, and the game is never closed through its dialog. The
        // restart has to clear this value as well.
        Platform.WriteDataToRegistry("Late", "word");
        _game.Start();
        Assert.Equal("", Platform.ReadDataFromRegistry("YearOfBirth", "") + Platform.ReadDataFromRegistry("Late", ""));
        _game.Load("empty");
        Assert.NotEqual(700, PersistedDataManager.instance.GetCoinBalance());
    }

    /// <summary>A server is told nothing of a child, but to forget what it has from before.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_turns_out_to_be_a_child_can_still_be_forgotten(bool wasSaved)
    {
        using var server = new LocalServer { Reply = _ => "{}" };
        _game.Load("empty");
        // For a child who was never saved online, the year is corrected before the first save, so
        // the server must hear nothing at all.
        if (!wasSaved) PlayerConsent.Current.CorrectYear(2018);
        ServiceSettings.Set("onlineSaveServer", server.Address + "/ZonkleMobileWeb/");
        PersistedDataManager.instance.SaveImmediate(true, false);
        // An ordinary save makes two requests. Waiting for both, and for the save to end, keeps
        // them out of the counts below.
        if (wasSaved) _game.WaitFor(() => server.Requests.Count == 2 && !PersistedDataManager.instance.IsSavingOnline);
        PlayerConsent.Current.CorrectYear(2018);
        PersistedDataManager.instance.SaveImmediate(true, false);
        _game.Run(2f);
        // This save comes after the correction and must add no request: the count stays at 2, or
        // at 0 if nothing was ever saved.
        int before = server.Requests.Count;
        Assert.Equal(wasSaved ? 2 : 0, before);

        Delete();
        if (wasSaved) _game.WaitFor(() => Deletions() == 2);
        else for (int i = 0; i < 200; i++, Thread.Sleep(1)) _game.Run(1f / 60f);
        Assert.Equal(wasSaved ? 2 : 0, Deletions());

        // Counts just the requests after the saves that ask for deletion: two where there was
        // something to forget, none otherwise.
        int Deletions() => server.Requests.Skip(before).Count(static request => request.Contains("\"delete\":true"));
    }

    /// <summary>
    /// Both errors contain "timeout", so that word alone must not decide the message: "Server
    /// Error" means that the server did answer.
    /// </summary>
    [Theory]
    [InlineData("Request timeout", "The server can’t be reached. Check your connection and try again.")]
    [InlineData("timeout, Server Error", "The server couldn’t delete your account. Try again later.")]
    public void A_failure_tells_why(string error, string message)
    {
        _game.Load("empty");
        DeleteAccountDialog dialog = Delete();
        dialog.ChangeDialogText(DeleteAccountState.Failed);
        dialog.SetErrorText(error);
        Assert.Equal(message, dialog.message.Text);
        // A failure lets the game take events again; otherwise the player would be stuck after
        // closing the dialog.
        Assert.False(ZonkleUtil.Instance.ignoreAllEvents);
    }

    [Fact]
    public void An_answer_that_is_neither_leaves_everything_as_it_was()
    {
        // An empty object reports neither success nor failure, and must not be taken for a
        // deletion.
        using var server = new LocalServer { Reply = _ => "{}" };
        _game.Load("empty");
        ServiceSettings.Set("onlineSaveServer", server.Address + "/ZonkleMobileWeb/");
        PersistedDataManager.instance.RecordCoinData(700);
        DeleteAccountDialog dialog = Delete();
        // Runs until the dialog lets the player go on, for at most 500 frames. The pauses give the
        // server time to answer.
        for (int i = 0; i < 500 && !dialog.continueButton.ActiveSelf; i++, Thread.Sleep(2)) _game.Run(1f / 60f);
        dialog.OnYesButtonRelease();
        _game.Run(0.1f);
        Assert.False(_game.Host.IsQuitting || ZonkleUtil.Instance.ignoreAllEvents);
        Assert.Equal(700, PersistedDataManager.instance.GetCoinBalance());
    }

    [Fact]
    public void Without_a_network_nothing_is_deleted_until_the_player_tries_again()
    {
        _game.Load("empty");
        _game.Run(0.1f);
        var warning = _game.Host.Content.GetTemplate("dialogs/delete-account").Instantiate<GUIDeleteWarningDialog>();
        // The same warning is used twice, so a press without a network must leave it working for
        // the next one.
        foreach (bool isOffline in (bool[])[true, false])
        {
            ServiceSettings.Set("offline", isOffline ? "true" : "false");
            warning.OnYesButtonRelease();
            Assert.Equal(isOffline, _game.Host.Scenes.FindComponent<DeleteAccountDialog>() is null);
        }
    }

    /// <summary>
    /// Skips the warning and creates the deletion manager from its template. The dialog exists as
    /// soon as this returns, with no game time run.
    /// </summary>
    private DeleteAccountDialog Delete()
    {
        DeleteAccountManager.CreateInstance(_game.Host.Content.GetTemplate("global/account-deletion"));
        return _game.Host.Scenes.FindComponent<DeleteAccountDialog>()!;
    }
}
