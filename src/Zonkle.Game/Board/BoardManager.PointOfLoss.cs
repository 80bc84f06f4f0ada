using Zonkle.Game.Boosts;

namespace Zonkle.Game.Board;

/// <summary>
/// A level that is about to be lost may be saved by a boost: when the balls run out, an egg has dropped or a bomb is
/// about to explode. Only one offer opens; a second loss that nothing can save ends the level.
/// </summary>
public sealed partial class BoardManager
{
    // Out of balls

    private void OnOutOfBalls() =>
        Offer(PointOfLossType.OutOfBalls, Boost.BoostType.ExtraBallsPointOfLoss, OnPointOfLossAddBalls, OnPointOfLossEndGame);

    private void OnPointOfLossAddBalls()
    {
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.ExtraBallsPointOfLoss);
        GoOnAfterRescue();
    }

    /// <summary>After a rescue that an advertisement earned.</summary>
    public void OnPointOfLossResumeGame() => GoOnAfterRescue();

    private void OnPointOfLossEndGame()
    {
        if (!Managers.bossBattleManager.CompareScores()) FinishLevel(false, LoseReasonBalls);
    }

    // Eggs and things that dropped

    public void DroppedEgg() => WhenFeverCameraIsOff(ShowEggWillDropPointOfLoss);

    public void DroppedThingImpossibleObjective() => WhenFeverCameraIsOff(() => FinishLevel(false, LoseReasonObjectiveImpossible));

    private void ShowEggWillDropPointOfLoss()
    {
        if (_levelFinished || state == State.AboutToLose) return;
        SetState(State.AboutToLose);
        // A puffer that bursts with this shot would lose the level all the same.
        bool isLostAnyway = Managers.timeBombManager.timeBombs.Exists(static bomb => bomb is { currentTurnsRemaining: 1, wasHit: false });
        if (ballCount <= 0 || isLostAnyway) OnPointOfLossEndGameEggDropped();
        else Offer(PointOfLossType.EggDropped, Boost.BoostType.EggNet, OnPointOfLossUseEggNet, OnPointOfLossEndGameEggDropped);
    }

    private void OnPointOfLossUseEggNet()
    {
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.EggNet);
        // This shot's balls were destroyed without a call of BallFinished, which would have told the powers.
        Managers.masterPowersManager.OnShotEnd();
        GoOnAfterRescue();
    }

    private void OnPointOfLossEndGameEggDropped() => FinishLevel(false, LoseReasonEggDropped);

    // Puffers

    public void TimeBombWillExplode()
    {
        if (_levelFinished || state == State.AboutToLose) return;
        SetState(State.AboutToLose);
        if (ballCount <= 0) OnPointOfLossEndGameTimeBombExploded();
        else Offer(PointOfLossType.TimeBomb, Boost.BoostType.TimeBombExtender, OnPointOfLossAddTimeBombTurns, OnPointOfLossEndGameTimeBombExploded);
    }

    private void OnPointOfLossAddTimeBombTurns()
    {
        SharedManagers.boostManager.ActivateBoost(Boost.BoostType.TimeBombExtender);
        GoOnAfterRescue();
    }

    private static void OnPointOfLossEndGameTimeBombExploded() => Managers.timeBombManager.ExplodeBombs();

    // Common

    private void Offer(PointOfLossType lossType, Boost.BoostType rescueBoost, Action rescue, Action decline) =>
        Node.Require<IPointOfLossOffers>().ShowPointOfLossDialog(lossType, rescueBoost, rescue, decline);

    private void GoOnAfterRescue()
    {
        // SetupNextShot may already be waiting for the board to leave this state.
        if (state == State.AboutToLose) SetState(State.ShotComplete);
        SetupNextShot();
        MakeASnapShot();
    }

    /// <summary>The finale's close-up may still show the ball that caused the loss: the shot stays open until the close-up ends.</summary>
    private void WhenFeverCameraIsOff(Action action)
    {
        shotCompleteLock.Acquire(this);
        this.InvokeWhenConditionIsTrue(() =>
        {
            // Puffers count this shot as soon as the lock opens. One that bursts mustn't offer a rescue that leaves the loss as it is.
            action();
            shotCompleteLock.Release(this);
        }, () => !Managers.objectRegistry.feverUICamera.Enabled);
    }
}
