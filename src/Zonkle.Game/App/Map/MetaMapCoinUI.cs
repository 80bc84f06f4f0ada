namespace Zonkle.Game.App.Map;

/// <summary>The coins. A change is counted up or down, in equal steps.</summary>
public sealed class MetaMapCoinUI : Component
{
    private const int CoinBalanceCountFrames = 50;

    public TextRenderer coinBalance = null!;

    private long _currentDisplayCoinBalance;
    private long _targetDisplayCoinBalance;
    private int _coinFrameCounter = CoinBalanceCountFrames;
    private float heldUntil;

    private static long Balance => PersistedDataManager.instance.GetCoinBalance();

    public override void OnStart()
    {
        _currentDisplayCoinBalance = _targetDisplayCoinBalance = Balance;
        Show();
    }

    /// <summary>Named by the display itself.</summary>
    public void OnAddCoinPressed() => SharedManagers.uiHelper.ShowPurchaseDialog();

    /// <summary>Keeps showing the old balance for a while, until new coins have flown here.</summary>
    public void HoldBalance(float seconds) => heldUntil = Clock.Time + seconds;

    public override void OnUpdate()
    {
        if (Clock.Time < heldUntil) return;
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

    private void Show() => coinBalance.Text = Device.FormatNumber(_currentDisplayCoinBalance);
}
