using Zonkle.Engine;
using Zonkle.Game.App;
using Zonkle.Game.Save;

namespace Zonkle.Game.Tests.Save;

/// <summary>
/// A program of its own that plays and saves without end, for <see cref="KillTests"/> to kill. Each round changes
/// three values together and is told on the output once it is saved.
/// </summary>
internal static class SaveVictim
{
    public static void Main(string[] arguments)
    {
        var host = new EngineHost(new HostSettings { DataFolder = arguments[0], ContentFolder = arguments[1], Seed = 1 });
        host.Content.RegisterComponents(typeof(SharedManagers).Assembly);
        host.Scenes.LoadNow("level001");
        while (true)
        {
            PersistedDataManager saved = PersistedDataManager.instance;
            int round = saved.IncrementRoundIDAndSave();
            saved.RecordCoinData(round);
            saved.RecordLevelData("level001", round, 3);
            // Most rounds are saved at once, the others by the owner within a second of game time.
            if (round % 50 < 40) saved.SaveImmediate(true, false);
            else for (int frame = 0; frame < 61; frame++) host.RunFrame(1f / 60f);
            Console.WriteLine(round);
        }
    }
}
