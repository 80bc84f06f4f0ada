using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>What a practice video shows: a few steps, each with its slogan, its sound and its own parts. These move by their tweens.</summary>
public sealed class VideoStory : Component
{
    public sealed record Step
    {
        [Within(1, 30)]
        public float seconds { get; init; } = 4f;

        public string slogan { get; init; } = "";
        public string sound { get; init; } = "";

        /// <summary>Seen in this step only, unless another one names them too.</summary>
        public List<Node> parts { get; init; } = [];
    }

    // Settings

    public Label slogan = null!;
    public List<Step> steps = [];

    /// <summary>One of the pictures that only this story has: their texture is given back at its end.</summary>
    public string ownSprite = "";

    // State

    private Step? _shown;

    public float Length => steps.Sum(static step => step.seconds);

    public float Watched { get; private set; }

    /// <summary>While true, the story stays at its present step, though the parts still move.</summary>
    public bool IsHeld { get; set; }

    public override void OnUpdate()
    {
        if (IsHeld) return;
        Watched = MathF.Min(Watched + Clock.RealDelta, Length);
        float end = 0f;
        Step step = steps.Find(step => Watched < (end += step.seconds)) ?? steps[^1];
        if (step != _shown) Show(step);
    }

    public override void OnDestroy() => Host.Service<SpriteLibrary>().Unload(ownSprite);

    private void Show(Step step)
    {
        _shown = step;
        foreach (Node part in steps.SelectMany(static step => step.parts)) part.SetActive(step.parts.Contains(part));
        slogan.Text = DialogManager.Localized(step.slogan);
        slogan.Node.TweenPunchScale(new Vector3(0.14f, 0.14f, 0f), 0.5f).IgnoringTimeScale();
        Host.Sound.Post(step.sound, Node);
    }
}
