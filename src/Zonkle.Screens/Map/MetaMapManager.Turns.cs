using Zonkle.Engine.Input;

namespace Zonkle.Screens.Map;

/// <summary>What opens on the map without being asked for, the most important first.</summary>
public enum MapNews
{
    Deletion,
    EndOfMap,
    NewLevels,
    MasterHeartEnds,
    NoLives,
    EventPrize,
    EventEnd,
    EventBegin,
    Challenges,
    Mail,
    HelpAFriend,
}

/// <summary>One thing at a time opens by itself, and only while the player looks at the map.</summary>
public sealed partial class MetaMapManager
{
    private readonly SortedDictionary<MapNews, Action> _news = [];

    /// <summary>
    /// Opens something as soon as the map is free. What the player must hear of in any case is marked as told by the
    /// action itself: he may leave the map before its turn.
    /// </summary>
    public void ShowInTurn(MapNews kind, Action show) => _news[kind] = show;

    public override void OnUpdate()
    {
        if (_news.Count == 0 || !IsFree()) return;
        (MapNews kind, Action show) = _news.First();
        _news.Remove(kind);
        show();
    }

    /// <summary>Nothing lies over the map, nor will a level open by itself. The marker may still sail.</summary>
    private bool IsFree() =>
        OpensNothing() && !Levels.isLoadingScreenUp && Host.Scenes.FindComponents<InputBlocker>().TrueForAll(blocker => blocker.Node == uiController.inputBlocker);
}
