using Zonkle.Game.Board;
using Zonkle.Game.Board.Pools;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens;

/// <summary>Jumps to a level as soon as it is switched on; the board behind it crawls until the new one takes its place.</summary>
public sealed class SelectLevelWhenActive : Component
{
    private const float CrawlingSpeed = 0.1f;
    private const float TextSeconds = 10f;

    public string levelToActivate = "";

    public override void OnCreate()
    {
        SharedManagers.levelManager.LoadLevel(levelToActivate, false);
        Managers.physLibManager.ApplyTimeStepModifier(CrawlingSpeed, this);
        string text = LocalizationManager.GetInstance().GetLocalizedString("LoadingLevelIDl");
        Managers.gameTextManager.ActivateGameText($"{text} {levelToActivate}", Vector3.Zero, TextSeconds, ObjectPoolManager.PoolType.GameText_YourTurn);
    }
}
