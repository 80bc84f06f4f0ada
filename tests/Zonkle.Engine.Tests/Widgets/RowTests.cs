/*
 * Checks that a Row centres an icon and a label as one group around its node, in either direction.
 * The same row is used for a short, a longer and an empty text, so it must lay itself out again
 * when the words change.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;

namespace Zonkle.Engine.Tests.Widgets;

public sealed class RowTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_icon_and_its_words_are_centred_together(bool fromRight)
    {
        Node row = _content.Host.Scenes.Create("Row");
        row.Add<Row>(r => (r.Gap, r.FromRight) = (10f, fromRight));
        SpriteWidget icon = _content.Host.Scenes.Create("Icon", row).Add<SpriteWidget>(static sprite => (sprite.Sprite, sprite.Size) = ("white", new Vector2(40f)));
        icon.Node.LocalScale = new Vector3(1.5f, 1.5f, 1f);
        Label words = _content.Host.Scenes.Create("Words", row).Add<Label>();
        foreach (string text in (string[])["Go", "Play again", ""])
        {
            words.Text = text;
            _content.Run(0.05f);
            // The icon is 40 * 1.5 = 60 wide and the gap 10; with no words the gap goes too.
            float width = text == "" ? 60f : 70f + words.DrawnBounds.Size.X;
            float side = fromRight ? -1f : 1f;
            // Words 100 wide make 170 in all: the icon's centre is at 30 - 85 = -55 and that of
            // the words at 35. From the right both signs turn.
            Assert.Equal(side * (30f - width / 2f), icon.Node.LocalPosition.X, 0.01f);
            if (text != "") Assert.Equal(side * (width - words.DrawnBounds.Size.X) / 2f, words.Node.LocalPosition.X + words.DrawnBounds.Center.X, 0.01f);
        }
    }
}
