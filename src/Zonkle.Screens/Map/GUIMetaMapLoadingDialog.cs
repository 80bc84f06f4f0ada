using Zonkle.Engine.Widgets;
using Zonkle.Progress.Levels.Bundles;

namespace Zonkle.Screens.Map;

/// <summary>Follows the download of a level, which opens when it has arrived. Where data costs money the player is asked first.</summary>
public sealed class GUIMetaMapLoadingDialog : Component
{
    // The same in every language.
    private const string LoadingText = "LOADING";
    private const string DownloadingText = "DOWNLOADING";
    private const string FailureText = "FAILED TO DOWNLOAD";
    private const string DownloadRequiredText = "DOWNLOAD REQUIRED TO CONTINUE";
    private const string RetryText = "RETRY";
    private const string OKText = "OK";

    /// <summary>Seconds from one dot to the next.</summary>
    private const float DownloadingTextDelay = 0.6f;

    public Node retryButton = null!;
    public Label retryButtonText = null!;
    public Label loadingText = null!;

    /// <summary>Turns during a download.</summary>
    public Node wheel = null!;

    [Within(-1000, 1000)] public float wheelSpeed = -120f;

    private string _levelSceneName = "";
    private string? _bundleKey;
    private bool _isLoading;
    private TaskHandle? _dots;

    private BundleManager _bundles = null!;

    private static LevelManager Levels => SharedManagers.levelManager;

    public override void OnCreate()
    {
        _bundles = BundleManager.GetInstance();
        _bundles.OnLevelsDownloaded += OnLevelsDownloaded;
        _bundles.OnBundleDownloadFailure += OnBundleDownloadFailure;
    }

    public override void OnUpdate()
    {
        if (!retryButton.ActiveSelf) wheel.LocalAngle += wheelSpeed * Clock.RealDelta;
    }

    public override void OnDestroy()
    {
        _bundles.OnLevelsDownloaded -= OnLevelsDownloaded;
        _bundles.OnBundleDownloadFailure -= OnBundleDownloadFailure;
        // The map may be left with the dialog open.
        Levels.ForgetPendingBundleLevelLoad();
    }

    public void DownloadLevel(string levelSceneName)
    {
        _levelSceneName = levelSceneName;
        _bundleKey = _bundles.GetBundleKeyForLevel(levelSceneName);
        // The level may also arrive while the player is still being asked: it is downloaded by itself once there is a network that costs nothing.
        Levels.SetPendingBundleLevelLoad(levelSceneName);
        if (_bundleKey is not null && _bundles.IsDownloadingLevels(_bundleKey)) ShowDownload();
        else if (BundleManager.CanAutoDownload()) StartDownload();
        else Ask(DownloadRequiredText, OKText);
    }

    // Called by the dialog's buttons

    public void StartDownload()
    {
        ShowDownload();
        Levels.LoadLevel(_levelSceneName, true);
    }

    /// <summary>
    /// Closes the dialog unless the level is opening. The download goes on where it costs nothing, but the level no
    /// longer opens by itself.
    /// </summary>
    public void CloseButtonOnClick()
    {
        if (_isLoading || this.Alive() is null) return;
        if (_bundleKey is not null && _bundles.IsDownloadingLevels(_bundleKey) && !BundleManager.CanAutoDownload()) _bundles.SuspendDownload();
        DialogManager.Answer(this, null);
    }

    // What the download tells

    private void OnLevelsDownloaded(string key)
    {
        if (key != _bundleKey) return;
        _isLoading = true;
        retryButton.SetActive(false);
        SetLoadingText(LoadingText);
    }

    private void OnBundleDownloadFailure(string key)
    {
        // The level needs only the bundle's levels; the part for the map may fail.
        if (key == _bundleKey && !_bundles.AwaitsLevels(key) && !_isLoading) Ask(FailureText, RetryText);
    }

    private void ShowDownload()
    {
        _isLoading = false;
        retryButton.SetActive(false);
        SetLoadingText(DownloadingText);
    }

    private void Ask(string text, string answer)
    {
        SetLoadingText(text);
        retryButton.SetActive(true);
        retryButtonText.Text = answer;
    }

    private void SetLoadingText(string text)
    {
        _dots?.Stop();
        loadingText.Text = text;
        if (text == DownloadingText) _dots = StartTask(AddDots());
    }

    private IEnumerator<Wait> AddDots()
    {
        for (int count = 0; ; count = (count + 1) % 4)
        {
            loadingText.Text = DownloadingText + new string('.', count);
            yield return Wait.Seconds(DownloadingTextDelay);
        }
    }
}
