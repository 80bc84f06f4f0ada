/*
 * Spawns the dialogs of a level one after another in a given language and measures the labels
 * below them: a real text, a width limit, and a size that stays readable. The theory takes its
 * locales from the string table's tests, sets the platform's locale before it loads the level, and
 * hands each template to Check, which spawns it, sets it up, lets the game run, inspects it and
 * destroys it. A separate fact covers how a label's Key and Text replace one another.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Tests.Texts;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Map;
using Zonkle.Screens.Pause;
using Zonkle.Screens.Results;

namespace Zonkle.Game.Tests.Dialogs;

/// <summary>Every dialog of a level in every language.</summary>
public sealed class DialogTextTests : IDisposable
{
    /// <summary>A label may shrink to fit, but not so far that it looks out of place.</summary>
    private const float SmallestShare = 0.6f;

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(StringTableTests.Locales), MemberType = typeof(StringTableTests))]
    public void All_texts_exist_and_fit(string locale)
    {
        Platform.Use(new DesktopPlatform(_game.Host) { Locale = locale });
        _game.Load("level001");
        _game.Run(0.2f);
        Check<GUIIntroDialog>("dialogs/intro", static _ => { });
        Check<GUIInLevelPauseMenuDialog>("dialogs/pause", static menu => menu.Activate(Nothing, Nothing, Nothing));
        // The flag puts both dialogs through their two variants. The score of 1,234,567 gives the
        // result's label seven digits to fit.
        foreach (bool first in (bool[])[true, false])
        {
            Check<GUIQuitConfirmationDialog>("dialogs/quit", question => question.Activate(first, Nothing, Nothing));
            Check<GUIPostLevelDialog>("dialogs/result", result =>
            {
                result.SetOutcome(first);
                result.SetScores(0, 1_234_567, 3);
            });
        }
        Check<PointOfLossWarningDialog>("dialogs/series-warning", static warning => warning.ShowLoseLifeText());
        Check<GenericAlertDialog>("dialogs/alert", static alert => alert.SetText("EventFreeBoostProgressiveLine1", "EventFreeBoostProgressiveLine2", "OK"));
        Check<GUILifeBankDialog>("dialogs/life-bank", static _ => { });
        Check<ReturningPlayerDialog>("dialogs/welcome-back", static _ => { });
    }

    [Fact]
    public void A_label_shows_the_text_of_its_key_until_code_gives_it_another()
    {
        _game.Load("level001");
        Label label = _game.Host.Scenes.Create("Label").Add<Label>(static label => label.Key = "UIButtonRetry");
        Assert.Equal("Retry", label.Text);
        label.Text = "3";
        Assert.Equal("3", label.Text);
        // The last write wins: a new key replaces the text that code has set, just as that text
        // replaced the first key's.
        label.Key = "UIButtonPlay";
        Assert.Equal("Play", label.Text);
    }

    private static void Nothing() { }

    private void Check<T>(string template, Action<T> setUp) where T : Component
    {
        Node dialog = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate(template));
        setUp(dialog.Require<T>());
        // Long enough for the score to be counted.
        _game.Run(1.5f);
        foreach (Label label in dialog.GetAllBelow<Label>())
        {
            string what = $"{template}, {label.Node.Path}: '{label.Text}'";
            // A leftover of either kind means that the key found no text. The ordinal comparison
            // is case-sensitive, so a word that ends in "id" passes.
            Assert.False(label.Text.Contains("MISSING") || label.Text.EndsWith("ID", StringComparison.Ordinal), what);
            Assert.True(label.MaxWidth > 0f, what + " has no room to keep within");
            Assert.True(label.Layout.Bounds.Size.X <= label.MaxWidth + 1f, what + " is too wide");
            // Layout.Size is what remains after shrinking: a label of size 40 may go down to 24.
            Assert.True(label.Layout.Size >= label.Size * SmallestShare, $"{what} shrinks to {label.Layout.Size / label.Size:P0}");
        }
        _game.Host.Destroy(dialog);
        _game.Run(0.05f);
    }
}
