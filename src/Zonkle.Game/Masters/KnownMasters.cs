using static Zonkle.Game.Masters.MasterPowersManager;

namespace Zonkle.Game.Masters;

/// <summary>Everybody whom the templates describe, also where there is no board. These powers are only read, they never run.</summary>
public static class KnownMasters
{
    private static readonly PerHost<MasterPower[]> Read = new(static host =>
    {
        Node shelf = host.Scenes.Create("Known Masters", host.Scenes.Survivors);
        shelf.SetActive(false);
        return [.. GetTemplates(host).Select(template => template.Instantiate<MasterPower>(shelf)).OrderBy(static master => master.unlockedAtLevel, StringComparer.Ordinal)];
    });

    /// <summary>In the order in which they are met; first who never joins.</summary>
    public static IReadOnlyList<MasterPower> All => Read.Value;

    /// <summary>Each template there is a Master.</summary>
    public static IEnumerable<Template> GetTemplates(EngineHost host) => host.Content.GetTemplates("masters");

    public static MasterPower? Find(MasterPowerID id) => All.FirstOrDefault(master => master.masterPowerID == id);
}
