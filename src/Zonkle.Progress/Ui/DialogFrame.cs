using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;

namespace Zonkle.Progress.Ui;

/// <summary>
/// What all dialogs have in common: a window over the dimmed screen, which shrinks away at the end. Only the uppermost
/// is seen: the others step back, and return when it closes.
/// </summary>
public sealed class DialogFrame : Component
{
    private const float SteppingSeconds = 0.15f;
    private const string FadeTween = "fade";
    private const float Small = 0.72f;

    public Node window = null!;

    [Within(0.01, 5)]
    public float closingSeconds = 0.2f;

    /// <summary>Pixels by which a window as wide as the screen drops out of it at the end, instead of shrinking.</summary>
    [Within(0, 4000)]
    public float drop;

    /// <summary>The player has come to this scene for the dialog. It takes presses at once, unlike others that open by themselves.</summary>
    public bool isAwaited;

    /// <summary>The dialog doesn't step back behind others: it fills the screen, and what opens above it is a question about it.</summary>
    public bool staysInSight;

    private bool _isClosing;
    private bool _isBehind;

    /// <summary>When it last came into sight.</summary>
    private double _inSightSince;

    /// <summary>Another dialog opened by itself in front of it before the player had time to see it.</summary>
    private bool _isUnseen;

    /// <summary>The window has left and is destroyed next: whoever has lent it something takes it back.</summary>
    public event Action? OnGone;

    public override void OnCreate() => _inSightSince = Clock.RealTime;

    public override void OnStart()
    {
        ShowUppermost();
        if (!isAwaited) Host.Service<TouchRouter>().GiveTimeToSee();
    }

    public override void OnDestroy()
    {
        if (!_isClosing) Leave();
    }

    /// <summary>Takes a height from the foot of the window's panel, and keeps the window in the middle of the screen.</summary>
    public void Shorten(SpriteWidget panel, float height)
    {
        Vector3 half = height / 2f * Vector3.UnitY;
        panel.Size -= height * Vector2.UnitY;
        panel.Node.LocalPosition += half;
        window.LocalPosition -= half;
    }

    /// <summary>Ends a dialog that has answered. While what is left of it leaves, it takes no input and blocks nothing beneath.</summary>
    public void Close(Component dialog)
    {
        Host.Destroy(dialog);
        Leave();
        foreach (TouchReceiver part in Node.GetAllBelow<TouchReceiver>(includeInactive: true)) part.Enabled = false;
        if (Node.Get<BackButton>() is { } back) back.Enabled = false;
        Vanish(0f);
    }

    /// <summary>A dialog that has just answered stays in sight for some seconds more.</summary>
    public void Linger(float seconds)
    {
        if (_isClosing) Vanish(seconds);
    }

    /// <summary>Takes the dialog away at once if it has answered: something else covers the screen.</summary>
    public void GoUnseen()
    {
        if (_isClosing) Remove();
    }

    private void Vanish(float delay)
    {
        window.StopTweens();
        Tween leaving = drop > 0f
            ? window.TweenMoveTo(window.LocalPosition - drop * Vector3.UnitY, closingSeconds).Eased(Ease.InQuad)
            : window.TweenScaleTo(new Vector3(0f, 0f, 1f), closingSeconds).Eased(Ease.InBack);
        leaving.After(delay).IgnoringTimeScale().OnComplete(Remove);
        // Some windows hold a wall as wide as the screen. Shrinking alone would show the wall's edges, so the whole dialog also fades.
        FadeTo(0f, closingSeconds, delay);
    }

    private void Remove()
    {
        OnGone.Raise();
        Host.Destroy(Node);
    }

    private void Leave()
    {
        _isClosing = true;
        ShowUppermost();
    }

    /// <summary>Several dialogs, each with its shade, would leave nothing to see of the screen beneath.</summary>
    private void ShowUppermost()
    {
        List<DialogFrame> open = Host.Scenes.FindComponents<DialogFrame>();
        open.RemoveAll(static frame => frame._isClosing);
        DialogFrame? uppermost = open.OrderBy(static frame => frame.Node.Require<Panel>().Depth).LastOrDefault();
        foreach (DialogFrame frame in open) frame.StepBack(frame != uppermost && !frame.staysInSight);
    }

    private void StepBack(bool isBehind)
    {
        if (isBehind == _isBehind) return;
        _isBehind = isBehind;
        var touches = Host.Service<TouchRouter>();
        if (isBehind) _isUnseen = !touches.IsPressed && Clock.RealTime - _inSightSince < TouchRouter.SecondsToSee;
        else touches.GiveTimeToSee(_isUnseen);
        _inSightSince = Clock.RealTime;
        FadeTo(isBehind ? 0f : 1f, SteppingSeconds);
        // Once the window is invisible it gets its full size back, since its contents may be laid out anew meanwhile.
        if (isBehind)
        {
            window.TweenScaleTo(new Vector3(Small, Small, 1f), SteppingSeconds).Eased(Ease.InQuad).IgnoringTimeScale().OnComplete(() => window.LocalScale = Vector3.One);
            return;
        }
        // A window that has just stepped back may still be shrinking, and would grow back only to where it was then.
        window.LocalScale = Vector3.One;
        window.TweenScaleFrom(new Vector3(Small, Small, 1f), 2f * SteppingSeconds).Eased(Ease.OutBack).IgnoringTimeScale();
    }

    private void FadeTo(float target, float seconds, float delay = 0f)
    {
        var panel = Node.Require<Panel>();
        Node.StopTweens(FadeTween);
        Node.TweenValue(panel.Alpha, target, seconds, alpha => panel.Alpha = alpha).After(delay).Eased(Ease.Linear).IgnoringTimeScale().Named(FadeTween);
    }
}
