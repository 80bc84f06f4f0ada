using Zonkle.Engine.Tweens;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Presentation;

/// <summary>
/// A string of lamps that takes the Fever meter's place in the finale. Every ball in a boat lights one; when the last
/// ball is gone the others follow, one after the other.
/// </summary>
public sealed class FeverLamps : Component
{
    private readonly List<Node> _lamps = [];
    private int _litCount;

    // Settings

    /// <summary>Slides in with its lamps, while this node and its confetti above the window stay where they are.</summary>
    public Node lampString = null!;

    /// <summary>An unlit lamp, hung up at its origin, whose first child is its light.</summary>
    public Template lampTemplate = null!;

    [Within(1, 50)]
    public int count = 11;

    /// <summary>From the first lamp to the last.</summary>
    public float width = 9.6f;

    /// <summary>How far they slide in from below the reference screen, and in how many seconds.</summary>
    public float slideDistance = 1.8f;

    [Within(0.01, 10)]
    public float slideTime = 0.7f;

    [Within(0, 5)]
    public float lightInterval = 0.11f;

    /// <summary>Degrees to either side, and swings a second.</summary>
    public float swingAngle = 5f;
    public float swingFrequency = 0.45f;

    // Life cycle

    public override void OnStart()
    {
        for (int i = 0; i < count; i++)
        {
            Node lamp = lampTemplate.Instantiate(lampString);
            lamp.LocalPosition = new Vector3(width * (i / MathF.Max(count - 1f, 1f) - 0.5f), 0f, -0.01f);
            lamp.Children[0].SetActive(false);
            _lamps.Add(lamp);
        }
        Managers.feverManager.OnFeverStateChanged += OnFeverStateChanged;
        Managers.objectRegistry.bonusBuckets.OnBallEntersBucket += (_, _) => LightNext();
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Node.SetActive(false);
    }

    public override void OnUpdate()
    {
        for (int i = 0; i < _lamps.Count; i++)
            _lamps[i].LocalAngle = swingAngle * MathF.Sin(MathF.Tau * Clock.Phase(1f / swingFrequency) + i * 0.9f);
    }

    // Handlers

    private void OnFeverStateChanged(FeverManager.State state)
    {
        if (state != FeverManager.State.FeverZoomOut || Node.ActiveSelf) return;
        Node.SetActive(true);
        lampString.LocalPosition = new Vector3(0f, -slideDistance - CameraFXManager.BeyondBoard, 0f);
        // The lamps wait until the camera has moved back: meanwhile the boats and their numbers rise through their place.
        lampString.TweenMoveTo(Vector3.Zero, slideTime).After(Managers.feverManager.feverZoomOutTime).Eased(Ease.OutBack);
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state == BoardManager.State.ShotComplete && Node.ActiveSelf) StartTask(LightAll());
    }

    private IEnumerator<Wait> LightAll()
    {
        while (_litCount < _lamps.Count)
        {
            LightNext();
            yield return Wait.Seconds(lightInterval);
        }
    }

    private void LightNext()
    {
        if (_litCount >= _lamps.Count) return;
        Node lamp = _lamps[_litCount++];
        lamp.Children[0].SetActive(true);
        lamp.Pop(0.5f, 0.6f);
    }
}
