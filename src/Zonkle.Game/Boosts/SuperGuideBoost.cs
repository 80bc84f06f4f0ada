using Zonkle.Game.Board.Balls;
using Zonkle.Game.Masters;

using MasterPowerID = Zonkle.Game.Masters.MasterPowersManager.MasterPowerID;

namespace Zonkle.Game.Boosts;

/// <summary>Lends Orvik's long guide for some shots, whoever sits at the cannon.</summary>
public sealed class SuperGuideBoost : Boost
{
    [Within(1, 99)] public int numberOfTurns = 3;

    private int _turnsRemaining;

    public override BoostType boostType => BoostType.SuperGuide;

    private static MasterPower Guide => Managers.masterPowersManager.GetMasterPower(MasterPowerID.ORVIK)!;

    public override bool CanActivate() => Managers.masterPowersManager.FindActive(static power => power.hidesSuperGuide) is null;

    public override void Activate()
    {
        _turnsRemaining = numberOfTurns;
        Guide.ActivatePower(null, null);
        Guide.SetTurnsLeft(numberOfTurns);
        Guide.OnShotSetup();
        Managers.boardManager.OnShotFinished += OnShotFinished;
        // Set up anew for each shot: when the boost is taken along into a duel, nobody knows yet who begins.
        Managers.boardManager.OnStateChanged += SetUpGuide;
    }

    /// <summary>Orvik himself counts his turns when he sits at the cannon.</summary>
    private static bool IsOrviksOwn => Managers.bossBattleManager.playerMasterPower == Guide;

    private static void SetUpGuide(BoardManager.State state)
    {
        if (state == BoardManager.State.ReadyToShoot && !IsOrviksOwn) Guide.OnShotSetup();
    }

    private void OnShotFinished(Ball ball, bool isCaught, bool flipsCoin)
    {
        if (!Managers.boardManager.costsTurn || Managers.bossBattleManager.isBossControllingShooter) return;
        if (!IsOrviksOwn) Guide.SetTurnsLeft(Math.Max(0, Guide.turnsLeftWithMasterPower - 1));
        if (--_turnsRemaining <= 0) Managers.boardManager.OnShotFinished -= OnShotFinished;
    }
}
