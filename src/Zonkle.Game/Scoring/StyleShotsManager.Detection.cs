/*
 * Turns events of pegs, balls and the bucket into style shots. OnStart subscribes the handlers;
 * they update counters and run checks, and a check that succeeds scores through Award or
 * AddStyleShot and then asks for a picture, a flame or a choreography. In fever mode, the finale,
 * peg touches skip the usual checks and only green pegs can score. The counters live for different
 * spans: OnStateChanged restarts the orange count at each change of state and closes the shot's
 * catch and green counts at ShotComplete, while OnShotSetup clears the flags of effects already
 * seen in a shot.
 */
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Scoring;

/// <summary>Recognises style shots by what the balls have just touched. Each award stands in the order in which it is looked for.</summary>
public sealed partial class StyleShotsManager
{
    /// <summary>How many sails the boats have. Once all are lit, their letters spell "FEVER".</summary>
    private const int BucketTwompThreshold = 5;

    private const int AlreadyAwarded = -1;

    /// <summary>Seconds until the picture of a style shot that comes with the finale, whose own show goes first.</summary>
    private const float LatePicture = 2f;

    private const float BucketPictureTime = 2f;

    // State

    private readonly List<Peg> _orangePegsHitThisBall = [];
    private float _oneThirdScreenWidth;
    /// <summary>
    /// Orange pegs needed before the next state change. 0 turns the award off; AlreadyAwarded means
    /// that further orange pegs only get a flame.
    /// </summary>
    private int _orangeAttackThreshold;
    private int _orangePegCounter;
    private int _greenPegCounterThisShot;
    /// <summary>
    /// Catches in a row across shots; a shot that completes without one sets it back to 0.
    /// </summary>
    private int _bucketFreeBallCounter;
    private int _bucketFreeBallCounterThisShot;
    private int _bucketTwompCount;
    private bool _didMegaExtremeSlideThisShot;

    private static Vector3 BucketPlace => Managers.objectRegistry.bucket?.textPlacement?.Position ?? Vector3.Zero;

    public override void OnStart()
    {
        ObjectRegistry registry = Managers.objectRegistry;
        if (registry.leftWall is { } left && registry.rightWall is { } right)
            _oneThirdScreenWidth = MathF.Abs(right.Position.X - left.Position.X) / 3f;
        // Subscribes before any ball does, so that a ball's lastPegTouched is still the peg before.
        Managers.pegManager.OnPegTouched += OnPegTouched;
        BoardManager board = Managers.boardManager;
        board.OnStateChanged += OnStateChanged;
        board.OnShotSetup += OnShotSetup;
        board.OnBallSlideCounterChanged += OnBallSlideCounterChanged;
        board.OnBucketFreeBall += OnBucketFreeBall;
        board.OnBallBurned += OnBallBurned;
        LoadPictures();
    }

    /// <summary>
    /// Kinds not listed, such as OffTheWall and FreeBallFrenzy, bring 5000, and so does a newly
    /// added one until it gets a line here.
    /// </summary>
    private static int PointsFor(StyleShot shot) => shot switch
    {
        // The text "HelpBoatsID" names these points.
        StyleShot.ZonkleTwomp => 100000,
        StyleShot.SuperLongShot or StyleShot.OrangeAttack or StyleShot.CoolClear or StyleShot.ExtremeSlide or StyleShot.MegaExtremeSlide => 50000,
        StyleShot.LongShot or StyleShot.DoubleLongShot or StyleShot.TripleLongShot or StyleShot.KickTheBucket or StyleShot.LuckyBounce => 25000,
        StyleShot.BlazeOfGlory => 10000,
        StyleShot.BossBattleCompleteMiss => 0,
        _ => 5000,
    };

    /// <summary>Scores a style shot with its usual points, for some kinds with a text where it happened.</summary>
    private void Award(StyleShot shot, Vector3 position, bool displayTextAndPoints = false) =>
        AddStyleShot(shot, PointsFor(shot), position, displayTextAndPoints, allCaps: true);

    // Pegs

    private void OnPegTouched(Peg peg, PhysShape? toucher)
    {
        // Null when something other than a ball touches the peg. The two checks that need a ball's
        // path are then skipped, while the others still run.
        var ball = toucher?.GetUserData() as Ball;
        if (!Managers.feverManager.IsFeverModeActive())
        {
            if (ball is not null) CheckLongShot(peg, ball);
            if (peg.type == Peg.Type.Red) CheckKickTheBucket(peg);
            if (peg.type == Peg.Type.Red && !suppressOrangeAttack) CheckOrangeAttack(peg);
            if (!suppressCoolClear) CheckCoolClear(peg);
            if (peg.type == Peg.Type.Green) CheckSecondGreenPeg(peg);
            if (ball is not null) CheckOffTheWall(peg, ball);
        }
        else if (peg.type == Peg.Type.Green && Managers.masterPowersManager.currentMasterPower?.feverGreenPegShot is { } shot)
        {
            // Read now, since the peg may be gone when the delayed picture comes.
            Vector3 place = peg.Node.Position;
            Award(shot, place);
            this.InvokeAsync(LatePicture, () => DisplayStyleShotImage(shot, place, 5f));
        }
    }

    /// <summary>From one coloured peg to another, far away and with nothing between.</summary>
    private void CheckLongShot(Peg peg, Ball ball)
    {
        bool isBlue = peg.type == Peg.Type.Default;
        // Stays 0 unless this peg and the ball's previous one are both other than blue and the
        // previous one still exists. With walls 18 units apart the yardstick is 6: a distance of 7
        // is a long shot, 12 a super long one.
        float distance = !isBlue && ball.lastPegTouched.Alive() is { type: not Peg.Type.Default } last
            ? MathF.Sqrt(VectorUtils.Get2DDistanceSquared(peg.Node.Position, last.Node.Position))
            : 0f;
        if (distance >= _oneThirdScreenWidth)
        {
            // The count before the increment picks the name: 0 gives LongShot, 1 DoubleLongShot, 2
            // TripleLongShot, and from 3 on LongShot again. A super long shot takes precedence,
            // yet still lengthens the row.
            int row = ball.longShotCounter++;
            StyleShot shot = distance >= 2f * _oneThirdScreenWidth ? StyleShot.SuperLongShot
                : row == 1 ? StyleShot.DoubleLongShot
                : row == 2 ? StyleShot.TripleLongShot
                : StyleShot.LongShot;
            Award(shot, peg.Node.Position);
            if (shot == StyleShot.SuperLongShot) DoSuperLongShotChoreography(peg, ball);
            else DoLongShotChoreography(shot, peg, ball);
        }
        else
        {
            ball.longShotCounter = 0;
        }
        if (isBlue) ball.StopRecordingPositions();
        else ball.StartRecordingPositions();
    }

    /// <summary>The last orange peg, straight off the bucket's rim.</summary>
    private void CheckKickTheBucket(Peg peg)
    {
        if (Managers.pegManager.GetNumberOfRedPegsLeft() > 0 || Managers.objectRegistry.bucket.Alive()?.GetPhysShape() is not { } rim) return;
        Vector3 place = peg.Node.Position;
        // Relies on lastCollision still naming what the ball struck before this peg. Each ball
        // that came off the rim earns its own award.
        foreach (Ball ball in Managers.boardManager.GetBallList())
        {
            if (ball.lastCollision != rim) continue;
            Award(StyleShot.KickTheBucket, place);
            this.InvokeAsync(LatePicture, () => DisplayStyleShotImage(StyleShot.KickTheBucket, place, 5f));
        }
    }

    /// <summary>
    /// With a threshold of 3, the first two orange pegs are only collected, the third brings the
    /// award, and later ones get a flame until the next state change sets a new threshold.
    /// </summary>
    private void CheckOrangeAttack(Peg peg)
    {
        if (_orangeAttackThreshold == AlreadyAwarded)
        {
            PlayFlame(ObjectPoolManager.PoolType.OrangeAttack, peg.Node.Position);
            return;
        }
        if (_orangeAttackThreshold == 0) return;
        _orangePegsHitThisBall.Add(peg);
        if (++_orangePegCounter < _orangeAttackThreshold) return;
        Award(StyleShot.OrangeAttack, peg.Node.Position);
        // Has to run before the list is cleared, while it still holds the pegs that led to the
        // award.
        DoOrangeAttackChoreography(peg);
        _orangeAttackThreshold = AlreadyAwarded;
        _orangePegsHitThisBall.Clear();
    }

    /// <summary>Nothing is left on the board.</summary>
    private void CheckCoolClear(Peg peg)
    {
        PegManager pegs = Managers.pegManager;
        // At least two pegs must be touched, so picking off a single last peg doesn't count. In a
        // series only the final level can earn this.
        if (pegs.GetNumberOfRedPegsLeft() > 0 || pegs.GetNumberOfPegsLeft() > 0 || pegs.pegsTouchedThisShot < 2
            || SharedManagers.levelManager.isNonFinalLevelInSeries()) return;
        Award(StyleShot.CoolClear, peg.Node.Position);
        this.InvokeAsync(LatePicture, () => DisplayStyleShotImage(StyleShot.CoolClear, Vector3.Zero, 3f));
    }

    private void CheckSecondGreenPeg(Peg peg)
    {
        // Counts first, whatever the master power, and compares for equality, so a third green peg
        // in the same shot brings nothing.
        if (++_greenPegCounterThisShot != 2 || Managers.masterPowersManager.currentMasterPower?.secondGreenPegShot is not { } shot) return;
        Award(shot, peg.Node.Position);
        DoDramaticMoment(shot, peg.Node.Position, doSlowdown: false, doDarken: false);
    }

    private void CheckOffTheWall(Peg peg, Ball ball)
    {
        // Only the horizontal distance matters, and it must exceed a third of the width. The wall
        // has to be the ball's last collision: a bounce off something else in between rules the
        // award out.
        if (peg.type == Peg.Type.Default || ball.lastCollision?.GetUserData() is not LinePhysics { isWall: true } wall
            || MathF.Abs(wall.Node.Position.X - peg.Node.Position.X) <= _oneThirdScreenWidth) return;
        Award(StyleShot.OffTheWall, peg.Node.Position, displayTextAndPoints: true);
        DoOffTheWallChoreography(peg, ball);
    }

    // Slides

    private void OnBallSlideCounterChanged(Ball ball, Peg peg)
    {
        if (_didMegaExtremeSlideThisShot) return;
        // With counts of 10 and 20, the tenth peg brings ExtremeSlide, pegs 11 to 19 a flame, and
        // the twentieth MegaExtremeSlide. After that the flag ends all handling until OnShotSetup
        // clears it.
        _didMegaExtremeSlideThisShot = ball.slideCounter == megaExtremeSlidePegCount;
        if (_didMegaExtremeSlideThisShot || ball.slideCounter == extremeSlidePegCount)
        {
            StyleShot shot = _didMegaExtremeSlideThisShot ? StyleShot.MegaExtremeSlide : StyleShot.ExtremeSlide;
            Award(shot, peg.Node.Position);
            DoExtremeSlideChoreography(shot, peg, ball);
        }
        else if (ball.slideCounter > extremeSlidePegCount)
        {
            PlayFlame(ObjectPoolManager.PoolType.ExtremeSlideEffect, peg.Node.Position);
        }
    }

    // The bucket

    private void OnBucketFreeBall()
    {
        _bucketFreeBallCounter++;
        _bucketFreeBallCounterThisShot++;
        if (!Managers.feverManager.IsFeverModeActive())
        {
            if (Managers.pegManager.pegsTouchedThisShot == 1) AwardCatch(StyleShot.FreeBallSkills);
            if (_bucketFreeBallCounterThisShot == 2) AwardCatch(StyleShot.FreeBallFrenzy);
            // The event doesn't tell which ball was caught, so each listed one is tested for how
            // long ago it last hit the bucket.
            foreach (Ball ball in Managers.boardManager.GetBallList())
            {
                if (ball.GetTimeSinceLastBucketCollision() < luckyBounceMinTime) continue;
                Award(StyleShot.LuckyBounce, BucketPlace);
                ShowLuckyBounce();
                Managers.boardManager.SuppressFreeBallText();
            }
        }
        // In a duel every catch has a text, with points if a peg was hit, except the fifth and the tenth in a row.
        if (Managers.bossBattleManager.isBossBattleActive && _bucketFreeBallCounter is not (5 or 10))
        {
            StyleShot bonus = Managers.pegManager.pegsTouchedThisShot > 0 ? StyleShot.BossBattleBucketBonus : StyleShot.BossBattleCompleteMiss;
            AddStyleShot(bonus, PointsFor(bonus), BucketPlace, displayTextAndPoints: true, allCaps: false);
        }
    }

    private void AwardCatch(StyleShot shot)
    {
        Award(shot, BucketPlace);
        DisplayStyleShotImage(shot, AboveBucket, BucketPictureTime);
        Managers.boardManager.SuppressFreeBallText();
    }

    /// <summary>An egg or a treasure lies in the bucket.</summary>
    public void OnEggOrGemInBucket(StyleShot shot, int points)
    {
        // The caller's points go to both calls; without them the picture would fall back to what
        // PointsFor gives.
        AddStyleShot(shot, points, BucketPlace, displayTextAndPoints: false, allCaps: true);
        DisplayStyleShotImage(shot, AboveBucket, BucketPictureTime, points);
    }

    // The finale

    private void OnBallBurned(Ball ball)
    {
        if (!Managers.feverManager.IsFeverModeActive()) return;
        Award(StyleShot.BlazeOfGlory, ball.Node.Position, displayTextAndPoints: true);
        DisplayStyleShotImage(StyleShot.BlazeOfGlory, ball.Node.Position, 1.5f);
    }

    /// <summary>Another sail of the finale's boats is lit.</summary>
    public void NotifyBonusBucketTwompHit()
    {
        // Compares for equality, so a sixth hit doesn't award again.
        if (++_bucketTwompCount != BucketTwompThreshold) return;
        Award(StyleShot.ZonkleTwomp, Vector3.Zero, displayTextAndPoints: true);
        ShowTwomp();
    }

    // From shot to shot

    private void OnStateChanged(BoardManager.State state)
    {
        _orangePegCounter = 0;
        // Indexed by the orange pegs left, with the last entry serving all higher numbers: of 5
        // entries, 2 pegs left pick entry 2, and 4 or more pick entry 4.
        _orangeAttackThreshold = orangeAttackThresholds.Length == 0
            ? 0
            : orangeAttackThresholds[Math.Min(orangeAttackThresholds.Length - 1, Managers.pegManager.GetNumberOfRedPegsLeft())];
        if (state != BoardManager.State.ShotComplete) return;
        // Must come before the shot's count is zeroed below. Three shots with 2, 1 and 0 catches
        // take the row to 2, then 3, then back to 0.
        if (_bucketFreeBallCounterThisShot == 0) _bucketFreeBallCounter = 0;
        _greenPegCounterThisShot = 0;
        _bucketFreeBallCounterThisShot = 0;
    }

    private void OnShotSetup()
    {
        _orangePegsHitThisBall.Clear();
        _didExtremeSlideThisShot = false;
        _didMegaExtremeSlideThisShot = false;
        _didSuperLongShotThisShot = false;
        _didSlowdownThisShot = false;
    }
}
