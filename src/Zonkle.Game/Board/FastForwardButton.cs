/*
 * Holding the node's touch item tweens the physics time step modifier up, and letting go tweens it
 * back to 1. Both ways go through TweenTo, which starts from the speed reached so far, so that a
 * change midway makes no jump. A change of the board's state that takes away the right to
 * fast-forward counts as letting go.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Board;

/// <summary>Speeds up whatever moves on the board for as long as the player holds it down, but only while he could fire.</summary>
public sealed class FastForwardButton : Component
{
    private const string TweenName = "FastForwardTween";

    private bool _buttonIsDown;
    private float _speed = 1f;

    /// <summary>The player begins to speed the board up.</summary>
    public event Action? OnPressed;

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
        if (!_buttonIsDown) OnPressed.Raise();
        _buttonIsDown = true;
        TweenTo(Managers.physLibManager.fastForwardTimeStepModifier);
    }

    private void OnUp()
    {
        _buttonIsDown = false;
        TweenTo(1f);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        // The finger may still be down: its later release only repeats the tween to 1, and
        // speeding up again takes a new press.
        if (_buttonIsDown && !CanDoFastForward()) OnUp();
    }

    private void TweenTo(float modifier)
    {
        PhysLibManager physics = Managers.physLibManager;
        // Otherwise two tweens would write the speed in turn.
        Node.StopTweens(TweenName);
        Node.TweenValue(_speed, modifier, physics.fastForwardTweenTime, value =>
        {
            _speed = value;
            physics.ApplyTimeStepModifier(value, this);
        }).Named(TweenName);
    }
}
