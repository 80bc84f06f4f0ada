using Zonkle.Engine.Content;
using Zonkle.Game.Board;
using Zonkle.Progress.Ui;

namespace Zonkle.Live;

/// <summary>Where coins are sold.</summary>
public interface ICoinStore
{
    void ShowDialog(Action? grantItemCallback);
}

/// <summary>Small services for all screens: the coin store, and a way to keep every touch away.</summary>
public sealed class UIHelper : Component, IInputBlocker
{
    public Template storeFrontPrefab = null!;
    public Template inputBlockerTemplate = null!;

    private Node? _fullScreenInputBlocker;

    /// <summary>The platform's store has told its prices.</summary>
    public bool canShowPurchaseDialog { get; set; }

    /// <summary>The player has chosen something on the map or in one of its dialogs.</summary>
    public event Action<ScreenChoice>? OnChoice;

    public void Tell(ScreenChoice choice) => OnChoice.Raise(choice);

    /// <summary>While active, no touch reaches anything. It ends with the scene at the latest.</summary>
    public void SetFullscreenInputBlockerActive(bool isActive)
    {
        if (isActive) _fullScreenInputBlocker = _fullScreenInputBlocker.Alive() ?? inputBlockerTemplate.Instantiate();
        else Host.Destroy(_fullScreenInputBlocker);
    }

    /// <summary>Opens the coin store, or tells that it is out of reach. The callback runs only when coins were bought.</summary>
    public void ShowPurchaseDialog(Action? grantItemCallback = null)
    {
        if (canShowPurchaseDialog && NetworkHelper.CheckForActiveNetworkConnection(Node, showWarning: false) && SharedManagers.catalogManager.ReadyForSale())
            DialogManager.SpawnDialog(storeFrontPrefab).Require<ICoinStore>().ShowDialog(grantItemCallback);
        else
            NativeAlertHelper.ShowNativeAlert("", DialogManager.Localized("MTX_NETWORK_ERROR"));
    }
}
