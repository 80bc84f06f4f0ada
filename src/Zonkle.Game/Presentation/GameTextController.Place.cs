using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>
/// Where a text stands: inside what the camera shows, and as near to the thing that it speaks of as its obstacles allow. It
/// takes its place once; only a number takes another, when a ball comes to lie behind it. Words leave when a ball comes.
/// </summary>
public sealed partial class GameTextController
{
    /// <summary>Below this share of its usual size the camera shows a close-up.</summary>
    private const float CloseUp = 0.9f;

    /// <summary>Half of what stays free between two texts: closer together they would read as one.</summary>
    private const float Rim = 0.15f;

    /// <summary>Height of the fever meter at the window's lower edge.</summary>
    private const float MeterHeight = 1f;

    /// <summary>From the middle of the board to the posts at its sides, beyond which the boosts stand.</summary>
    internal const float HalfBoard = 5f;

    /// <summary>How fast a text goes when a ball comes.</summary>
    private const float LeavingSeconds = 0.12f;

    /// <summary>How fast a number glides to another place.</summary>
    private const float GlideSeconds = 0.07f;

    /// <summary>Where the text's own movement has come to and where it ends, and its size, before it makes way for anything.</summary>
    private Vector3 _place;
    private Vector3 _rest;
    private float _scale = 1f;

    private Vector2 _sidestep;
    private bool _isPlaced;

    /// <summary>What is left of the way from the place that it had before.</summary>
    private Vector2 _glide;

    /// <summary>Numbers belong to the peg or boat that they value, or to the rocket that they count down.</summary>
    private bool IsNumber => _poolType is ObjectPoolManager.PoolType.GameText_Score or ObjectPoolManager.PoolType.GameText_Minecart;

    /// <summary>Whether the text must go: all but numbers do in a close-up, and in the finale those about turns to come.</summary>
    private bool IsOutOfPlace()
    {
        if (IsNumber) return false;
        if (CloseUpScale < CloseUp) return true;
        return Managers.feverManager.IsFeverModeActive() && !staysInFinale
            && (isLasting || _poolType is ObjectPoolManager.PoolType.GameText_FreeBall or ObjectPoolManager.PoolType.GameText_GreenPeg or ObjectPoolManager.PoolType.GameText_PurplePeg);
    }

    /// <summary>Finds a text its place; false when words hide there what must be seen.</summary>
    private bool TryKeepClear()
    {
        if (!_isPlaced) TakePlace();
        Bounds here = Covered(_place, _place).Moved(Aside);
        bool isClear = !MustBeSeen().Any(here.Overlaps);
        if (IsNumber)
        {
            if (isClear || followTransform is not null) return true;
            // A number makes way from where it stands: the free place nearest to its peg may lie beyond the ball.
            Vector2 before = Stand;
            _startPosition = _endPosition = _place = _rest = new Vector3(before, _place.Z);
            _sidestep = Vector2.Zero;
            TakePlace();
            _glide += before - Stand;
            return true;
        }
        if (followTransform is not null && TakenBy(Managers.gameTextManager.Speaking).Any(here.Overlaps)) StopFollowing();
        return isClear;
    }

    private void TakePlace()
    {
        // Numbers belong to their pegs, and choose before words do.
        if (!IsNumber)
            foreach (GameTextController number in Managers.gameTextManager.Numbers)
                if (!number._isPlaced) number.TakePlace();
        _isPlaced = true;
        // What is said in the middle stays there, and the numbers of a countdown follow each other in one place.
        if (Managers.gameTextManager.IsSaid(Node) || (IsNumber && followTransform is not null)) return;

        // On its way up a number would cross those that stand there.
        if (IsNumber && Obstacles().Any(obstacle => obstacle.Areas.Any(Taken.Overlaps))) _startPosition = _endPosition = _place = _rest;
        _sidestep = Sidestep.Find(Way, View, CloseUpScale, Obstacles());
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

    // What it covers

    private Camera Camera => Host.Service<Painter>().MainCamera!;

    /// <summary>What a close-up enlarges, texts shrink by: they keep their size on the screen.</summary>
    private float CloseUpScale => MathF.Min(Camera.Size / CameraFXManager.CurrentCameraOrthographicSize, 1f);

    /// <summary>
    /// Where the text may stand: words between the posts and above the fever meter, numbers wherever their peg does. That of a
    /// peg that a close-up leaves out of sight stays there, too.
    /// </summary>
    private Bounds View
    {
        get
        {
            Bounds view = Camera.VisibleBounds;
            if (!IsNumber) return view.Common(new Bounds(new Vector2(-HalfBoard, view.Min.Y + MeterHeight), new Vector2(HalfBoard, view.Max.Y)));
            return view.Contains(_place.AsVector2()) ? view : new Bounds(new Vector2(float.MinValue), new Vector2(float.MaxValue));
        }
    }

    /// <summary>What the text covers from here to its rest.</summary>
    private Bounds Taken => Way.Moved(Aside);

    /// <summary>All that lies lower than the text.</summary>
    private Bounds Below => new(new Vector2(float.MinValue), new Vector2(float.MaxValue, Taken.Min.Y - 0.01f));

    /// <summary>The same if it stepped aside for nothing, not even for the view's edges.</summary>
    private Bounds Way => Covered(_place, _rest);

    private Vector2 Aside => Sidestep.Inside(View, Way, _sidestep * CloseUpScale);

    private Vector2 Stand => _place.AsVector2() + Aside;

    /// <summary>With the text's full size, or it would drift while it grows.</summary>
    private Bounds Covered(Vector3 start, Vector3 end)
    {
        Bounds text = Letters;
        float size = Fitting(_endScale);
        return new Bounds(Vector3.Min(start, end).AsVector2() + text.Min * size, Vector3.Max(start, end).AsVector2() + text.Max * size);
    }

    /// <summary>The text with its rim at a scale of 1, in world units.</summary>
    private Bounds Letters
    {
        get
        {
            Bounds text = _textMesh.DrawnBounds;
            float unit = Node.Parent?.WorldScale.X ?? 1f;
            return new Bounds((text.Min - new Vector2(Rim)) * unit, (text.Max + new Vector2(Rim)) * unit);
        }
    }

    private float Fitting(float scale) => MathF.Min(scale * CloseUpScale, View.Size.X / Letters.Size.X);

    /// <summary>Keeps the text's size on the screen, and the text inside it, wherever the camera goes.</summary>
    private void Settle()
    {
        float scale = Fitting(_scale);
        Node.LocalScale = new Vector3(scale, scale, 1f);
        Node.Position = new Vector3(Stand + _glide, Node.Position.Z);
    }
}
