using Zonkle.Engine.Particles;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Presentation;

/// <summary>Takes its object off the screen for the finale, as soon as nobody needs it any more.</summary>
public sealed class FinaleExit : Component
{
    public enum Moment
    {
        /// <summary>The camera stands back from the last target, and the boats sail in.</summary>
        Lights,

        /// <summary>A minigame begins.</summary>
        Minigame,
    }

    public Moment moment;

    /// <summary>How far the object moves up (down if negative) to leave the reference screen.</summary>
    public float way;

    [Within(0.01, 10)]
    public float seconds = 0.5f;

    private bool _hasLeft;

    public override void OnStart()
    {
        if (moment == Moment.Minigame) Managers.minigameManager.OnMinigameStarted += Leave;
        else Managers.feverManager.OnFeverStateChanged += OnFeverStateChanged;
    }

    private void OnFeverStateChanged(FeverManager.State state)
    {
        if (state == FeverManager.State.FeverZoomOut) Leave();
    }

    private void Leave()
    {
        if (_hasLeft || !Node.ActiveSelf) return;
        _hasLeft = true;
        // Confetti on its way down isn't taken along.
        foreach (ParticleSystem shower in Node.GetAllBelow<ParticleSystem>()) Managers.effectManager.LeaveBehind(shower);
        Node.TweenMoveTo(Node.LocalPosition + new Vector3(0f, way + MathF.CopySign(CameraFXManager.BeyondBoard, way), 0f), seconds)
            .Eased(Ease.InBack).OnComplete(() => Node.SetActive(false));
    }
}
