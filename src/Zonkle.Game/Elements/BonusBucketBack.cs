/*
 * Hides a sail's letter until the first Activate, which shows it, raises the sail with a springy
 * tween, plays the sound and reports the hit.
 */
using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Elements;

/// <summary>A boat's sail with its letter, lit once by a ball that touches the divider beside it.</summary>
public sealed class BonusBucketBack
{
    private readonly Node _backObject;
    private readonly Node? _twompObject;
    private readonly float _popupAmount;
    private readonly float _popupTime;
    private bool _activated;

    public BonusBucketBack(Node backObject, float popupAmount, float popupTime)
    {
        _backObject = backObject;
        // The letter is the sail's first child; a sail without children still rises and counts.
        _twompObject = backObject.Children.Count > 0 ? backObject.Children[0] : null;
        _twompObject?.SetActive(false);
        _popupAmount = popupAmount;
        _popupTime = popupTime;
    }

    public void Activate()
    {
        if (_activated) return;
        // Nothing resets this, so a further touch can't raise the sail again or report a second
        // hit.
        _activated = true;
        _twompObject?.SetActive(true);
        _backObject.TweenMoveBy(new Vector3(0f, _popupAmount, 0f), _popupTime).Eased(Ease.OutElastic);
        Managers.soundManager.PlayTWOMPLetterPopup(_backObject);
        Managers.styleShotsManager.NotifyBonusBucketTwompHit();
    }
}
