/*
 * Plays through the dialogs around a level: intro, pause, quitting and result. Each test loads a
 * level into its own TestGame, lets simulated time pass so that a dialog can appear, fetches it
 * with Open and calls its button handlers directly. Managers and PersistedDataManager.instance are
 * reached statically, so saved progress or lives are written there before the step that reads
 * them. Several tests press a second button right after the first, to prove that a dialog which
 * has been answered ignores further presses.
 */
using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Demo;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Pause;
using Zonkle.Screens.Results;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Dialogs;

/// <summary>The dialogs that a player meets in a level, from "Play" to the result.</summary>
public sealed class LevelDialogTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_master_stands_in_the_intro_and_returns_to_the_cannon()
    {
        _game.Load("level002", withIntro: true);
        _game.Run(0.2f);
        // The same rider is looked at before and after the intro: his characterRoot is moved
        // between the dialog's placeholder and the cannon's masterSeat, not copied.
        ShooterCharacter rider = Managers.objectRegistry.primaryShooter.Node.Require<ShooterCharacter>();
        GUIIntroDialog intro = Open<GUIIntroDialog>();
        Assert.Equal(intro.Node.Require<DialogCharacter>().characterPlaceholder, rider.characterRoot.Parent);
        Assert.Equal(1f, rider.characterRoot.LocalScale.Y);
        Assert.Equal("2 · Walrus Rock", intro.levelNameText.Text);
        // While he stands in the dialog he is drawn in the queue of its target widget. Back at the
        // cannon the queue must be -1 again, or he would keep the dialog's drawing order during
        // play.
        Assert.Equal(intro.Node.Require<DialogCharacter>().targetWidget.Queue, rider.GetCharacterAnimation()!.GetRenderQueue());

        intro.OnPlayButtonRelease();
        // Closing comes after "Play" has been chosen and must do nothing: four seconds later
        // level002 is still the current scene and the cannon can shoot.
        intro.OnCloseButtonRelease();
        _game.Run(4f);
        Assert.Equal(Managers.objectRegistry.primaryShooter.masterSeat, rider.characterRoot.Parent);
        Assert.Equal(-1, rider.GetCharacterAnimation()!.GetRenderQueue());
        Assert.Equal("level002", _game.Host.Scenes.CurrentName);
        Assert.True(Managers.boardManager.canShoot);
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData("level002", true)]
    [InlineData("level024", false)] // a duel
    [InlineData("level030a", false)] // on the way to one
    public void The_intro_asks_for_points_where_a_victory_needs_some(string level, bool asksForPoints)
    {
        _game.Load(level, withIntro: true);
        _game.Run(0.2f);
        // The first label is the demand for points, which depends on the level; the second
        // objective is shown in all three cases.
        Assert.Equal([asksForPoints, true], Open<GUIIntroDialog>().objectivesText.Select(static label => label.Node.ActiveInTree));
    }

    [Theory]
    [InlineData("dialogs/intro")]
    [InlineData("dialogs/result")]
    public void The_master_stands_among_a_dialogs_widgets_from_his_first_frame_there(string name)
    {
        DialogShow.Open(_game.Host, name);
        CharacterAnimation? master = null;
        DialogCharacter? place = null;
        // Steps frame by frame, for 300 frames or five seconds at most, and stops at the first
        // frame in which the master's path lies below the placeholder's. Dialog and master are
        // looked up anew in each round because either may still be missing.
        for (int i = 0; i < 300 && (master is null || place is null || !master.Node.Path.StartsWith(place.characterPlaceholder.Path, StringComparison.Ordinal)); i++)
        {
            _game.Run(1f / 60f);
            place = _game.Host.Scenes.FindComponent<DialogCharacter>();
            master = Managers.objectRegistry.primaryShooter.Node.Require<ShooterCharacter>().GetCharacterAnimation();
        }
        // Checked in that very frame, so a queue that is set right only a frame later fails here.
        Assert.Equal(place!.targetWidget.Queue, master!.GetRenderQueue());
    }

    [Theory]
    [InlineData("level031", true)]
    [InlineData("level030c", false)]
    public void Who_has_won_the_last_level_finds_the_intro_decorated(string wonLevel, bool isDecorated)
    {
        // The victory has to be recorded before the level loads, since the intro decides on its
        // decoration while it opens.
        PersistedDataManager.instance.RecordLevelData(wonLevel, 90000, 1);
        _game.Load("level002", withIntro: true);
        _game.Run(0.2f);
        Assert.All(Open<GUIIntroDialog>().celebrationModeItems, item => Assert.Equal(isDecorated, item.ActiveSelf));
    }

    [Fact]
    public void A_mirrored_character_tells_the_frame_around_him_the_right_way_round()
    {
        _game.Load("level001", withIntro: true);
        ShooterCharacter rider = Managers.objectRegistry.primaryShooter.Node.Require<ShooterCharacter>();
        CharacterAnimation character = rider.GetCharacterAnimation()!;
        (character._leftBorder, character._rightBorder) = (0.2f, 0.7f);
        // A scale of -1 on X mirrors him, so his left border of 0.2 lies on the right of the
        // screen. The frame must therefore fill 0.7 on the left and 0.2 on the right.
        rider.characterRoot.LocalScale = new Vector3(-1f, 1f, 1f);
        _game.Run(0.2f);
        DialogCharacter stage = Open<DialogCharacter>();
        Assert.Equal((0.7f, 0.2f), (stage.leftBorder!.Fill, stage.rightBorder!.Fill));
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void Leaving_warns_of_a_lost_life_where_one_is_lost(bool isCompleted, bool hasUnlimitedLives, bool warns)
    {
        // Either condition alone silences the warning: a level that has been won before, or
        // unlimited lives. Only with neither is the subheader shown.
        if (isCompleted) PersistedDataManager.instance.RecordLevelData("level001", 20000, 1);
        PersistedDataManager.instance.SetUnlimitedLivesActive(hasUnlimitedLives);
        _game.Load("level001");
        var answers = new List<string>();
        GUIQuitConfirmationDialog question = DialogManager.SpawnDialog(Managers.boardManager.quitConfirmationDialogPrefab!).Require<GUIQuitConfirmationDialog>();
        question.Activate(false, () => answers.Add("stay"), () => answers.Add("leave"));
        Assert.Equal(warns, question.subHeaderText.Node.ActiveSelf);
        question.OnPlayButtonRelease();
        // Both buttons are pressed, but only the first may answer. A second callback would add
        // "leave" to the list.
        question.OnQuitButtonRelease();
        Assert.Equal(["stay"], answers);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_result_offers_the_next_level_only_after_a_victory(bool hasWon)
    {
        _game.Load("level001");
        _game.RunUntilReady();
        // A score exactly at starThresholds[1] lights one star after a victory. After a loss the
        // same score lights none, so the stars depend on the outcome too.
        Managers.playerScoreManager.score = Managers.playerScoreManager.starThresholds[1];
        if (hasWon) Managers.objectivesManager.ForceSatisfyAllObjectives();
        Managers.boardManager.FinishLevel(hasWon, BoardManager.LoseReasonBalls);
        // After a loss the result comes a moment later.
        _game.Run(1.5f);
        GUIPostLevelDialog result = Open<GUIPostLevelDialog>();
        // A victory shows retry and next side by side; a loss shows only the centred retry button.
        Assert.Equal((hasWon, hasWon, !hasWon), (result.retryButton.Node.ActiveSelf, result.nextButton.Node.ActiveSelf, result.retryButtonCentered.Node.ActiveSelf));
        // With this score the first objective counts as complete even in a lost level, while the
        // second follows the outcome. The incomplete icons below are the exact opposite.
        Assert.Equal([true, hasWon], result.completeIcons.Select(static icon => icon.ActiveSelf));
        Assert.Equal([false, !hasWon], result.incompleteIcons.Select(static icon => icon.ActiveSelf));
        Assert.Equal([hasWon, false, false], result.stars.Select(static star => star.ActiveSelf));

        result.OnRetryButtonRelease();
        // Closing after retry must not lead away from the level: three seconds later the current
        // scene is still level001.
        result.OnCloseButtonRelease();
        _game.Run(3f);
        Assert.Equal("level001", _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_loses_his_last_life_tries_again_with_one_that_has_come_due_meanwhile()
    {
        _game.Load("level001");
        _game.RunUntilReady();
        // Leaves a single life, dated to the game's present time, before the level is lost. The
        // retry 1.5 seconds later must then get by without the life bank.
        PersistedDataManager.instance.RecordLifeData(1, _game.Now);
        Managers.boardManager.FinishLevel(false, BoardManager.LoseReasonBalls);
        _game.Run(1.5f);
        Open<GUIPostLevelDialog>().OnRetryButtonRelease();
        Assert.Null(_game.Host.Scenes.FindComponent<GUILifeBankDialog>());
    }

    [Fact]
    public void A_paused_level_goes_on_and_can_be_paused_again()
    {
        _game.Load("level001");
        _game.Run(4f);
        // The second round proves that resuming leaves nothing behind that would block another
        // pause.
        for (int i = 0; i < 2; i++)
        {
            Managers.boardManager.OnBackButtonClicked();
            _game.Run(0.5f);
            GUIInLevelPauseMenuDialog menu = Open<GUIInLevelPauseMenuDialog>();
            // The pause works by stopping the clock's time scale, so resuming has to bring it back
            // to 1 or the level would stand still.
            Assert.Equal(0f, _game.Host.Clock.TimeScale);
            menu.OnResumeButtonRelease();
            // Home is pressed after resume and must be ignored, or the level would be left instead
            // of continued.
            menu.OnHomeButtonRelease();
            _game.Run(0.2f);
            Assert.Equal(1f, _game.Host.Clock.TimeScale);
            // The variable still refers to the menu after it is gone, so Alive is needed to tell
            // that it has been destroyed.
            Assert.Null(menu.Alive());
            Assert.Null(Open<DialogFrame>());
        }
        Assert.True(Managers.boardManager.canShoot);
        Assert.True(Managers.objectRegistry.touchTarget.Node.Require<TapGesture>().Enabled);
    }

    [Fact]
    public void The_pause_connects_the_player_with_his_friends_until_he_is()
    {
        // The answer about friends and the start of the SDK come before the level loads, so that
        // the pause menu already finds a player who can connect.
        ServiceSettings.Set("answers.friends", "login");
        ZibRevSDKManager.Instance.InitZibRevSDK("somebody");
        ZibRevSDKManager.Instance.ShowAgeGatePopup(null);
        _game.Load("level001");
        _game.Run(4f);
        Managers.boardManager.OnBackButtonClicked();
        GUIInLevelPauseMenuDialog menu = Open<GUIInLevelPauseMenuDialog>();
        Assert.True(menu.facebookButton.ActiveSelf);
        menu.OnFacebookButtonRelease();
        _game.Run(3f);
        // The same menu is checked again after three seconds: once the login has gone through, the
        // button hides without the menu being reopened.
        Assert.False(menu.facebookButton.ActiveSelf);
    }

    /// <summary>
    /// Gives null when no such component is in the scene, despite the exclamation mark, which only
    /// quiets the compiler. The check for a vanished DialogFrame relies on that.
    /// </summary>
    private T Open<T>() where T : Component => _game.Host.Scenes.FindComponent<T>()!;
}
