/*
 * Tests the alert dialog that NativeAlertHelper fills. Each test first makes the global/alert
 * template in its own TestGame, then asks the static helper for alerts and answers them through
 * the dialog's buttons, Accept or the back key. Alerts wait their turn, and an answer goes to a
 * method of the receiver node, which is given by name; Receiver keeps the answers for comparison.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Game.Tests.Dialogs;

public sealed class AlertDialogTests : IDisposable
{
    private sealed class Receiver : Component
    {
        public List<string> Replies { get; } = [];

        /// <summary>
        /// Called by name with the answer as its one argument, so it must keep taking a single
        /// string.
        /// </summary>
        public void OnReply(string parameter) => Replies.Add(parameter);
    }

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Alerts_show_one_after_the_other_and_answer_on_the_main_thread()
    {
        AlertDialog dialog = _game.Host.Content.GetTemplate("global/alert").Instantiate().Require<AlertDialog>();
        Receiver receiver = _game.Host.Scenes.Create("Receiver").Add<Receiver>();
        Assert.False(dialog.screen.ActiveInTree);

        NativeAlertHelper.ShowNativeAlert("First", "Must be answered", receiver.Node, nameof(Receiver.OnReply), "yes", cancelable: false);
        NativeAlertHelper.ShowNativeAlert("", "Can be closed", receiver.Node, nameof(Receiver.OnReply), "no", cancelable: true);
        // Back must not close an alert that isn't cancelable, so the first one is still there.
        _game.PressBack();
        Assert.Equal("Must be answered", dialog.text.Text);
        dialog.Accept();
        Assert.Equal("Can be closed", dialog.text.Text);
        // An alert with an empty title shows no ribbon.
        Assert.False(dialog.ribbon.ActiveInTree);
        // Accept has shown the next alert at once, but its answer is still on the way and arrives
        // during the next PressBack. That call closes the second alert, whose "no" is not sent,
        // since only accepting answers.
        Assert.Empty(receiver.Replies);
        _game.PressBack();
        Assert.False(dialog.screen.ActiveInTree);
        Assert.Equal(["yes"], receiver.Replies);
    }

    [Fact]
    public void An_alert_stays_in_front_of_dialogs_that_open_later()
    {
        AlertDialog dialog = _game.Host.Content.GetTemplate("global/alert").Instantiate().Require<AlertDialog>();
        NativeAlertHelper.ShowNativeAlert("", "Must be answered", null, "", "", cancelable: false);
        Node later = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("dialogs/alert"));
        _game.Run(0.05f);
        // The alert was made first and must still have the greater depth once frames have run.
        Assert.True(dialog.screen.Require<Panel>().Depth > later.GetBelow<Panel>()!.Depth);
    }

    [Fact]
    public void A_question_has_two_buttons_and_only_yes_is_told()
    {
        AlertDialog dialog = _game.Host.Content.GetTemplate("global/alert").Instantiate().Require<AlertDialog>();
        Receiver receiver = _game.Host.Scenes.Create("Receiver").Add<Receiver>();
        // The round's number is also the count of replies expected after it: No in round 0 leaves
        // 0, Yes in round 1 makes 1. The reply is a fixed "yes", not the button's caption.
        for (int i = 0; i < 2; i++)
        {
            NativeAlertHelper.ShowYesNoDialog("Sure?", "Yes", "No", receiver.Node, nameof(Receiver.OnReply));
            _game.Run(0.1f);
            Assert.Equal(("Yes", "No", true), (dialog.button.Caption!.Text, dialog.noButton.Caption!.Text, dialog.noButton.Node.ActiveInTree));
            (i == 0 ? dialog.noButton : dialog.button).Click();
            _game.Run(0.1f);
            Assert.Equal(i, receiver.Replies.Count);
        }
        Assert.Equal(["yes"], receiver.Replies);
        NativeAlertHelper.ShowNativeAlert("", "Just so you know", null, "", "", cancelable: true);
        // The same dialog serves both kinds, so a plain alert must hide the second button that the
        // question left showing, and do so before any frame runs.
        Assert.False(dialog.noButton.Node.ActiveInTree);
    }
}
