/*
 * Runs the per-frame checks of a ball while a shot is in progress; OnUpdate calls them in a fixed
 * order: whereabouts, walls, recording, slide. CheckWhereabouts may finish the ball, yet the later
 * steps still run in that frame. They share two fields: _lastSafeX, which KeepBetweenWalls writes
 * and the sound of a lost ball reads, and _timeSinceBallAffectedBoard, which BallAffectedBoard
 * zeroes, CheckIfStuck and WasAway raise, and FollowSlide reads to let a slide outlast its contact
 * briefly.
 */
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Scoring;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Balls;

/// <summary>What a ball in play checks each frame.</summary>
public sealed partial class Ball
{
    /// <summary>How far the points for a ball that was taken away stand above the words about it.</summary>
    private static readonly Vector3 PointsAboveWords = new(0f, 0.85f, 0f);

    /// <summary>
    /// The bucket comes first, so a ball inside it counts as caught even below the floor. The stuck
    /// timers advance only when neither place applies.
    /// </summary>
    private void CheckWhereabouts()
    {
        BoardManager board = Managers.boardManager;
        if (_physShape is { } shape && Managers.objectRegistry.bucket.Alive() is { } bucket && bucket.ContainsPhysShape(shape) && bucket.Node.ActiveInTree)
        {
            ringOfFireFX?.SetActive(false);
            board.BallInBucket(this);
        }
        else if (Node.Position.Y < board.floorY)
        {
            // A listener replaces the normal finish, so it must deal with the ball itself. The
            // sound plays either way.
            if (OnBallLeftScreen is { } leftScreen)
            {
                leftScreen();
            }
            else
            {
                ringOfFireFX?.SetActive(false);
                board.BallFinished(this);
            }
            Managers.soundManager.BallIntoAbyss(_lastSafeX);
        }
        else
        {
            CheckIfStuck(board);
        }
    }

    /// <summary>Both timers follow the speed of the physics, so that they stand still while the game is paused.</summary>
    private void CheckIfStuck(BoardManager board)
    {
        float speed = Managers.physLibManager.timeStepModifier;
        // While paused this divides by zero: the result is NaN or infinite, and the ball counts as moving.
        float travelled = Vector3.DistanceSquared(Node.Position, lastPosition) / (speed * speed);
        // Dividing by the squared speed makes the limit 0.025 units a frame at speed 1. At speed
        // 2, a move of 0.04 gives 0.0016 / 4 = 0.0004 and still counts as standing.
        if (travelled < ZeroTravelDistanceSquared)
        {
            _timeAtPosition += Clock.Delta * speed;
            if (_timeAtPosition >= board.ballStuckTimeout)
            {
                board.DoCrumbleBoard(false);
                _timeAtPosition = 0f;
                OnBallStuckTimeout.Raise();
            }
        }
        else
        {
            _timeAtPosition = 0f;
        }

        // This timer also runs while the ball moves, so it catches one that bounces forever
        // without touching anything useful. Fever doubles the limit.
        _timeSinceBallAffectedBoard += Clock.Delta * speed;
        bool isFever = Managers.feverManager.IsFeverModeActive();
        if (_timeSinceBallAffectedBoard < board.stuckBallFailsafeTimeout * (isFever ? 2f : 1f)) return;
        if (isFever) FreeFromFever(board);
        else GiveBack(board);
        // Without this reset, a ball dropped anew in Fever would be taken away on the next frame.
        _timeSinceBallAffectedBoard = 0f;
    }

    /// <summary>
    /// A ball that is stuck in the finale is dropped anew above the middle boat; the second time it is taken away, and
    /// the player gets points for it.
    /// </summary>
    private void FreeFromFever(BoardManager board)
    {
        ZDebug.Notice("stuck ball fever failsafe");
        if (_feverStuckBallCount < 1)
        {
            _feverStuckBallCount++;
            Vector3 above = Managers.objectRegistry.bonusBuckets.backs[2].Position + 3f * Vector3.UnitY;
            _physShape?.SetPos(above.X, above.Y);
            PushPhysicsStateToObject();
            return;
        }
        // Kept before the ball is finished, because the prompt and the points appear there
        // afterwards.
        Vector3 position = Node.Position;
        board.BallFinished(this);
        Managers.objectRegistry.ballReturnedPrompt.Activate(position);
        ScoreUIController scoreUI = Managers.objectRegistry.scoreUI;
        Managers.gameTextManager.ActivateGameText(
            ScoreUIController.FormatScoreString(feverStuckBallPoints), position + PointsAboveWords, scoreUI.scoreDisplayTime, ObjectPoolManager.PoolType.GameText_Score);
        Managers.scoreManager.AddStylePoints(feverStuckBallPoints);
    }

    private void GiveBack(BoardManager board)
    {
        ZDebug.Notice("stuck ball failsafe");
        Managers.masterPowersManager.currentMasterPower?.OnStuckBall();
        Vector3 position = Node.Position;
        board.PreventCoinFlip();
        board.GrantFreeBall(false, null, BoardManager.StuckBall, -1);
        board.BallFinished(this);
        Managers.objectRegistry.ballReturnedPrompt.Activate(position);
    }

    /// <summary>
    /// Node and shape are both put back at the last X between the walls, so that they agree. The
    /// horizontal speed shrinks but keeps its direction: -10 becomes -9.
    /// </summary>
    private void KeepBetweenWalls()
    {
        Vector3 position = Node.Position;
        if (Managers.boardManager.IsBetweenWalls(position.X))
        {
            _lastSafeX = position.X;
            return;
        }
        Node.Position = position with { X = _lastSafeX };
        if (_physShape is not { } shape) return;
        shape.SetPos(_lastSafeX, position.Y);
        DromVector2 velocity = shape.GetVelocity();
        shape.SetVelocity(KeptAtWall * velocity.x, velocity.y);
    }

    /// <summary>
    /// The first list is thinned by a squared distance, so 0.5 means about 0.71 units; the second
    /// takes every frame.
    /// </summary>
    private void RecordWay()
    {
        Vector3 position = Node.Position;
        if (_isRecordingPositions
            && (_recordedPositions.Count == 0 || Vector3.DistanceSquared(position, _recordedPositions[^1]) >= minPositionDifferenceToRecord))
            _recordedPositions.Add(position);
        if (_isRecordingWallBallPositions) wallBallPositions.Add(position);
    }

    private void FollowSlide()
    {
        bool isSliding = _physShape is PhysShapeCircle circle && circle.IsSliding();
        slideSparksFX?.SetActive(isSliding);
        StartFeverRainbow();
        // Runs each frame, but AddPegToSlide ignores the brick it added last. Touching a peg that
        // is no brick ends the slide at once.
        if (lastPegTouched is { isBrick: true } brick && (isSliding || _timeSinceBallAffectedBoard < SlideTimeOut))
        {
            AddPegToSlide(brick);
        }
        else if (slideCounter != 0)
        {
            slideCounter = 0;
            pegsInSlide.Clear();
            slidingBallPositions.Clear();
        }
    }
}
