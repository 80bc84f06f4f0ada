using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>A green peg bursts into more balls.</summary>
public sealed class Multiball : MasterPower
{
    // Settings

    [Within(0, 20)]
    public int spawnBallCount = 2;

    [Within(0, 20)]
    public int superSpawnBallCount = 3;

    /// <summary>Each ball flies in a direction of its own. Otherwise all fly like the ball that hit the peg, mirrored from left to right.</summary>
    public bool randomDirection;

    /// <summary>Speed of a ball with a way of its own, in world units a second.</summary>
    [Within(0, 100)]
    public float constantVelocity = 8f;

    /// <summary>The balls' pictures: this name and a number, and how many there are. More balls begin with the first again.</summary>
    public string multiballSpriteID = "";

    [Within(1, 20)]
    public int multiballSpriteCount = 3;

    /// <summary>Seconds before the peg bursts.</summary>
    [Within(0, 10)]
    public float activationDelay = 0.2f;

    public Template? burstEffect;

    public override bool addsBalls => true;

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        BoardManager board = Managers.boardManager;
        if (activatingPeg is null || board.state == BoardManager.State.AboutToLose) return;
        int count = _isSuperPower ? superSpawnBallCount : spawnBallCount;
        board.IncrementPendingBallCount(count);
        board.SetState(BoardManager.State.ShotInProgress);
        StartTask(Burst(activatingPeg, activatingCollider, count));
    }

    private IEnumerator<Wait> Burst(Peg peg, PhysShape? hitter, int count)
    {
        BoardManager board = Managers.boardManager;
        using IDisposable openShot = board.shotCompleteLock.Hold();
        bool isPending = true;
        try
        {
            Vector3 place = peg.Node.Position;
            float radius = RadiusOf(peg);
            yield return Wait.Seconds(activationDelay);
            Managers.pegManager.RemovePeg(peg);
            if (burstEffect is not null) Managers.effectManager.PlayParticleEffect(burstEffect, place);
            yield return Wait.Frame;
            // When the level is about to be lost, all balls have been taken off the board.
            if (board.state == BoardManager.State.AboutToLose) yield break;
            isPending = false;
            board.DecrementPendingBallCount(count);
            for (int i = 0; i < count; i++) SpawnBall(place, radius, hitter, i);
        }
        finally
        {
            if (isPending) board.DecrementPendingBallCount(count);
        }
    }

    private void SpawnBall(Vector3 place, float radius, PhysShape? hitter, int index)
    {
        DromVector2 velocity = randomDirection || hitter is null ? RandomVelocity() : hitter.GetVelocity();
        if (!randomDirection && hitter is not null) velocity.x = -velocity.x;
        var way = new Vector2(velocity.x, velocity.y);
        float speed = way.Length();
        if (speed >= 1e-5f) place += new Vector3(way / speed * radius, 0f);

        Node node = Managers.objectRegistry.primaryShooter.SpawnBall(place, Managers.objectRegistry.levelObjects);
        var ball = node.Require<Ball>();
        ball.AddToBoardManager();
        ball.MarkDirty();
        ball.GetPhysShape()?.SetPos(place.X, place.Y);
        ball.GetPhysShape()?.SetVelocity(velocity.x, velocity.y);
        if (multiballSpriteID.Length > 0) ball.SetBallSprite($"{multiballSpriteID}-{index % multiballSpriteCount + 1}");
        ball.EnableTrailRenderer(true);
    }

    private DromVector2 RandomVelocity()
    {
        Vector3 point = Random.OnUnitSphere();
        Vector2 way = Vector2.Normalize(new Vector2(point.X, point.Y)) * constantVelocity;
        return new DromVector2(way.X, way.Y);
    }

    /// <summary>The radius of a round peg, or half the longer side of a brick.</summary>
    private static float RadiusOf(Peg peg) => MathF.Max(peg.size.X, peg.size.Y) * 0.5f;
}
