namespace Zonkle.Screens.Map;

/// <summary>Adds something to the screen, perhaps only on the map or on a board, and only for players who pay with coins or with money.</summary>
public sealed class AddUITemplate : Component
{
    public Template templateToAdd = null!;
    public Node? parentObject;

    /// <summary>Seen from the parent, or else in the world.</summary>
    public Vector3 position;
    public bool positionIsLocal;

    // With both of the first pair, or neither, all players see the template. With both of the second pair nobody does.

    public bool coinUsersOnly;
    public bool nonCoinUsersOnly;
    public bool metaMapOnly;
    public bool nonMetaMapOnly;

    public override void OnStart()
    {
        bool isMap = MetaMapManager.instance is not null, paysWithCoins = SharedManagers.transactionDecider.currencyEnabled;
        if (isMap ? nonMetaMapOnly : metaMapOnly) return;
        if (coinUsersOnly != nonCoinUsersOnly && coinUsersOnly != paysWithCoins) return;
        Node added = templateToAdd.Instantiate(parentObject);
        if (positionIsLocal) added.LocalPosition = position;
        else added.Position = position;
    }
}
