using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Screens.Demo;

namespace Zonkle.Game.Tests.Demo;

public sealed class DialogShowTests
{
    public static TheoryData<string> Dialogs =>
        [.. Directory.GetFiles(Path.Combine(ContentFolder.Find(), "templates", "dialogs")).Select(static file => $"dialogs/{Path.GetFileNameWithoutExtension(file)}")];

    [Theory]
    [MemberData(nameof(Dialogs))]
    public void Every_dialog_opens_alone(string name)
    {
        using var game = new TestGame();
        DialogShow.Open(game.Host, name);
        game.Run(2f);
        Assert.NotNull(game.Host.Scenes.FindComponent<DialogShow>()!.dialog.Alive());
        Assert.Empty(game.Problems);
    }
}
