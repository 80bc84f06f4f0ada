using System.Reflection;

namespace Zonkle.Game.Save;

/// <summary>The way into the records of the service and back.</summary>
public sealed partial class PersistedData
{
    /// <summary>The fields that both records have, each with its partner here.</summary>
    private static readonly (FieldInfo Own, FieldInfo Private)[] Shared =
    [
        .. typeof(PrivatePersistedData).GetFields(BindingFlags.Public | BindingFlags.Instance).Select(static field => (typeof(PersistedData).GetField(field.Name)!, field)),
    ];

    private readonly PrivatePersistedData _privateData = new();
    private readonly PublicPersistedData _publicData = new();

    /// <summary>The record as it is now. Its lists are the same objects.</summary>
    public PrivatePersistedData GetPrivateData()
    {
        SyncPersistedLifeData();
        foreach ((FieldInfo own, FieldInfo partner) in Shared) partner.SetValue(_privateData, own.GetValue(this));
        return _privateData;
    }

    /// <summary>Takes a record over. Who plays on this device, and with which lives, stays.</summary>
    public void LoadPrivateData(PrivatePersistedData privateData)
    {
        string? ownFBID = playerFBID;
        foreach ((FieldInfo own, FieldInfo partner) in Shared) own.SetValue(this, partner.GetValue(privateData));
        playerFBID = ownFBID;
        lifeData = [.. privateData.lifeData];
        lifeCount = lifeData.Find(life => life.playerID == playerID)?.lifeCount ?? lifeCount;
    }

    public PublicPersistedData GetPublicData()
    {
        (_publicData.playerFBID, _publicData.maxLevelPlayed) = (playerFBID, maxLevelPlayed);
        return _publicData;
    }
}
