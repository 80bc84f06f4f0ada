using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>Where a text stands: inside what the camera shows, and away from the ball and what it still has to hit.</summary>
public sealed partial class GameTextController
{
    /// <summary>Below this share of its usual size the camera shows a close-up.</summary>
    private const float CloseUp = 0.9f;

    /// <summary>World units that stay free around a text.</summary>
    private const float Room = 0.35f;

    /// <summary>A text that moves along with something stops this far from other words.</summary>
    private const float NearMiss = 0.1f;

    /// <summary>As many numbers may stand above each other. Closer together than this, two would read as one.</summary>
    private const int MostLines = 4;
    private const float BetweenNumbers = 0.15f;

    /// <summary>Height of the fever meter at the window's lower edge.</summary>
    private const float MeterHeight = 1f;

    /// <summary>Above it the meters, the score and the Master at the cannon have their places.</summary>
    private const float TopOfBoard = 7.2f;

    /// <summary>From the middle of the board to the posts at its sides, beyond which the boosts stand.</summary>
    internal const float HalfBoard = 5f;

    /// <summary>How far ahead a ball's way is looked at, and in which steps.</summary>
    private const float SecondsAhead = 0.5f;
    private const float StepAhead = 0.1f;

    /// <summary>The trouble of a ball that is there already: the text wouldn't even begin. Only other words are worse.</summary>
    private const float BallIsThere = 4f;

    /// <summary>How fast a text goes when a ball comes.</summary>
    private const float LeavingSeconds = 0.12f;

    /// <summary>World units that a number leaves around the middle of a ball that stands still, and how far it goes at most for that.</summary>
    private const float BallRoom = 0.25f;
    private const float FarthestFromBall = 2f;

    /// <summary>The nearest place comes first.</summary>
    private static readonly Vector2[] Sidesteps =
        [new(0f, 0f), new(0f, 1f), new(0f, -1.4f), new(0f, 2f), new(0f, -2.4f), new(2.4f, 0.6f), new(-2.4f, 0.6f), new(3.2f, -1f), new(-3.2f, -1f), new(4.9f, 0f), new(-4.9f, 0f), new(0f, 3.4f)];

    /// <summary>The text's place and size by its own movement, before it makes way for anything.</summary>
    private Vector3 _place;
    private float _scale = 1f;

    private Vector2 _sidestep;
    private bool _isPlaced;

    /// <summary>Numbers belong to the peg or boat that they value, or to the rocket that they count down.</summary>
    private bool IsNumber => _poolType is ObjectPoolManager.PoolType.GameText_Score or ObjectPoolManager.PoolType.GameText_Minecart;

    /// <summary>What the text covers at its full size.</summary>
    private Bounds Taken => Around(_sidestep, room: 0f);

    /// <summary>The same from here to the end of its way; where a text that moves along with something will be, nobody knows.</summary>
    private Bounds Crossed => followTransform is null ? Taken.Including(AtRest().Min).Including(AtRest().Max) : Taken;

    /// <summary>What a close-up enlarges, texts shrink by: they keep their size on the screen.</summary>
    private float CloseUpScale => Host.Service<Painter>().MainCamera is { } camera ? MathF.Min(camera.Size / CameraFXManager.CurrentCameraOrthographicSize, 1f) : 1f;

    /// <summary>A loaded ball is in nobody's way, and the pegs have time until it leaves.</summary>
    private static bool IsBallFlying => Managers.boardManager.state == BoardManager.State.ShotInProgress;

    /// <summary>Whether the text must go: all but numbers do in a close-up, and in the finale those about turns to come.</summary>
    private bool IsOutOfPlace()
    {
        if (IsNumber) return false;
        if (CloseUpScale < CloseUp) return true;
        return Managers.feverManager.IsFeverModeActive() && !staysInFinale
            && (isLasting || _poolType is ObjectPoolManager.PoolType.GameText_FreeBall or ObjectPoolManager.PoolType.GameText_GreenPeg or ObjectPoolManager.PoolType.GameText_PurplePeg);
    }

    /// <summary>Puts a new text where no ball will be soon; false once one comes nevertheless.</summary>
    private bool TryKeepClear()
    {
        if (IsNumber)
        {
            if (!_isPlaced) TakeLine();
            UncoverBall();
            return true;
        }
        if (!_isPlaced)
        {
            _isPlaced = true;
            Vector2 rise = new(_endPosition.X - _startPosition.X, _endPosition.Y - _startPosition.Y);
            float least = float.MaxValue;
            foreach (Vector2 step in Managers.gameTextManager.IsSaid(Node) ? [] : Sidesteps)
            {
                Bounds area = Around(step).Including(Around(step + rise).Max).Including(Around(step + rise).Min);
                if (TroubleIn(area) is var trouble && trouble < least) (least, _sidestep) = (trouble, step);
            }
        }
        if (followTransform is not null && CountIn(Around(_sidestep, room: NearMiss), Managers.gameTextManager.Speaking) > 0) StopFollowing();
        Bounds now = Around(_sidestep);
        if (Managers.gameTextManager.IsTaken(now, Node)) return false;
        // In the finale balls fly everywhere and nobody aims: words that went from all of them would hardly be read.
        if (!IsBallFlying || Managers.feverManager.IsFeverModeActive()) return true;
        foreach (Ball ball in Managers.boardManager.GetBallList())
            if (now.Contains(new Vector2(ball.Node.Position.X, ball.Node.Position.Y))) return false;
        return true;
    }

    /// <summary>
    /// Pegs that are hit at once lie close together, and so do boats that catch at once: their numbers stand above each other,
    /// and beside them once that column is full. Those of a countdown follow each other in one place.
    /// </summary>
    private void TakeLine()
    {
        _isPlaced = true;
        if (followTransform is not null) return;
        Vector2 step = 1.05f * _endScale * _textMesh.DrawnBounds.Size + new Vector2(BetweenNumbers);
        foreach (float column in (ReadOnlySpan<float>)[0f, -1f, 1f])
        {
            for (int line = 0; line < MostLines; line++)
            {
                _sidestep = new Vector2(column, line) * step;
                if (MeetsNumber()) continue;
                // On its way up it would cross those below.
                if (_sidestep != Vector2.Zero) _startPosition = _place = _endPosition;
                return;
            }
        }
        _sidestep = Vector2.Zero;
    }

    /// <summary>What a number covers when it has also risen.</summary>
    private Bounds AtRest(float room = 0f) => Around(_sidestep + new Vector2(_endPosition.X - _place.X, _endPosition.Y - _place.Y), room * CloseUpScale);

    private bool MeetsNumber()
    {
        Bounds area = AtRest(BetweenNumbers);
        return Managers.gameTextManager.Numbers.Exists(other => other != this && other._isPlaced && area.Overlaps(other.AtRest()));
    }

    private bool CoversStillBall()
    {
        Bounds area = Around(_sidestep, BallRoom);
        bool isMomentHeld = Managers.physLibManager.timeStepMultiplier <= 0f;
        return Managers.boardManager.GetBallList()
            .Exists(ball => (isMomentHeld || ball.isLying) && area.Contains(new Vector2(ball.Node.Position.X, ball.Node.Position.Y)));
    }

    /// <summary>
    /// A ball that flies is soon away from its peg's number. One that lies on the peg, or that a great moment stops there,
    /// stays in sight: the number takes the nearest free place above or beside it.
    /// </summary>
    private void UncoverBall()
    {
        if (!CoversStillBall()) return;
        Vector2 covering = _sidestep;
        for (float way = 0.1f; way <= FarthestFromBall; way += 0.1f)
        {
            foreach (Vector2 direction in (ReadOnlySpan<Vector2>)[Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX])
            {
                _sidestep = covering + way * direction;
                if (!CoversStillBall() && !MeetsNumber()) return;
            }
        }
        _sidestep = covering;
    }

    private Bounds Around(Vector2 step, float room = Room)
    {
        float closeUp = CloseUpScale;
        Bounds text = _textMesh.DrawnBounds;
        text = new Bounds(text.Min * _endScale * closeUp, text.Max * _endScale * closeUp);
        Vector2 place = new Vector2(_place.X, _place.Y) + step * closeUp;
        // The view's edges push a text inside, so the area is that of the place where it ends up.
        if (Host.Service<Painter>().MainCamera is { } camera)
        {
            Bounds view = ViewOf(camera);
            place.X = Inside(place.X, view.Min.X - text.Min.X, view.Max.X - text.Max.X);
        }
        return new Bounds(place + text.Min - new Vector2(room), place + text.Max + new Vector2(room));
    }

    /// <summary>How much a text would hide there: other words and numbers, the meters, the tally and the free ball to come, the cannon's mouth, balls on their way, and orange pegs.</summary>
    private float TroubleIn(Bounds area)
    {
        float trouble = 5f * CountIn(area, Managers.gameTextManager.Speaking) + CountIn(area, Managers.gameTextManager.Numbers);
        if (Managers.gameTextManager.IsTaken(area, Node)) trouble += 5f;
        if (area.Max.Y > TopOfBoard) trouble += 2f;
        if (Managers.objectRegistry.playerScoreUI.TallyArea.Overlaps(area)) trouble += 2f;
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        if (cannon.FreeBallArea?.Overlaps(area) == true) trouble += 2f;
        if (area.Contains(new Vector2(cannon.firePoint.Position.X, cannon.firePoint.Position.Y))) trouble += 1f;
        if (!IsBallFlying) return trouble;
        PhysLibManager physics = Managers.physLibManager;
        foreach (Ball ball in Managers.boardManager.GetBallList())
        {
            if (ball.GetPhysShape() is not { } shape) continue;
            var place = new Vector2(shape.GetXPos(), shape.GetYPos());
            var velocity = new Vector2(shape.mvx, shape.mvy);
            for (float time = 0f; time <= SecondsAhead; time += StepAhead)
            {
                float flown = time * physics.timeStepMultiplier;
                if (area.Contains(place + velocity * flown - new Vector2(0f, physics.gravityStrength * flown * flown * 0.5f))) trouble += time == 0f ? BallIsThere : 1f;
            }
        }
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks)
            if (peg.Alive() is not null && !peg.IsTouched() && area.Contains(new Vector2(peg.Node.Position.X, peg.Node.Position.Y))) trouble += 1f;
        return trouble;
    }

    private int CountIn(Bounds area, List<GameTextController> texts)
    {
        int count = 0;
        // Pegs that were hit together lose their numbers together: nobody makes way for what is all but gone.
        foreach (GameTextController other in texts)
            if (other != this && other._timeRemaining > LeavingSeconds && (other._isPlaced || other.IsNumber) && area.Overlaps(other.Crossed)) count++;
        return count;
    }

    private void StepAside()
    {
        float step = Clock.Delta / LeavingSeconds;
        bool isWelcome = !IsOutOfPlace() && TryKeepClear();
        // A text that comes during a close-up would flash up in it.
        _textMesh.Alpha = _isPlaced ? Math.Clamp(_textMesh.Alpha + (isWelcome ? step : -step), 0f, 1f) : 0f;
        Settle();
    }

    /// <summary>Leaves if it stands where something else is about to be told.</summary>
    internal void MakeRoomFor(Bounds area)
    {
        if (area.Overlaps(Taken)) MakeRoom();
    }

    private void MakeRoom()
    {
        if (_timeRemaining <= LeavingSeconds) return;
        _timeRemaining = LeavingSeconds;
        SetFadeOut(LeavingSeconds);
    }

    /// <summary>Keeps the text's size on the screen, and the text inside it, wherever the camera goes.</summary>
    private void Settle()
    {
        if (Host.Service<Painter>().MainCamera is not { } camera) return;
        Bounds view = ViewOf(camera);
        Bounds text = _textMesh.DrawnBounds;
        float closeUp = CloseUpScale;
        float scale = MathF.Min(_scale * closeUp, view.Size.X / MathF.Max(text.Size.X, 0.01f));
        Node.LocalScale = new Vector3(scale, scale, 1f);
        // The text gets the room for its last size from the start, or it would drift while it grows.
        float room = MathF.Max(scale, _endScale * closeUp);
        float lowest = view.Min.Y + (IsNumber ? 0f : MeterHeight * closeUp);
        var place = new Vector3(_place.X + _sidestep.X * closeUp, _place.Y + _sidestep.Y * closeUp, Node.Position.Z);
        // The number of a peg that a close-up leaves out of sight stays there, too.
        Node.Position = IsNumber && !view.Contains(new Vector2(_place.X, _place.Y)) ? place : place with
        {
            X = Inside(place.X, view.Min.X - text.Min.X * room, view.Max.X - text.Max.X * room),
            Y = Inside(place.Y, lowest - text.Min.Y * room, view.Max.Y - text.Max.Y * room),
        };
    }

    /// <summary>Where the text may stand: numbers wherever their peg does, words between the posts.</summary>
    private Bounds ViewOf(Camera camera)
    {
        Bounds view = camera.VisibleBounds;
        return IsNumber ? view : new Bounds(view.Min with { X = MathF.Max(view.Min.X, -HalfBoard) }, view.Max with { X = MathF.Min(view.Max.X, HalfBoard) });
    }

    private static float Inside(float value, float least, float most) => least <= most ? Math.Clamp(value, least, most) : (least + most) * 0.5f;
}
