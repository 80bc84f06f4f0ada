using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>One floating text: it moves, swells and fades, and returns itself to its pool.</summary>
public sealed class GameTextController : Component
{
    /// <summary>Half of what stays free between two texts.</summary>
    private static readonly Vector2 Rim = new(0.15f);

    /// <summary>Ways to a free place, the shortest first: up to 6 units to either side, 4 up and 2 down, in tenths.</summary>
    private static readonly Vector2[] Steps =
        [.. Enumerable.Range(0, 121 * 61).Select(static i => new Vector2(i % 121 - 60, 40 - i / 121) * 0.1f).OrderBy(static step => step.LengthSquared())];

    private TextRenderer _textMesh = null!;
    private string _poolType = ObjectPoolManager.PoolType.Unknown;
    private float _displayTime;
    private float _timeRemaining;
    private float _originalZ;

    private bool _tweenPosition;
    private Vector3 _startPosition;
    private Vector3 _endPosition;
    private float _positionSpeed = 1f;
    private float _positionTimeRemaining;

    /// <summary>From the text's own place to a free one beside it; null until both are known.</summary>
    private Vector2? _aside;

    private float _startScale = 1f;
    private float _endScale = 1f;
    private float _scaleSpeed = 1f;
    private float _scaleTimeRemaining;
    private TweenHelper? _fadeOut;

    public float initialScale { get; private set; } = 1f;

    /// <summary>A text with a position tween moves along with this node.</summary>
    public Node? followTransform { get; set; }

    private Bounds Screen => Host.Service<Painter>().MainCamera!.VisibleBounds;

    /// <summary>What the text covers from now on, at its full size.</summary>
    private Bounds Covered
    {
        get
        {
            Bounds text = _textMesh.DrawnBounds;
            float scale = _endScale * (Node.Parent?.WorldScale.X ?? 1f);
            Vector2 here = Node.Position.AsVector2(), way = (_endPosition - _startPosition).AsVector2() * (1f - Eased(MathF.Max(_positionTimeRemaining, 0f)));
            var now = new Bounds(here + (text.Min - Rim) * scale, here + (text.Max + Rim) * scale);
            return now.Including(now.Moved(way));
        }
    }

    /// <summary>Counts how often the text was handed out or given back.</summary>
    internal int Turn { get; private set; }

    public override void OnCreate() => _textMesh = Node.Require<TextRenderer>();

    public override void OnUpdate()
    {
        _timeRemaining -= Clock.Delta;
        if (_timeRemaining <= 0f)
        {
            Deactivate();
            return;
        }
        if (_tweenPosition) TweenPosition();
        TweenScale();
    }

    /// <summary>Two texts in one place couldn't be read: the later one stands beside those that are there already. Only the numbers of a countdown share theirs.</summary>
    public override void OnLateUpdate()
    {
        if (_aside is not null || _poolType == ObjectPoolManager.PoolType.GameText_Minecart) return;
        Bounds area = Covered, screen = Screen;
        Bounds[] taken = [.. Managers.gameTextManager.Shown.Where(static text => text._aside is not null).Select(static text => text.Covered)];
        _aside = Array.Find(Steps, step => area.Moved(step) is var there && screen.Contains(there.Min) && screen.Contains(there.Max) && !taken.Any(there.Overlaps));
        Node.Position += new Vector3(_aside.Value, 0f);
    }

    // Actions

    public void Activate(string text, Vector3 position, float displayTime, string poolType)
    {
        Turn++;
        initialScale = Node.LocalScale.X;
        _poolType = poolType;
        followTransform = null;
        _aside = null;
        _displayTime = _timeRemaining = _positionTimeRemaining = _scaleTimeRemaining = displayTime;
        Node.SetActive(true);
        Managers.gameTextManager.Shown.Add(this);
        _originalZ = Node.Position.Z;
        _textMesh.Alpha = 1f;
        _textMesh.Text = text;
        SetScaleTween(initialScale, initialScale, 1f);
        SetPositionTween(position, position, 1f);
        _tweenPosition = false;
    }

    /// <summary>Returns the text to its pool, also before its time is up.</summary>
    public void Deactivate()
    {
        if (_poolType == ObjectPoolManager.PoolType.Unknown) return;
        Turn++;
        Managers.gameTextManager.Shown.Remove(this);
        // The fade would go on with the pool's next user.
        _fadeOut?.Cancel(revertToInitialValue: false);
        Node.LocalScale = new Vector3(initialScale, initialScale, 1f);
        ForceZCoordinate(_originalZ);
        Managers.objectPoolManager.PutObject(_poolType, Node);
        _poolType = ObjectPoolManager.PoolType.Unknown;
    }

    /// <summary>Moves from one place to another; a speed of 2 takes half the display time.</summary>
    public void SetPositionTween(Vector3 startPosition, Vector3 endPosition, float speed)
    {
        _startPosition = startPosition;
        _endPosition = endPosition;
        _positionSpeed = speed;
        _tweenPosition = true;
        MoveTo(startPosition);
        EnsureTextWithinScreen(startPosition);
    }

    public void SetScaleTween(float startScale, float endScale, float speed)
    {
        _startScale = startScale;
        _endScale = endScale;
        _scaleSpeed = speed;
        Node.LocalScale = new Vector3(startScale, startScale, 1f);
    }

    public void SetFadeOut(float duration) => _fadeOut = Managers.effectManager.FadeTextMesh(_textMesh, duration);

    public void ForceZCoordinate(float z) => Node.Position = Node.Position with { Z = z };

    /// <summary>A text that the screen's edge would cut stands beside it, and moves straight up or down there.</summary>
    private void EnsureTextWithinScreen(Vector3 position)
    {
        float x = WithinScreen(position.X);
        if (x == position.X) return;
        _startPosition.X = _endPosition.X = position.X = x;
        MoveTo(position);
    }

    private float WithinScreen(float x)
    {
        Bounds screen = Screen;
        float halfWidth = _textMesh.WorldBounds!.Value.Size.X * 0.5f;
        return halfWidth > screen.Max.X - x ? screen.Max.X - halfWidth : MathF.Max(x, screen.Min.X + halfWidth);
    }

    private void TweenPosition()
    {
        _positionTimeRemaining -= Clock.Delta * _positionSpeed;
        if (_positionTimeRemaining <= 0f) return;
        Vector3 start = followTransform.Alive()?.Position ?? _startPosition;
        // The bucket goes closer to the edge than its text can.
        if (followTransform is not null) start.X = WithinScreen(start.X);
        MoveTo(start + (_endPosition - _startPosition) * Eased(_positionTimeRemaining));
    }

    private void TweenScale()
    {
        _scaleTimeRemaining = MathF.Max(_scaleTimeRemaining - Clock.Delta * _scaleSpeed, 0f);
        float scale = float.Lerp(_startScale, _endScale, Eased(_scaleTimeRemaining));
        Node.LocalScale = new Vector3(scale, scale, 1f);
    }

    private void MoveTo(Vector3 place) => Node.Position = new Vector3(place.AsVector2() + _aside.GetValueOrDefault(), Node.Position.Z);

    private float Eased(float timeRemaining) => MathF.Sin((1f - timeRemaining / _displayTime) * MathF.PI / 2f);
}
