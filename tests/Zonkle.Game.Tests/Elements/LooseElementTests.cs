/*
 * Tests elements that move freely on the board, by means of Stone, a small LooseElement that logs
 * what happens to it. A stone keeps still until a shot is fired, then falls, and the shot's lock
 * is held until it has left or come to rest. The tests follow that lock, the stone's ways off the
 * board (falling out or the bucket), hits by ball and by fire, and snapshots. One test uses a bare
 * node with LockShotWhileMoving to show how long endless motion can hold a shot.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tasks;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Elements;

public sealed class LooseElementTests : IDisposable
{
    private readonly ShootingRange _range = new(ShootingRange.Bar("2, 1, 0"));

    public void Dispose() => _range.Dispose();

    [Fact]
    public void It_rolls_off_the_board_and_the_shot_waits_for_it()
    {
        Stone stone = Place(new Vector3(-3f, 5f, 0f));
        // Before the first shot nothing moves: after a second the stone is at its old height and
        // the lock is free.
        _range.Game.Run(1f);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
        Assert.Equal(5f, stone.Node.Position.Y, 0.001f);

        _range.Fire();
        _range.Game.Run(1f);
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        // Waits up to 10 s for the stone to be destroyed, which comes somewhat after it logs that
        // it fell out.
        for (int i = 0; i < 600 && stone.Alive() is not null; i++) _range.Game.Run(1f / 60f);
        Assert.Equal(["fell out"], stone.Log);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());
    }

    [Fact]
    public void It_lies_still_for_half_a_second_before_the_shot_may_end()
    {
        Stone stone = Place(new Vector3(2.1f, 1.6f, 0f));
        _range.Game.Run(1f);
        _range.Aim(-60f);
        _range.Fire();
        _range.Game.Run(0.6f);
        Assert.True(stone.IsMotionMovingAverageOverMovementThreshold());
        int still = 0;
        // Counts the frames in a row in which the stone moved less than 0.005, starting over at
        // each larger move. When the lock opens, the count is the length of the last rest.
        for (float y = 0f; Managers.boardManager.shotCompleteLock.IsLocked() && still < 600; y = stone.Node.Position.Y)
        {
            _range.Game.Run(1f / 60f);
            still = MathF.Abs(y - stone.Node.Position.Y) < 0.005f ? still + 1 : 0;
        }
        // At 60 frames a second this is 0.5 to 0.75 s.
        Assert.InRange(still, 30, 45);
    }

    [Fact]
    public void What_never_comes_to_rest_holds_the_shot_for_six_seconds_after_the_ball()
    {
        // Has no physics, and is moved by hand in each frame so that it never rests.
        Node wheel = _range.Game.Host.Scenes.Create("wheel");
        wheel.Add<LockShotWhileMoving>();
        Turn(1);
        Ball ball = _range.Fire();
        Turn(30);
        Managers.boardManager.BallFinished(ball);
        // 350 frames are 5.83 s after the ball finished and the lock still holds. Twenty more make
        // 6.17 s, and it is free. The 30 frames before BallFinished don't count towards the six
        // seconds.
        Turn(350);
        Assert.True(Managers.boardManager.shotCompleteLock.IsLocked());
        Turn(20);
        Assert.False(Managers.boardManager.shotCompleteLock.IsLocked());

        void Turn(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                // Jumps between x = 0 and x = 1 from one frame to the next.
                wheel.Position = new Vector3(i % 2, 0f, 0f);
                _range.Game.Run(1f / 60f);
            }
        }
    }

    [Fact]
    public void Fire_that_passes_hits_it_as_often_as_it_takes()
    {
        // The stone's edge is 0.9 from the ball's straight path, too far for a touch, so the first
        // entry in the log has to come from the fire.
        Stone stone = Place(new Vector3(1.2f, 1f, 0f));
        // The power must be chosen, activated and set up before the ball is fired, or the ball
        // would fly without it.
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.GOOD_GRIMBUL, false);
        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        Managers.masterPowersManager.OnShotSetup();
        _range.Fire();
        _range.Game.Run(1f);
        Assert.Equal($"{ZonklePhysicsComponent.AllHits} hits by fire", stone.Log[0]);
    }

    [Fact]
    public void The_bucket_catches_it()
    {
        Managers.boardManager.isBucketEnabled = true;
        Bucket bucket = Managers.objectRegistry.bucket!;
        bucket.UpdateBucketEnabled();
        // Keeps the bucket in one place, so that a stone put above it falls in.
        bucket.movementAmplitude = 0f;
        _range.Game.Run(0.1f);
        Stone stone = Place(bucket.Node.Position + new Vector3(0f, 2f, 0f));
        // The shot is only needed to set the stone in motion, so the ball is sent off to the side.
        _range.Aim(80f);
        _range.Fire();
        for (int i = 0; i < 600 && stone.Alive() is not null; i++) _range.Game.Run(1f / 60f);
        Assert.Equal(["caught"], stone.Log);
    }

    [Fact]
    public void A_ball_that_hits_it_was_no_total_miss()
    {
        Stone stone = Place(new Vector3(0f, 1f, 0f));
        bool? isCoinFlip = null;
        Managers.boardManager.OnShotFinished += (_, _, flip) => isCoinFlip = flip;
        _range.Fire();
        for (int i = 0; i < 900 && isCoinFlip is null; i++) _range.Game.Run(1f / 60f);
        // Only the first entry is checked, as the stone goes on to log how it left.
        Assert.Equal("1 hits", stone.Log[0]);
        Assert.False(isCoinFlip);
    }

    [Fact]
    public void A_snapshot_keeps_it_without_being_told()
    {
        Stone stone = Place(new Vector3(0f, 1f, 0f));
        Managers.serializationManager.GenerateStateSnapshot();
        // Moves the stone away so that only the snapshot can put it back. Stone itself has no code
        // for saving its place.
        stone.Node.Position = default;
        Managers.serializationManager.RestoreStateSnapshot(Managers.serializationManager.GetLastSnapshotID());
        Assert.Equal(1f, stone.Node.Position.Y, 0.001f);
        Assert.Empty(_range.Game.Problems);
    }

    private static Stone Place(Vector3 position)
    {
        Node node = Managers.objectRegistry.root!.Host.Scenes.Create("stone", Managers.objectRegistry.levelObjects);
        node.Position = position;
        node.Add<SphereCollider>(sphere => sphere.Radius = 0.3f);
        return node.Add<Stone>();
    }

    /// <summary>
    /// Logs hits and ways out in the order they come, which lets a test compare the whole history
    /// at once.
    /// </summary>
    private sealed class Stone : LooseElement
    {
        private bool _isGone;

        public List<string> Log { get; } = [];

        /// <summary>
        /// True from the moment it leaves, although the node lives on until the delayed removal.
        /// </summary>
        protected override bool isOutOfPlay => _isGone;

        public override bool TakeHits(int count, bool byFire = false)
        {
            Log.Add($"{count} hits{(byFire ? " by fire" : "")}");
            // Accepts every hit and stays in play, so hits alone never remove it.
            return true;
        }

        protected override void OnCaught(Bucket bucket) => Leave("caught");

        protected override void OnFellOut() => Leave("fell out");

        private void Leave(string how)
        {
            // Set before the delayed removal, so that the stone already counts as out of play
            // while it waits to be destroyed.
            _isGone = true;
            Log.Add(how);
            this.InvokeAsync(RemovalDelay, RemovePhysicsObjectAndDestroy);
        }
    }
}
