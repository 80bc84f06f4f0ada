using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring;

/// <summary>Held down while the board waits, it speeds up whatever moves there.</summary>
public sealed class FastForwardButton : Component
{
    private const string TweenName = "FastForwardTween";

    private bool _buttonIsDown;

    public override void OnStart()
    {
        TouchItem item = Node.Require<TouchItem>();
        item.Pressed += OnDown;
        item.Released += OnUp;
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
    }

    public static bool CanDoFastForward() => Managers.boardManager.canShoot && Managers.feverManager.state == FeverManager.State.Default;

    private void OnDown()
    {
        if (!CanDoFastForward()) return;
        if (!_buttonIsDown) MetricsManager.Round.telemetry_ffc++;
        _buttonIsDown = true;
        TweenTo(Managers.physLibManager.fastForwardTimeStepModifier);
    }

    private void OnUp()
    {
        bool wasDown = _buttonIsDown;
        _buttonIsDown = false;
        // A press that did nothing must not end the slow motion of a last shot when it is let go.
        if (wasDown || Managers.feverManager.state == FeverManager.State.Default) TweenTo(1f);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (_buttonIsDown && !CanDoFastForward()) OnUp();
    }

    private void TweenTo(float modifier)
    {
        PhysLibManager physics = Managers.physLibManager;
        Node.StopTweens(TweenName);
        Node.TweenValue(physics.timeStepModifier, modifier, physics.fastForwardTweenTime, value =>
        {
            // The close-up of a last shot takes the speed over.
            if (Managers.feverManager.state == FeverManager.State.Default) physics.ApplyTimeStepModifier(value);
        }).Named(TweenName);
    }
}
