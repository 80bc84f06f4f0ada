using Zonkle.Live.Store;

namespace Zonkle.Live.Events;

/// <summary>One day of a live event: a level outside the map's list, and what its first win pays.</summary>
public sealed record EventPuzzleData(EventData owner, string scene, IReadOnlyList<MTXBundleItem> rewardContents)
{
    public bool IsCompleted => PersistedDataManager.instance.GetLevelMaxScore(scene) > 0;
}
