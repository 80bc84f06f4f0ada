/*
 * Checks which masters speak between the intro and the first shot, and that instructions can
 * follow in the same place. Load brings a level up to its intro, Begin presses "Play" there, and
 * what happens next is read from the scene and from the board's state. Changes to a level's
 * managers therefore belong between the two calls: after Load has created the level, before Begin
 * starts the speeches.
 */
using CustomBoneAnimation;
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.LevelStart;

namespace Zonkle.Game.Tests.Dialogs;

/// <summary>Who speaks before a level, and when.</summary>
public sealed class MasterDialogTests : IDisposable
{
    private readonly TestGame _game = new();

    private MasterDialog? Speech => _game.Host.Scenes.FindComponent<MasterDialog>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Masters_speak_in_turn_and_then_the_level_begins()
    {
        var steps = new List<int>();
        Load("level003");
        Managers.masterDialogManager.OnMasterSpeaks += steps.Add;
        Begin();
        MasterDialog kasso = Speech!;
        Assert.Equal("One ball, all alone? That breaks my heart.", kasso.speechBubbleTextMesh.Text);
        Assert.Equal("Poor ball!", kasso.buttonTextMesh.Text);
        kasso.OnButtonRelease();
        // The second press comes before the next speech has appeared and must not skip it: the
        // second speaker is still heard below.
        kasso.OnButtonRelease();
        _game.Run(0.1f);
        Assert.Equal("You’re hired! But hands off my hat.", Speech!.speechBubbleTextMesh.Text);
        // One dialog serves both speeches, so the first speaker's rig must be gone when the second
        // one stands there.
        Assert.Single(kasso.Node.GetAllBelow<CharacterRig>());
        Assert.Equal(BoardManager.State.IntroDialog, Managers.boardManager.state);
        kasso.OnButtonRelease();
        _game.Run(0.4f);
        Assert.Null(Speech);
        Assert.NotEqual(BoardManager.State.IntroDialog, Managers.boardManager.state);
        // Two speeches give three steps: 0 and 1 for the speakers, and 2 for the end.
        Assert.Equal([0, 1, 2], steps);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Nobody_repeats_himself_or_tells_old_news()
    {
        Assert.True(Speaks("level003"));
        Assert.False(Speaks("level003"));
        Assert.False(Speaks("level002"));
        Assert.True(Speaks("level005"));
        // Level003 speaks again because level005 has spoken in between; silence in level002 did
        // not have that effect. Level005 is then silent because it has been won, not because it
        // spoke last.
        Assert.True(Speaks("level003"));
        PersistedDataManager.instance.RecordLevelData("level005", 30000, 1);
        Assert.False(Speaks("level005"));
    }

    [Fact]
    public void Instructions_follow_in_the_words_of_the_level()
    {
        Load("level002");
        Managers.instructionsDialogManager.dialogList = [new() { instructionsText = "First" }, new() { instructionsText = "Then", buttonText = "Go" }];
        Begin();
        InstructionsDialog first = _game.Host.Scenes.FindComponent<InstructionsDialog>()!;
        // The first entry has no buttonText and falls back to "OK".
        Assert.Equal(("First", "OK"), (first.instructionsTextMesh.Text, first.buttonTextMesh.Text));
        first.OnButtonRelease();
        first.OnButtonRelease();
        _game.Run(0.1f);
        InstructionsDialog second = _game.Host.Scenes.FindComponent<InstructionsDialog>()!;
        Assert.Equal(("Then", "Go"), (second.instructionsTextMesh.Text, second.buttonTextMesh.Text));
        second.OnButtonRelease();
        // No time passes after the last press, so the board must change its state within the
        // button's handler.
        Assert.Equal(BoardManager.State.ObjectiveBanner, Managers.boardManager.state);
    }

    private bool Speaks(string level)
    {
        Load(level);
        Begin();
        return Speech is not null;
    }

    private void Load(string level)
    {
        _game.Load(level, withIntro: true);
        _game.Run(0.2f);
    }

    private void Begin()
    {
        _game.Host.Scenes.FindComponent<GUIIntroDialog>()!.OnPlayButtonRelease();
        _game.Run(0.1f);
    }
}
