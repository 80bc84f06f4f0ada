using static Zonkle.Game.Masters.MasterPowersManager;

namespace Zonkle.Game.Masters;

/// <summary>Everybody whom the templates describe, also where there is no board. These powers are only read, they never run.</summary>
public static class KnownMasters
{
    private static readonly PerHost<MasterPower[]> Read = new(static host =>
    {
        Node shelf = host.Scenes.Create("Known Masters", host.Scenes.Survivors);
        shelf.SetActive(false);
        return [.. Make(shelf).OrderBy(static master => master.unlockedAtLevel, StringComparer.Ordinal)];
    });

    /// <summary>In the order in which they are met; those who never join come first.</summary>
    public static IReadOnlyList<MasterPower> All => Read.Value;

    public static MasterPower? Find(MasterPowerID id) => All.FirstOrDefault(master => master.masterPowerID == id);

    /// <summary>Makes a Master of each template there is.</summary>
    public static List<MasterPower> Make(Node parent)
    {
        List<MasterPower> masters = [];
        foreach (Template template in parent.Host.Content.GetTemplates("masters"))
        {
            var master = template.Instantiate<MasterPower>(parent);
            if (masters.Find(other => other.masterPowerID == master.masterPowerID) is { } twin)
                throw new ContentException(template.Name, nameof(MasterPower.masterPowerID), $"'{twin.Node.Template}' has {master.masterPowerID} already.");
            masters.Add(master);
        }
        return masters;
    }
}
