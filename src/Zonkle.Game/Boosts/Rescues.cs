using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Boosts;

/// <summary>More balls for a level. Offered once the player has run out of them for the first time.</summary>
public abstract class BallsBoost : Boost
{
    protected abstract int Balls { get; }

    public override bool CanActivate() => PersistedDataManager.instance.GetExtraBallBoostEnabled();

    public override void Activate()
    {
        if (Balls <= 0) return;
        Managers.boardManager.AlterBallCount(Balls);
        for (int i = 0; i < Balls; i++) Managers.objectRegistry.primaryShooter.IncrementRemainingBalls();
    }
}

public sealed class ExtraBalls : BallsBoost
{
    /// <summary>The texts of the boost and of its prize say "3 more balls".</summary>
    [Within(0, 99)] public int amountToAdd = 3;

    public override BoostType boostType => BoostType.ExtraBalls;

    public override bool IsUnlocked() => base.IsUnlocked() && CanActivate();

    protected override int Balls => amountToAdd;
}

/// <summary>The same when a level is about to be lost.</summary>
public sealed class ExtraBallsPointOfLoss : BallsBoost
{
    [Within(0, 99)] public int ballsToAdd = 3;

    public override BoostType boostType => BoostType.ExtraBallsPointOfLoss;

    protected override int Balls => ballsToAdd;

    public override string GetDeferredGrantMessage() => DialogManager.Localized("DeferredPurchaseMoreBalls");
}

/// <summary>Puffers hold their breath for some more shots.</summary>
public sealed class TimeBombExtender : Boost
{
    [Within(1, 99)] public int turnsToAdd = 3;

    public override BoostType boostType => BoostType.TimeBombExtender;

    public override void Activate()
    {
        Managers.timeBombManager.AddTurnsToBombs(turnsToAdd);
        Managers.boardManager.MakeASnapShot();
    }
}
