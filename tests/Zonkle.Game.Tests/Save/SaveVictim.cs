using Zonkle.Engine;
using Zonkle.Game.Tests.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens;

namespace Zonkle.Game.Tests.Save;

/// <summary>
/// A program of its own that plays, changes levels and saves without end, for <see cref="KillTests"/> to kill. Each
/// round changes three values together and is told on the output once it is saved. Told to go shopping, it buys coins
/// without end instead.
/// </summary>
internal static class SaveVictim
{
    public const string Level = "level001";

    public static void Main(string[] arguments)
    {
        if (arguments is [_, ShopVictim.Errand])
        {
            ShopVictim.Run(arguments[0]);
            return;
        }
        var host = new EngineHost(new HostSettings { DataFolder = arguments[0], Seed = 1 });
        GameProgram.Configure(host, Level);
        PersistedDataManager saved = PersistedDataManager.instance;
        for (long round = saved.GetCoinBalance() + 1; ; round++)
        {
            saved.RecordCoinData(round);
            saved.RecordLevelData(Level, (int)round, 3);
            saved.ModifyInventoryItemCount("Boosts", "EggNet", 1);
            if (round % 20 == 0)
            {
                SharedManagers.levelManager.ReloadCurrentLevel();
                for (int frame = 0; frame < 120; frame++) host.RunFrame(1f / 60f);
            }
            saved.SaveImmediate(true, false);
            Console.WriteLine(round);
        }
    }
}
