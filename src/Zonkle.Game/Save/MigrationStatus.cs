namespace Zonkle.Game.Save;

/// <summary>How the save data came to its current layout; the numbers go into reports.</summary>
public enum MigrationStatus
{
    MigrationFailed = 0,
    NewUser = 1,
    V2ToV3User = 2,
    ExistingUser = 3,
    V3ToV4User = 4,
    V2ToV4User = 5,
    V4ToV5User = 6,
    V3ToV5User = 7,
    V2ToV5User = 8,
}
