using Zonkle.Engine.Animation;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Duels;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Meters;

namespace Zonkle.Game.Board.Cannon;

/// <summary>What the cannon wears: the Master's frame and cover, the power's counter, the free-ball text.</summary>
public sealed partial class Shooter
{
    private const string FreeBallTextTween = "freeBallTextTween";
    private const string SceneWithoutMaster = "level000";

    /// <summary>Height of the seat below the cover. At zero the Master's bones couldn't be laid out.</summary>
    private const float Ducked = 0.00001f;

    // Settings

    /// <summary>Whose turn it is in a duel.</summary>
    public Node? masterFrame;
    public Node? bossFrame;

    /// <summary>Slides off the Master when the board is revealed, and back on at the end.</summary>
    public SpriteRenderer? masterCover;
    public float masterCoverTweenTime = 0.6f;
    public Ease masterCoverOpenTweenEaseType = Ease.InOutQuad;
    public Ease masterCoverCloseTweenEaseType = Ease.OutQuad;

    /// <summary>Ducks below the cover with the Master in it, so that no paw or tusk sticks out.</summary>
    public Node? masterSeat;

    /// <summary>Turns left of the Master's power.</summary>
    public TextRenderer? masterPowerCounter;

    public TextRenderer? freeBallText;

    [Within(0.05, 10)]
    public float freeBallTextTime = 1.5f;

    /// <summary>How far the text rises.</summary>
    public float freeBallTextTweenY = 1f;

    // State

    private FreeBallMeter? _freeBallMeter;
    private float _masterCoverOffset;
    private int _freeBallTextCounter;
    private Vector3 _freeBallTextInitialPosition;

    private void StartDressing()
    {
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.OnMasterPowerActivate += OnMasterPowerActivate;
        powers.OnMasterPowerDeactivate += OnMasterPowerDeactivate;
        powers.OnMasterChanged += OnMasterChanged;
        Managers.boardManager.OnStateChanged += UpdateMasterCover;
        Managers.boardManager.OnShotFinished += OnShotFinished;
        _freeBallMeter = Host.Scenes.Root.GetBelow<FreeBallMeter>(includeInactive: true);
        if (masterSeat is not null) masterSeat.LocalScale = masterSeat.LocalScale with { Y = Ducked };
        if (freeBallText is not null) _freeBallTextInitialPosition = freeBallText.Node.LocalPosition;
        OnMasterChanged();
    }

    private void EndDressing()
    {
        MasterPowersManager powers = Managers.masterPowersManager;
        powers.OnMasterPowerActivate -= OnMasterPowerActivate;
        powers.OnMasterPowerDeactivate -= OnMasterPowerDeactivate;
        powers.OnMasterChanged -= OnMasterChanged;
        Managers.boardManager.OnStateChanged -= UpdateMasterCover;
        Managers.boardManager.OnShotFinished -= OnShotFinished;
    }

    // The power

    /// <summary>Shows the turns left, and returns them.</summary>
    public int UpdateMasterPowerCounter()
    {
        if (masterPowerCounter is null) return 0;
        int turns = Managers.masterPowersManager.currentMasterPower?.turnsLeftWithMasterPower ?? 0;
        masterPowerCounter.Text = turns.ToString();
        return turns;
    }

    /// <summary>Another look for all balls in the tube, the tube itself and the badge with the power's turns.</summary>
    public void DressBalls(string ballSprite, Template? effectOnEachBall, string tubeSprite, string counterSprite)
    {
        foreach (Node icon in balls)
        {
            icon.Require<SpriteRenderer>().Sprite = ballSprite;
            effectOnEachBall?.Instantiate(icon, icon.Position);
        }
        if (balls is [var first, ..]) first.Parent!.Require<SpriteRenderer>().Sprite = tubeSprite;
        if (masterPowerCounter is not null) masterPowerCounter.Node.Parent!.Require<SpriteRenderer>().Sprite = counterSprite;
    }

    private void OnMasterPowerActivate()
    {
        string clip = Managers.masterPowersManager.currentMasterPower?.customShooterClipName ?? "";
        if (clip.Length > 0 && Managers.objectRegistry.primaryShooter == this)
            SetClips(cannonAnimator.GetClip(clip), cannonAnimatorFront?.GetClip(clip + "Front"));
        if (UpdateMasterPowerCounter() > 0) ShowCounter(true);
    }

    private void OnMasterPowerDeactivate()
    {
        SetClips(cannonAnimator.GetClip(cannonAnimator.DefaultClip), cannonAnimatorFront?.GetClip(cannonAnimatorFront.DefaultClip));
        ShowCounter(false);
    }

    private void SetClips(SpriteClip body, SpriteClip? front)
    {
        if (_animationClip == body && _animationClipFront == front) return;
        _animationClip = body;
        _animationClipFront = front;
        ShowFirstFrame(cannonAnimator, body);
        if (front is not null) ShowFirstFrame(cannonAnimatorFront!, front);

        static void ShowFirstFrame(SpriteAnimator animator, SpriteClip clip)
        {
            animator.Play(clip);
            animator.StopAndResetFrame();
        }
    }

    /// <summary>Shows or hides the number together with its badge.</summary>
    private void ShowCounter(bool isShown) => masterPowerCounter?.Node.Parent!.SetActive(isShown);

    private void OnShotFinished(Ball ball, bool ballInBucket, bool coinFlipShot) => UpdateMasterPowerCounter();

    // The Master

    /// <summary>The character takes part in what happens on the board.</summary>
    public void PlayReactionAnimation(CharacterAnimation.State animationState)
    {
        MasterPowersManager powers = Managers.masterPowersManager;
        if (powers.currentMasterPower?.IsActive() == true || powers.defaultMasterPowerID == MasterPowersManager.MasterPowerID.NONE) return;
        character?.PlayAnimationState(animationState, false);
    }

    private void OnMasterChanged()
    {
        UpdateMasterFrame();
        UpdateMasterPowerCounter();
    }

    public void UpdateMasterFrame()
    {
        if (masterFrame is null || bossFrame is null) return;
        BossBattleManager duel = Managers.bossBattleManager;
        bossFrame.SetActive(duel.isBossControllingShooter);
        masterFrame.SetActive(duel is { isBossBattleActive: true, isBossControllingShooter: false });
    }

    private void UpdateMasterCover(BoardManager.State newState)
    {
        if (masterCover is not { Node: { } cover }) return;
        if (newState == BoardManager.State.LevelFinished)
        {
            cover.SetActive(true);
            cover.TweenValue(_masterCoverOffset, 0f, masterCoverTweenTime, MoveCover).Eased(masterCoverCloseTweenEaseType);
            StretchSeat(Ducked, masterCoverCloseTweenEaseType);
        }
        else if (newState == BoardManager.State.RevealBoard && Host.Scenes.CurrentName != SceneWithoutMaster
            && !(Managers.boardManager.stageRemixParams.isStageRemixLevel && Managers.masterPowersManager.currentMasterPowerID == MasterPowersManager.MasterPowerID.NONE))
        {
            // The slot machine may have taken the cover off already. Switched off, it would slide only when it is back, at the level's end.
            if (!cover.ActiveSelf) MoveCover(-1f);
            else cover.TweenValue(_masterCoverOffset, -1f, masterCoverTweenTime, MoveCover).Eased(masterCoverOpenTweenEaseType)
                .OnComplete(() => cover.SetActive(false));
            StretchSeat(1f, Ease.OutBack);
        }
    }

    private void StretchSeat(float height, Ease ease) =>
        masterSeat?.TweenScaleTo(masterSeat.LocalScale with { Y = height }, masterCoverTweenTime).Eased(ease);

    /// <summary>Sinks the cover into the turret, by a share of its height from 0 to -1.</summary>
    private void MoveCover(float offset)
    {
        SpriteRenderer cover = masterCover!;
        cover.Node.LocalPosition += new Vector3(0f, (offset - _masterCoverOffset) * cover.LocalBounds.Size.Y, 0f);
        cover.FillDirection = FillDirection.FromTop;
        cover.Fill = Math.Clamp(1f + offset, 0f, 1f);
        _masterCoverOffset = offset;
    }

    // Free balls

    /// <summary>Floats a text up from the cannon for a ball that a score earned.</summary>
    public void ShowFreeBallText(int freeBallScoreThresholdPassed)
    {
        if (freeBallScoreThresholdPassed <= 0 || freeBallText is not { } text) return;
        _freeBallTextCounter++;
        text.Node.SetActive(true);
        _freeBallMeter?.UpdateText(true, freeBallScoreThresholdPassed);
        text.Text = SharedManagers.localizationManager.GetLocalizedString("FreeBallText");
        text.Node.StopTweens(FreeBallTextTween);
        text.Node.TweenValue(0f, 1f, freeBallTextTime, RiseAndFade).Eased(Ease.Linear).Named(FreeBallTextTween);
        this.InvokeAsync(freeBallTextTime, () =>
        {
            if (--_freeBallTextCounter > 0) return;
            text.Node.SetActive(false);
            _freeBallMeter?.UpdateText(false);
        });

        void RiseAndFade(float part)
        {
            text.Node.LocalPosition = _freeBallTextInitialPosition + new Vector3(0f, freeBallTextTweenY * part, 0f);
            text.Alpha = 1f - part;
        }
    }
}
