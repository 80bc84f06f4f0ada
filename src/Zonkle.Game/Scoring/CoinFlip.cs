using Zonkle.Engine.Particles;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Scoring;

/// <summary>The coin that decides: whether a total miss costs a ball, or who begins a duel.</summary>
public sealed class CoinFlip : Component, ABTestable
{
    public const float MinCoinFlipSuccessRate = 0f;

    private float _timeRemaining;
    private bool _spinning;
    private bool _outcome;
    private bool _firstFlip = true;
    private Node _positiveFace = null!;
    private Node _negativeFace = null!;

    // Settings

    public Node freeBallSprite = null!;
    public Node noBallSprite = null!;
    public Node yourTurnSprite = null!;
    public Node theirTurnSprite = null!;
    public Node? textPlacement;

    /// <summary>A single particle that darkens the board while the coin is there. It hangs beside the coin, since it fades when the coin is gone.</summary>
    public ParticleSystem? veil;

    /// <summary>Turns a second.</summary>
    [Within(0.1, 20)]
    public float spinSpeed = 2.5f;

    [Within(0.1, 10)]
    public float spinTime = 1.6f;

    /// <summary>Seconds that the outcome stays.</summary>
    [Within(0, 10)]
    public float postSpinTime = 0.9f;

    /// <summary>The chance to win while balls are left.</summary>
    [Within(0, 1)]
    public float successRate = 0.5f;

    [Within(0, 1)]
    public float successRateZeroBalls = 0.5f;

    public bool alwaysWinFirstFlip = true;

    // State

    public Action<bool>? onCompleteCallback { get; set; }

    public Func<float> outcomeProbabilityCallback { get; set; } = static () => 0f;

    // Life cycle

    public override void OnCreate()
    {
        outcomeProbabilityCallback = () => Managers.boardManager.ballCount <= 0 ? successRateZeroBalls : successRate;
        SharedManagers.abTestManager.RegisterTestable(this);
    }

    public override void OnStart()
    {
        if (_timeRemaining <= 0f) Node.SetActive(false);
    }

    public override void OnUpdate()
    {
        if (_timeRemaining <= 0f) return;
        _timeRemaining -= Clock.Delta;
        if (_spinning) Node.Rotate(new Vector3(0f, spinSpeed * 360f * Clock.Delta, 0f));
        ShowFacingSide();
        if (_timeRemaining > 0f) return;
        if (_spinning) ShowOutcome();
        else Complete();
    }

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    // Actions

    /// <summary>Flips for a free ball, or for the first turn of a duel. The outcome is settled now, and shown when the coin has stopped.</summary>
    public void Activate(bool freeBallFlip)
    {
        Node.SetActive(true);
        Managers.soundManager.CoinFlipStart();
        veil?.Play();
        (_positiveFace, _negativeFace) = freeBallFlip ? (freeBallSprite, noBallSprite) : (yourTurnSprite, theirTurnSprite);
        foreach (Node face in (ReadOnlySpan<Node>)[freeBallSprite, noBallSprite, yourTurnSprite, theirTurnSprite]) face.SetActive(false);

        Node.LocalPosition = new Vector3(0f, 0f, Node.LocalPosition.Z);
        Node.LocalEuler = Vector3.Zero;
        _positiveFace.LocalEuler = new Vector3(0f, 180f, 0f);
        _spinning = true;
        _timeRemaining = spinTime;
        // It is drawn once before its first update.
        ShowFacingSide();
        if (alwaysWinFirstFlip && _firstFlip)
        {
            _outcome = true;
            _firstFlip = false;
        }
        else
        {
            _outcome = Random.Value < outcomeProbabilityCallback();
        }
    }

    private void ShowOutcome()
    {
        _spinning = false;
        _timeRemaining = postSpinTime;
        Node.LocalEuler = Vector3.Zero;
        Managers.soundManager.CoinFlipOutcome(_outcome);
        _positiveFace.SetActive(_outcome);
        _negativeFace.SetActive(!_outcome);
        if (_outcome) _positiveFace.LocalEuler = Vector3.Zero;
        Node.Pop(_outcome ? 0.6f : -0.3f, 0.6f);
        if (_timeRemaining <= 0f) Complete();
    }

    private void Complete()
    {
        Node.SetActive(false);
        onCompleteCallback?.Invoke(_outcome);
    }

    /// <summary>The two faces lie back to back: only the one towards the player is seen.</summary>
    private void ShowFacingSide()
    {
        if (!_spinning) return;
        bool isTurned = Node.LocalEuler.Y is > 90f and < 270f;
        _positiveFace.SetActive(isTurned);
        _negativeFace.SetActive(!isTurned);
    }

    // Tests of settings

    /// <summary>Null stands for the current level.</summary>
    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue("coin_flip_success_rate", out string? rate))
            ABTestManager.TryConvertValueAbsolute(rate, ref successRate, MinCoinFlipSuccessRate);
        if (variables.TryGetValue("coin_flip_success_rate_zero_balls", out string? rateZeroBalls))
            ABTestManager.TryConvertValueAbsolute(rateZeroBalls, ref successRateZeroBalls, MinCoinFlipSuccessRate);
    }
}
