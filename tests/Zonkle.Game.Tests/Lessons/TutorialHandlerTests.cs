/*
 * Builds a small lesson on the dialog before a level and checks which touches it lets through. The
 * lightbox is added before the handler, and the lesson is then started by name.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.LevelStart;

namespace Zonkle.Game.Tests.Lessons;

public sealed class TutorialHandlerTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_touch_on_a_lit_picture_leads_on_and_one_on_a_closed_button_does_nothing()
    {
        _game.Load("level001", withIntro: true);
        _game.Run(1f);
        GUIIntroDialog dialog = _game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        Node picture = dialog.emptyStars[0];
        // The button is found by the method it calls, so its name and place in the dialog don't
        // matter.
        Node play = dialog.Node.GetAllBelow<Button>().First(button => button.OnClick.Exists(call => call.Method == dialog.OnPlayButtonRelease)).Node;
        dialog.Node.Add<LightboxAndWhitelist>(lightbox => lightbox.backgroundTemplate = _game.Host.Content.GetTemplate("lessons/dark-dialog"));
        var lesson = dialog.Node.Add<TutorialHandler>(handler => handler.tutorials =
            [new Tutorial { name = "Test", states = [new TutorialState { whitelistedObjects = [picture, play], blacklistedObjects = [play] }] }]);
        // The play button is both whitelisted and blacklisted, and the blacklist wins: it is lit
        // but can't be pressed. The picture is only whitelisted, so a touch on it ends the lesson.
        lesson.StartTutorial("Test");
        _game.Run(1f);

        Touch(play);
        Assert.True(lesson.IsTutorialActive());
        Touch(picture);
        Assert.False(lesson.IsTutorialActive());
        // With the lesson over the same button works again and closes the dialog.
        _game.Press(play);
        _game.Run(1f);
        Assert.Null(dialog.Alive());
    }

    private void Touch(Node thing)
    {
        _game.Touch(thing.Position, isDown: true);
        _game.Touch(thing.Position, isDown: false);
        _game.Run(0.6f);
    }
}
