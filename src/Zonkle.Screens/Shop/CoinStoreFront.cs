using Zonkle.Engine.Json;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Tunables;

namespace Zonkle.Screens.Shop;

/// <summary>Sells coins: what the player has, and five packs that the tunables choose.</summary>
public sealed class CoinStoreFront : Component, ICoinStore
{
    /// <summary>What the tunables say of one row.</summary>
    /// <param name="Pid">The product; null leaves the row without one.</param>
    private sealed record StoreItem(string? Pid = null, bool Highlighted = false, bool ShowBadge = false, bool BtnAnim = false, int IconIndex = 0);

    private const int STORE_ENTRY_NUMBER = 5;

    public Template currencyRowPrefab = null!;
    public Node rowContainer = null!;
    public Label balanceText = null!;
    public Button closeButton = null!;

    private readonly List<CoinStoreFrontRow> _rows = [];
    private StoreItem[] _items = null!;
    private Action? _coinPurchaseGrantItemCallback;

    public override void OnCreate()
    {
        ShowBalance();
        _items = ReadStoreItems();
    }

    /// <summary>Coins of a purchase that was put off may come while the store is open.</summary>
    public override void OnUpdate() => ShowBalance();

    public void ShowDialog(Action? grantItemCallback)
    {
        _coinPurchaseGrantItemCallback = grantItemCallback;
        foreach (StoreItem item in _items)
        {
            var row = currencyRowPrefab.Instantiate<CoinStoreFrontRow>(rowContainer);
            row.SetupRowWithReverseSale(item.Pid, this);
            row.SetupPromotionalItems(item.Highlighted, item.ShowBadge, item.BtnAnim, item.IconIndex);
            _rows.Add(row);
        }
        rowContainer.Require<Grid>().Arrange();
    }

    /// <summary>While a purchase runs, nothing here answers.</summary>
    public void EnableStore(bool enabled)
    {
        foreach (CoinStoreFrontRow row in _rows) row.Enable(enabled);
        closeButton.Interactable = enabled;
    }

    /// <summary>Called by the close button and the back key.</summary>
    public void OnCloseButtonClosed()
    {
        if (closeButton.Interactable) DialogManager.Answer(this, null);
    }

    /// <summary>A row has sold its coins: the store makes way for whoever wanted them.</summary>
    public void OnPurchaseSuccess() => DialogManager.Answer(this, _coinPurchaseGrantItemCallback);

    private void ShowBalance() => balanceText.Text = Platform.FormatNumber(SharedManagers.transactionDecider.coinManager.GetCurrentBalance());

    private static StoreItem[] ReadStoreItems()
    {
        StoreItem[] items = [.. Enumerable.Repeat(new StoreItem(), STORE_ENTRY_NUMBER)];
        if (GameDataTunables.GetCoinStoreItems() is not { Count: STORE_ENTRY_NUMBER } entries)
        {
            ZDebug.LogWarning("Using default store entries");
            return items;
        }
        for (int i = 0; i < items.Length; i++)
        {
            if (entries[i] is not JsonMap entry || entry.GetText("pid") is not { } pid)
            {
                ZDebug.LogWarning("Invalid store items entry, using default");
                break;
            }
            items[i] = new StoreItem(
                pid, IsOn(entry, "highlightBackground"), IsOn(entry, "showBadge"), IsOn(entry, "buttonAnim"),
                GameDataTunables.TryToConvertStringToInt(entry.GetText("icon")) ?? 0);
        }
        return items;

        static bool IsOn(JsonMap entry, string key) => GameDataTunables.TryToConvertStringToBool(entry.GetText(key)) ?? false;
    }
}
