namespace Zonkle.Game.Presentation;

/// <summary>
/// Where a text stands: beside its own movement, one step aside that keeps it clear of its obstacles all the way. The step is
/// chosen once. What the obstacles are, and what happens when one comes later, each kind of text decides for itself.
/// </summary>
public abstract partial class GameTextController
{
    /// <summary>Below this share of its usual size the camera shows a close-up.</summary>
    private const float CloseUp = 0.9f;

    /// <summary>Half of what stays free between two texts: closer together they would read as one.</summary>
    private const float Rim = 0.15f;

    /// <summary>How fast a text goes that is in the way.</summary>
    private const float LeavingSeconds = 0.12f;

    /// <summary>How fast a text glides to another place.</summary>
    private const float GlideSeconds = 0.07f;

    /// <summary>The step aside. There is none before the text takes its place.</summary>
    private Vector2? _sidestep;

    /// <summary>What is left of the way from where it stood before.</summary>
    private Vector2 _glide;

    /// <summary>Where the text's own movement has come to.</summary>
    protected Vector3 Here { get; private set; }

    /// <summary>Where that movement ends.</summary>
    protected Vector3 Rest { get; private set; }

    internal bool IsPlaced => _sidestep is not null;

    protected bool IsCloseUp => CloseUpScale < CloseUp;

    /// <summary>What the text keeps off when it takes its place, the most important first.</summary>
    protected abstract Obstacle[] Obstacles { get; }

    /// <summary>What the text covers now.</summary>
    protected Bounds Covered => AreaOf(Here, Here).Moved(Aside);

    /// <summary>What it covers from now to its end.</summary>
    protected Bounds Taken => AreaOf(Here, Rest).Moved(Aside);

    /// <summary>All that lies lower than the text.</summary>
    protected Bounds Below => new(new Vector2(float.MinValue), new Vector2(float.MaxValue, Taken.Min.Y - 0.01f));

    private Vector2 Aside => Sidestep.Inside(Room, AreaOf(Here, Rest), _sidestep.GetValueOrDefault() * CloseUpScale);

    private Vector2 Stand => Here.AsVector2() + Aside;

    private Bounds Room => RoomIn(Camera.VisibleBounds);

    private Camera Camera => Host.Service<Painter>().MainCamera!;

    /// <summary>What a close-up enlarges, texts shrink by: they keep their size on the screen.</summary>
    private float CloseUpScale => MathF.Min(Camera.Size / CameraFXManager.CurrentCameraOrthographicSize, 1f);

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

    /// <summary>Where the text may stand in what the camera shows.</summary>
    protected abstract Bounds RoomIn(Bounds view);

    internal virtual void TakePlace() => _sidestep = Sidestep.Find(AreaOf(Here, Rest), Room, CloseUpScale, Obstacles);

    /// <summary>Ends the text's own movement there, and gives up its step aside.</summary>
    protected void StandAt(Vector3 place)
    {
        _startPosition = _endPosition = Here = Rest = place;
        _sidestep = null;
    }

    /// <summary>Glides to another place. The search begins where the text stands: the place nearest to its peg may lie beyond the ball.</summary>
    protected void MakeWay()
    {
        Vector2 before = Stand;
        StandAt(new Vector3(before, Here.Z));
        TakePlace();
        _glide += before - Stand;
    }

    protected void Leave()
    {
        if (_timeRemaining <= LeavingSeconds) return;
        _timeRemaining = LeavingSeconds;
        SetFadeOut(LeavingSeconds);
    }

    /// <summary>Goes a step towards being seen or hidden. A text without a place would flash up.</summary>
    protected void ShowOrHide(bool isWelcome)
    {
        float step = Clock.Delta / LeavingSeconds;
        _textMesh.Alpha = IsPlaced ? Math.Clamp(_textMesh.Alpha + (isWelcome ? step : -step), 0f, 1f) : 0f;
        Settle();
    }

    /// <summary>Keeps the text's size on the screen, and the text inside it, wherever the camera goes.</summary>
    protected void Settle()
    {
        float scale = Fitting(_scale);
        Node.LocalScale = new Vector3(scale, scale, 1f);
        Node.Position = new Vector3(Stand + _glide, Node.Position.Z);
    }

    /// <summary>What other texts take. Pegs that were hit together lose their numbers together: nobody makes way for what is all but gone.</summary>
    protected IEnumerable<Bounds> TakenBy<T>() where T : GameTextController =>
        Managers.gameTextManager.Shown.OfType<T>().Where(text => text != this && text.IsPlaced && text._timeRemaining > LeavingSeconds).Select(static text => text.Taken);

    /// <summary>Room for a ball or a peg, or for something wider.</summary>
    protected static Bounds Around(Vector3 place, float width = 0.35f) => Bounds.Around(place.AsVector2(), new Vector2(width));

    /// <summary>What the text covers on a way, at its full size: else it would drift while it grows.</summary>
    private Bounds AreaOf(Vector3 start, Vector3 end)
    {
        Bounds text = Letters;
        float size = Fitting(_endScale);
        return new Bounds(Vector3.Min(start, end).AsVector2() + text.Min * size, Vector3.Max(start, end).AsVector2() + text.Max * size);
    }

    private float Fitting(float scale) => MathF.Min(scale * CloseUpScale, Room.Size.X / Letters.Size.X);
}
