using System.Reflection;

namespace Zonkle.Progress.Save;

/// <summary>The way into the records of the service and back.</summary>
public sealed partial class PersistedData
{
    /// <summary>The fields that both records have, each with its partner here.</summary>
    private static readonly (FieldInfo Own, FieldInfo Private)[] Shared =
    [
        .. typeof(PrivatePersistedData).GetFields(BindingFlags.Public | BindingFlags.Instance).Select(static field => (typeof(PersistedData).GetField(field.Name)!, field)),
    ];

    /// <summary>A new record of the present data, which shares its lists.</summary>
    public PrivatePersistedData GetPrivateData()
    {
        SyncPersistedLifeData();
        var record = new PrivatePersistedData();
        foreach ((FieldInfo own, FieldInfo partner) in Shared) partner.SetValue(record, own.GetValue(this));
        return record;
    }

    /// <summary>Takes a record over, except for who plays on this device. Of the lives in the record, his own entry counts.</summary>
    public void LoadPrivateData(PrivatePersistedData privateData)
    {
        string? ownFBID = playerFBID;
        foreach ((FieldInfo own, FieldInfo partner) in Shared) own.SetValue(this, partner.GetValue(privateData));
        playerFBID = ownFBID;
        lifeData = [.. privateData.lifeData];
        lifeCount = lifeData.Find(life => life.playerID == playerID)?.lifeCount ?? lifeCount;
    }

    public PublicPersistedData GetPublicData() => new() { playerFBID = playerFBID, maxLevelPlayed = maxLevelPlayed };
}
