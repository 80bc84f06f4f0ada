using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Fever;

/// <summary>The row of stars beside the tally; each fills as the counted total passes its price, then pops.</summary>
public sealed class FeverStarUI : Component
{
    /// <summary>Until it is full, a star is paler: almost full it would look won.</summary>
    private const float FillingAlpha = 0.45f;

    private int _currentThresholdIndex = 1;

    // Settings

    /// <summary>The full stars, left to right, over the empty ones.</summary>
    public SpriteRenderer[] filledStars = [];

    public float starShrinkScale = 0.6f;

    [Within(0.01, 5)]
    public float starShrinkTime = 0.12f;

    [Within(0.01, 5)]
    public float starPopTime = 0.5f;

    public Template? starFXTemplate;

    /// <summary>The last star has popped.</summary>
    public event Action? OnMaxStarPop;

    public override void OnStart() => Node.SetActive(false);

    public void Activate()
    {
        Node.SetActive(true);
        foreach (SpriteRenderer star in filledStars) star.Fill = 0f;
        Managers.soundManager.PlayStarSlideIn();
    }

    public int GetStarCount() => Math.Min(filledStars.Length, Managers.playerScoreManager.GetStarsReached());

    public override void OnUpdate()
    {
        int[] thresholds = Managers.playerScoreManager.starThresholds;
        while (_currentThresholdIndex <= filledStars.Length && _currentThresholdIndex < thresholds.Length)
        {
            int total = Managers.objectRegistry.feverScoreTally.displayTotalScore;
            int low = thresholds[_currentThresholdIndex - 1];
            int high = thresholds[_currentThresholdIndex];
            SpriteRenderer star = filledStars[_currentThresholdIndex - 1];
            if (total < high)
            {
                star.Fill = Math.Clamp((total - low) / (float)(high - low), 0f, 1f);
                star.Alpha = FillingAlpha;
                return;
            }
            star.Fill = star.Alpha = 1f;
            _currentThresholdIndex++;
            Pop(star);
        }
    }

    private void Pop(SpriteRenderer star)
    {
        Vector3 full = star.Node.LocalScale;
        star.Node.TweenScaleTo(full * starShrinkScale, starShrinkTime).Eased(Ease.InExpo).OnComplete(() =>
        {
            Managers.soundManager.PlayStarPopIn();
            starFXTemplate?.Instantiate(star.Node).LocalPosition = new Vector3(0f, 0f, 0.1f);
            star.Node.TweenScaleTo(full, starPopTime).Eased(Ease.OutElastic).OnComplete(() =>
            {
                if (star == filledStars[^1]) OnMaxStarPop.Raise();
            });
        });
    }
}
