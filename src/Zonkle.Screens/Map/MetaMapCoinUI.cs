using Zonkle.Engine.Json;
using Zonkle.Live.Store;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Screens.Map;

/// <summary>The coins, and how long a sale in their store still runs. A change of the coins is counted up or down, in equal steps.</summary>
public sealed class MetaMapCoinUI : Component
{
    private const int CoinBalanceCountFrames = 50;

    public TextRenderer coinBalance = null!;

    /// <summary>Switched on while a sale runs that the tunables announce.</summary>
    public Node saleTimer = null!;

    public TextRenderer timeLabel = null!;

    private long _currentDisplayCoinBalance;
    private long _targetDisplayCoinBalance;
    private int _coinFrameCounter = CoinBalanceCountFrames;
    private double _heldUntil;

    private static long Balance => PersistedDataManager.instance.GetCoinBalance();

    public override void OnStart()
    {
        _currentDisplayCoinBalance = _targetDisplayCoinBalance = Balance;
        Show();
        MetaMapUIController.KeepUpdated(this, ShowSaleTimer);
    }

    /// <summary>Called by the display itself.</summary>
    public void OnAddCoinPressed() => SharedManagers.uiHelper.ShowPurchaseDialog();

    /// <summary>Keeps showing the old balance for a while, until new coins have flown here.</summary>
    public void HoldBalance(float seconds) => _heldUntil = Clock.Time + seconds;

    public override void OnUpdate()
    {
        if (Clock.Time < _heldUntil) return;
        long balance = Balance;
        if (balance != _targetDisplayCoinBalance)
        {
            _coinFrameCounter = 0;
            _targetDisplayCoinBalance = balance;
        }
        if (_coinFrameCounter >= CoinBalanceCountFrames) return;
        _currentDisplayCoinBalance += (_targetDisplayCoinBalance - _currentDisplayCoinBalance) / (CoinBalanceCountFrames - _coinFrameCounter);
        _coinFrameCounter++;
        Show();
    }

    private void ShowSaleTimer()
    {
        JsonMap? sale = GameDataTunables.GetSaleTimerDef();
        bool isAnnounced = SharedManagers.transactionDecider.currencyEnabled && GameDataTunables.TryToConvertStringToBool(sale?.GetText("enabled")) == true;
        IACProduct? product = isAnnounced ? SharedManagers.catalogManager.GetProduct(sale!.GetText("pid")) : null;
        bool isRunning = product is { saleEndTimestamp: > 0 } && product.IsOnSale();
        saleTimer.SetActive(isRunning);
        if (!isRunning) return;
        long left = product!.saleEndTimestamp - Clock.UnixTime;
        string text = SharedManagers.localizationManager.GetLocalizedString("MTX_SALE_ENDS_TIMER_TEXT");
        timeLabel.Text = string.Format(text, $"{left / 3600:00}", $"{left % 3600 / 60:00}", $"{left % 60:00}");
    }

    private void Show() => coinBalance.Text = Platform.FormatNumber(_currentDisplayCoinBalance);
}
