using System.Globalization;
using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>How long a snail has been on its way: the days run by while one looks.</summary>
public sealed class VideoDaySign : Component
{
    private const float Seconds = 1.2f;

    public Label label = null!;

    [Within(1, 1000)]
    public int firstDay = 1;

    [Within(1, 1000)]
    public int day = 1;

    public override void OnStart()
    {
        Show(firstDay);
        Node.TweenValue(firstDay, day, Seconds, Show).Eased(Ease.OutQuad).IgnoringTimeScale();
    }

    private void Show(float shown) =>
        label.Text = DialogManager.Localized("VideoSnailDay", new() { ["{COUNT}"] = ((int)shown).ToString(CultureInfo.InvariantCulture) });
}
