using Zonkle.Game.Presentation;

namespace Zonkle.Game.Board.Balls;

/// <summary>The splash that says a stuck ball was given back.</summary>
public sealed class BallReturnedPrompt : Component
{
    private const string LocalizationKey = "BallReturnedPrompt";

    /// <summary>From the middle of the board to the posts at its sides.</summary>
    private const float HalfBoard = 5f;

    public Template? splashPrefab;

    /// <summary>Seconds that the splash stays.</summary>
    [Within(0, 10)]
    public float tweenTime = 2f;

    public void Activate(Vector3 position)
    {
        if (splashPrefab is not { } template) return;
        Node splash = Managers.effectManager.DisplayFeedbackImage(template, position, tweenTime, moveToShooter: false);
        if (splash.GetBelow<TextRenderer>(includeInactive: true) is not { } text) return;
        text.Text = SharedManagers.localizationManager.GetLocalizedString(LocalizationKey);
        // Beside a wall, where balls like to get stuck, the words would leave the screen.
        float reach = MathF.Max(HalfBoard - text.DrawnBounds.Size.X * EffectManager.FeedbackImageScale * 0.5f, 0f);
        splash.LocalPosition = splash.LocalPosition with { X = Math.Clamp(splash.LocalPosition.X, -reach, reach) };
    }
}
