using System.Text.Json;
using System.Text.Json.Nodes;
using Zonkle.Engine.Net;
using static Zonkle.Game.App.Bundles.DownloadInfo;

namespace Zonkle.Game.App.Bundles;

/// <summary>One part after the other is fetched, the most urgent first.</summary>
public sealed partial class BundleManager
{
    private const int MaxDownloadAttempts = 3;

    /// <summary>For what a player waits for.</summary>
    private const int HighDownloadPriority = -100;

    /// <summary>Seconds between two looks for a network that costs nothing.</summary>
    private const float AutoDownloadCheckTime = 5f;

    private const float DownloadTimeoutSeconds = 60f;

    /// <summary>The head is the one that is fetched.</summary>
    private readonly List<DownloadInfo> _downloadQueue = [];

    /// <summary>Which scenes a part has brought, by its address.</summary>
    private readonly Dictionary<string, List<string>> _bundles = [];

    private TaskHandle? _downloading;
    private WebRequest? _currentDownload;

    /// <summary>What the running task fetches.</summary>
    private DownloadInfo? _currentHead;

    /// <summary>What waits, in its order: key, part, and whether it may cost money.</summary>
    public IEnumerable<(string Key, DownloadType Type, bool IsEnsured)> Queue => _downloadQueue.Select(static entry => (entry.bundleInfo.key, entry.type, entry.ensureDownload));

    /// <summary>Whether a network is there that doesn't count megabytes.</summary>
    public static bool CanAutoDownload() => Device.GetNetworkStatus() == EPlatform_Network_Status.Network_Status_OK_WIFI;

    public static string GenerateDownloadURL(string file) => $"{ServerTunablesManager.GetBaseURL()}bundles/{file}";

    public bool IsDownloadingLevels(string key) =>
        _downloading is not null && _downloadQueue is [{ type: DownloadType.Levels } head, ..] && head.bundleInfo.key == key;

    /// <summary>Whether a bundle's levels are still to come.</summary>
    public bool AwaitsLevels(string key) => _downloadQueue.Exists(entry => entry.type == DownloadType.Levels && entry.bundleInfo.key == key);

    // The queue

    public void QueueBundleDownload(BundleInfo bundle, int priority, bool ensureDownload)
    {
        QueueDownload(bundle, DownloadType.Manifest, priority, ensureDownload: true);
        QueueDownload(bundle, DownloadType.Metamap, priority, ensureDownload);
        QueueDownload(bundle, DownloadType.Levels, priority, ensureDownload);
    }

    /// <summary>A player waits for a level: what its bundle lacks goes first, whatever the network costs.</summary>
    public void PrioritizeBundleDownload(string key)
    {
        if (!BundleDownloadEnabled || _bundlesInfo.GetValueOrDefault(key) is not { } bundle) return;
        if (bundle.manifest is null) QueueDownload(bundle, DownloadType.Manifest, HighDownloadPriority, ensureDownload: true);
        if (!bundle.metamapAvailable) QueueDownload(bundle, DownloadType.Metamap, HighDownloadPriority, ensureDownload: true);
        if (!bundle.levelsAvailable) QueueDownload(bundle, DownloadType.Levels, HighDownloadPriority, ensureDownload: true);
        StartFromHead();
    }

    /// <summary>Drops the transfer that runs; the queue stays, and goes on when it is started again.</summary>
    public void SuspendDownload()
    {
        _downloading?.Stop();
        _currentDownload?.Abort();
        (_downloading, _currentDownload, _currentHead) = (null, null, null);
    }

    private void QueueDownload(BundleInfo bundle, DownloadType type, int priority, bool ensureDownload)
    {
        if (!BundleDownloadEnabled) return;
        DownloadInfo? entry = _downloadQueue.Find(other => other.bundleInfo == bundle && other.type == type);
        if (entry is null)
        {
            entry = new DownloadInfo(bundle, type) { priority = priority };
            if (entry.file.Length == 0) return;
            _downloadQueue.Add(entry);
        }
        entry.priority = Math.Min(entry.priority, priority);
        entry.ensureDownload |= ensureDownload;
    }

    /// <summary>Puts the queue in order. What runs goes on, unless something else has come before it.</summary>
    private void StartFromHead()
    {
        DownloadInfo[] sorted = [.. _downloadQueue.OrderBy(static entry => entry.Order)];
        _downloadQueue.Clear();
        _downloadQueue.AddRange(sorted);
        if (_currentHead is null || _currentHead != _downloadQueue.FirstOrDefault()) SuspendDownload();
        if (_downloading is null && _downloadQueue.Count > 0) _downloading = StartTask(Download());
    }

    // Transfers

    private IEnumerator<Wait> Download()
    {
        while (_downloadQueue.Count > 0)
        {
            DownloadInfo next = _downloadQueue[0];
            if (!next.ensureDownload && !CanAutoDownload())
            {
                yield return Wait.Seconds(AutoDownloadCheckTime);
                continue;
            }
            _currentHead = next;
            string address = GenerateDownloadURL(next.file);
            string? error = null;
            for (int attempt = 1; attempt <= MaxDownloadAttempts; attempt++)
            {
                ZDebug.Log($"---------- Downloading {address}, attempts={attempt}");
                WebRequest request = _currentDownload = new WebRequest(address) { TimeoutSeconds = DownloadTimeoutSeconds }.Send(Host);
                yield return request.Answer;
                _currentDownload = null;
                error = request.Error ?? Take(next, address, request.Text);
                if (error is null) break;
                string message = $"---------- Error downloading {address}: {error}";
                if (attempt < MaxDownloadAttempts) ZDebug.LogWarning(message);
                else ZDebug.LogError(message);
            }
            _currentHead = null;
            _downloadQueue.Remove(next);
            // Who hears of it may start the queue anew, which must not happen in the middle of its task.
            bool isThere = error is null;
            Host.Post(() => Announce(next, isThere));
        }
        _downloading = null;
    }

    /// <summary>Makes use of what has arrived; gives what is wrong with it.</summary>
    private string? Take(DownloadInfo part, string address, string text)
    {
        BundleInfo bundle = part.bundleInfo;
        try
        {
            switch (part.type)
            {
                case DownloadType.Manifest:
                    bundle.manifest = BundleManifest.Read(text);
                    foreach (LevelInfo level in bundle.manifest.levelNames) _levelToBundleKeyMap[level.sceneName] = bundle.key;
                    break;
                case DownloadType.Metamap:
                    AddScenes(address, text);
                    bundle.metamapAvailable = true;
                    break;
                case DownloadType.Levels:
                    AddScenes(address, text);
                    bundle.levelsAvailable = true;
                    break;
            }
        }
        catch (Exception exception) when (exception is JsonException or ContentException)
        {
            return exception.Message;
        }
        ZDebug.Log($"---------- Successfully downloaded {address}");
        return null;
    }

    /// <summary>A part holds its scenes by their names. Those of an earlier version leave.</summary>
    private void AddScenes(string address, string text)
    {
        JsonObject scenes = ContentFile.Parse("a bundle", address, text).Json;
        foreach (string name in _bundles.GetValueOrDefault(address) ?? []) Host.Content.AddedScenes.Remove(name);
        _bundles[address] = [.. scenes.Select(static scene => scene.Key)];
        foreach ((string name, JsonNode? scene) in scenes) Host.Content.AddedScenes[name] = scene?.ToJsonString() ?? "{}";
    }

    private void Announce(DownloadInfo part, bool isThere)
    {
        BundleInfo bundle = part.bundleInfo;
        if (!isThere)
        {
            OnBundleDownloadFailure.Raise(bundle.key);
            return;
        }
        switch (part.type)
        {
            case DownloadType.Manifest: OnManifestDownloaded.Raise(bundle.key, bundle.manifest!); break;
            case DownloadType.Metamap: OnMetamapDownloaded.Raise(bundle.key); break;
            case DownloadType.Levels: OnLevelsDownloaded.Raise(bundle.key); break;
        }
    }
}
