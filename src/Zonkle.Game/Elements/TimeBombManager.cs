namespace Zonkle.Game.Elements;

/// <summary>The board's puffers: which ones can burst, how many were calmed, and the turns that tests and rescues add to all of them.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class TimeBombManager : Component, ABTestable
{
    private const string ABTestVariableTimeBombTickAdditive = "time_bomb_tick_additive";

    private int _abTestBombTickAdditiveModifier;

    /// <summary>Those that can explode, in the order in which they came.</summary>
    public List<TimeBomb> timeBombs { get; } = [];

    /// <summary>How many the player has calmed in this level.</summary>
    public int bombsDefused { get; private set; }

    public override void OnCreate() => SharedManagers.abTestManager.RegisterTestable(this);

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    public void RegisterTimeBomb(TimeBomb bomb)
    {
        timeBombs.Add(bomb);
        bomb.SetExtraTurns(_abTestBombTickAdditiveModifier);
    }

    public void UnregisterTimeBomb(TimeBomb bomb) => timeBombs.Remove(bomb);

    public void AddTurnsToBombs(int turnsToAdd)
    {
        foreach (TimeBomb bomb in timeBombs) bomb.AddTurns(turnsToAdd);
    }

    /// <summary>Sets off all puffers at zero. The frame in between lets this shot count down the rest of them first.</summary>
    public void ExplodeBombs()
    {
        StartTask(Explode());

        IEnumerator<Wait> Explode()
        {
            yield return Wait.Frame;
            foreach (TimeBomb bomb in timeBombs) bomb.Explode();
        }
    }

    public void IncrementBombsDefused() => bombsDefused++;

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (!variables.TryGetValue(ABTestVariableTimeBombTickAdditive, out string? value)
            || !ABTestManager.TryConvertValueAbsolute(value, ref _abTestBombTickAdditiveModifier)) return;
        foreach (TimeBomb bomb in timeBombs) bomb.SetExtraTurns(_abTestBombTickAdditiveModifier);
    }
}
