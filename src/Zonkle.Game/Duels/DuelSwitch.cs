namespace Zonkle.Game.Duels;

/// <summary>Shows its node only in duels, or only on boards without one.</summary>
public sealed class DuelSwitch : Component
{
    public bool isShownInDuel;

    public override void OnStart()
    {
        if (Managers.bossBattleManager.isBossBattleActive != isShownInDuel) Node.SetActive(false);
    }
}
