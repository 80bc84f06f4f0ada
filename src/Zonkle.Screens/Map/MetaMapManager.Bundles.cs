using Zonkle.Progress.Levels.Bundles;

namespace Zonkle.Screens.Map;

/// <summary>
/// What is downloaded for the map: a level that the player wants to open before it is there, and scenery. The places of
/// new levels follow the list.
/// </summary>
public sealed partial class MetaMapManager
{
    /// <summary>Follows the download of a level.</summary>
    public Template? loadingDialogTemplate;

    private BundleManager _bundles = null!;

    public void ShowLoadingDialog(string levelSceneName)
    {
        uiController.BlockInput(false);
        _autoClickNode = null;
        if (loadingDialogTemplate is not null) DialogManager.SpawnDialog(loadingDialogTemplate).Require<GUIMetaMapLoadingDialog>().DownloadLevel(levelSceneName);
    }

    private void ListenToBundles()
    {
        _bundles = BundleManager.GetInstance();
        _bundles.OnMetamapDownloaded += _bundles.LoadMetamapData;
        _bundles.OnMetamapLoaded += OnMetamapLoaded;
        _bundles.LoadAllMetamapData();
    }

    private void LeaveBundles()
    {
        _bundles.OnMetamapDownloaded -= _bundles.LoadMetamapData;
        _bundles.OnMetamapLoaded -= OnMetamapLoaded;
    }

    private void OnMetamapLoaded(string key, string rootObjectName)
    {
        if (Host.Scenes.Find("/" + rootObjectName) is not { } piece) return;
        Vector3 place = piece.LocalPosition;
        piece.SetParent(backgroundController.mapRoot);
        (piece.LocalPosition, piece.LocalScale) = (place, Vector3.One);
    }
}
