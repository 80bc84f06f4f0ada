using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;

namespace Zonkle.BoardPlayer;

/// <summary>What a player does while the ball flies: drags the cart below it, and taps where that makes it burst.</summary>
internal static class Hands
{
    /// <summary>World units a second: a hand is slower than a ball.</summary>
    private const float DragSpeed = 3f;

    /// <summary>Below this height nobody waits for a better place to tap.</summary>
    private const float PatientHeight = 0f;

    public static void Move(float seconds)
    {
        if (Lowest() is not { } ball) return;
        if (Managers.objectRegistry.bucket is { isManuallyControlled: true } cart)
        {
            float way = ball.Node.Position.X - cart.Node.Position.X;
            cart.SetPositionX(cart.Node.Position.X + Math.Clamp(way, -DragSpeed * seconds, DragSpeed * seconds));
        }
        if (Managers.masterPowersManager.currentMasterPower is TapToExplode oriel && oriel.IsActive() && IsGoodPlace(ball, oriel.ExplosionRadius))
            oriel.OnTapGesture(new TapGesture());
    }

    /// <summary>The cannon that waits for the player to fire it; perhaps one on the board, which has caught the ball. A helped shot leaves a moment after it was asked for.</summary>
    public static Shooter? FindLoadedCannon() => Managers.boardManager.state switch
    {
        BoardManager.State.ReadyToShootFromSecondaryCannon when Managers.objectRegistry.activeShooter is { justShotBall: false } cannon => cannon,
        BoardManager.State.ReadyToShoot when Managers.objectRegistry.primaryShooter is { nextBall: not null, justShotBall: false } cannon
            && !Managers.feverManager.IsFeverModeActive() && !Managers.bossBattleManager.isBossControllingShooter => cannon,
        _ => null,
    };

    private static Ball? Lowest() => Managers.boardManager.GetBallList().MinBy(ball => ball.Node.Position.Y);

    /// <summary>Two pegs that count are near, or one when the ball is already low.</summary>
    private static bool IsGoodPlace(Ball ball, float radius)
    {
        Vector3 place = ball.Node.Position;
        int targets = Managers.pegManager.FindPegsInRadius(place with { Z = 0f }, radius).Count(peg => peg.type is Peg.Type.Red or Peg.Type.Green);
        return targets >= 2 || (targets == 1 && place.Y < PatientHeight);
    }
}
