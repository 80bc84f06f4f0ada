using Zonkle.Game.Board.Pools;

namespace Zonkle.Game.Presentation;

/// <summary>One floating text: it moves, swells and fades, stands clear of others, and returns itself to its pool.</summary>
public abstract partial class GameTextController : Component
{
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

    private float _scale = 1f;
    private float _startScale = 1f;
    private float _endScale = 1f;
    private float _scaleSpeed = 1f;
    private float _scaleTimeRemaining;
    private TweenHelper? _fadeOut;

    public float initialScale { get; private set; } = 1f;

    /// <summary>A text with a position tween moves along with this node.</summary>
    public Node? followTransform { get; set; }

    /// <summary>The text stays until it is removed: when it has to make room, it only hides for a while.</summary>
    public bool isLasting { get; set; }

    /// <summary>Tells what a shot has won. The finale takes away only what tells of turns to come.</summary>
    public bool staysInFinale { get; set; }

    protected string Kind => _poolType;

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
        _glide *= MathF.Max(1f - Clock.RealDelta / GlideSeconds, 0f);
    }

    // Actions

    public void Activate(string text, Vector3 position, float displayTime, string poolType)
    {
        Turn++;
        initialScale = Node.LocalScale.X;
        _poolType = poolType;
        followTransform = null;
        isLasting = staysInFinale = false;
        _displayTime = _timeRemaining = _positionTimeRemaining = _scaleTimeRemaining = displayTime;
        StandAt(position);
        _glide = Vector2.Zero;
        _tweenPosition = false;
        _positionSpeed = 1f;
        Node.SetActive(true);
        Managers.gameTextManager.Shown.Add(this);
        _originalZ = Node.Position.Z;
        _textMesh.Alpha = 1f;
        _textMesh.Text = text;
        SetScaleTween(initialScale, initialScale, 1f);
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
        Node.Position = Node.Position with { Z = _originalZ };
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
        Here = startPosition;
        Rest = endPosition;
        Settle();
    }

    public void SetScaleTween(float startScale, float endScale, float speed)
    {
        _startScale = startScale;
        _endScale = endScale;
        _scaleSpeed = speed;
        _scale = startScale;
        Settle();
    }

    public void SetFadeOut(float duration) => _fadeOut = Managers.effectManager.FadeTextMesh(_textMesh, duration);

    public void ForceZCoordinate(float z) => Node.Position = Node.Position with { Z = z };

    private void TweenPosition()
    {
        _positionTimeRemaining -= Clock.Delta * _positionSpeed;
        if (_positionTimeRemaining <= 0f) return;
        Vector3 start = followTransform.Alive()?.Position ?? _startPosition;
        Rest = start + _endPosition - _startPosition;
        Here = Vector3.Lerp(start, Rest, Eased(_positionTimeRemaining));
    }

    /// <summary>The text goes on alone from where it has come to.</summary>
    protected void StopFollowing()
    {
        _startPosition += Rest - _endPosition;
        _endPosition = Rest;
        followTransform = null;
    }

    private void TweenScale()
    {
        _scaleTimeRemaining = MathF.Max(_scaleTimeRemaining - Clock.Delta * _scaleSpeed, 0f);
        _scale = float.Lerp(_startScale, _endScale, Eased(_scaleTimeRemaining));
    }

    private float Eased(float timeRemaining) => MathF.Sin((1f - timeRemaining / _displayTime) * MathF.PI / 2f);
}
