using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Hearts;

/// <summary>The lives, and how long the next one takes, where a dialog puts one of them at stake.</summary>
public sealed class GUILifeCounter : Component
{
    public Label lifeText = null!;
    public Label lifeTimer = null!;

    public override void OnCreate() => OnUpdate();

    public override void OnUpdate()
    {
        LifeManager lives = LifeManager.instance;
        // The same in every language.
        lifeTimer.Text = lives.GetLifeCount() < LifeManager.CalculateMaxLives() ? lives.GetTimeUntilNextLifeString() : "FULL";
        lifeText.Text = $"{lives.GetLifeCount()}";
    }
}
