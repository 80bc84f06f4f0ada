using Zonkle.Engine.Tweens;

namespace Zonkle.Game.ServiceSdk;

/// <summary>A note on the first loading screen of all. It answers by itself, or as soon as it is clicked away.</summary>
public sealed class ConsentForm : Component
{
    /// <summary>What the player sees.</summary>
    public Node note = null!;
    public TextRenderer text = null!;

    /// <summary>Time enough to read it.</summary>
    [Within(0, 60)] public float seconds = 3f;

    [Within(0.01, 5)] public float closingSeconds = 0.25f;

    public void Ask(bool isKnown, Action answered)
    {
        note.SetActive(!isKnown);
        text.Text = SharedManagers.localizationManager.GetLocalizedString("FirstStartNoteID");
        StartTask(Answer(isKnown ? 0f : seconds, answered));
    }

    private IEnumerator<Wait> Answer(float delay, Action answered)
    {
        yield return Wait.Frame;
        double end = Clock.RealTime + delay;
        bool isDone = false;
        if (Node.TryGet(out TouchItem? anywhere)) anywhere.Clicked += () => isDone = true;
        yield return Wait.Until(() => isDone || Clock.RealTime >= end);
        if (note.ActiveSelf)
        {
            bool isGone = false;
            note.TweenScaleTo(new Vector3(0f, 0f, 1f), closingSeconds).Eased(Ease.InBack).IgnoringTimeScale().OnComplete(() => isGone = true);
            yield return Wait.Until(() => isGone);
        }
        Host.Destroy(Node);
        answered();
    }
}
