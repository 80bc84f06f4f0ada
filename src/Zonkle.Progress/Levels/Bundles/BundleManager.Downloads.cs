using System.Text.Json;
using System.Text.Json.Nodes;
using Zonkle.Engine.Net;
using Zonkle.Progress.Tunables;
using static Zonkle.Progress.Levels.Bundles.DownloadInfo;

namespace Zonkle.Progress.Levels.Bundles;

/// <summary>One part after the other is fetched, the most urgent first.</summary>
public sealed partial class BundleManager
{
    private const int MaxDownloadAttempts = 3;

    /// <summary>For a bundle that a player is waiting for.</summary>
    private const int HighDownloadPriority = -100;

    /// <summary>Seconds between two looks for a network that costs nothing.</summary>
    private const float AutoDownloadCheckTime = 5f;

    private const float DownloadTimeoutSeconds = 60f;

    /// <summary>The first entry is the one being downloaded.</summary>
    private readonly List<DownloadInfo> _downloadQueue = [];

    /// <summary>The names of the scenes that each part has added, by the part's address.</summary>
    private readonly Dictionary<string, List<string>> _bundles = [];

    private TaskHandle? _downloading;
    private WebRequest? _currentDownload;

    /// <summary>What the running task fetches; null while it waits.</summary>
    private DownloadInfo? _currentHead;

    /// <summary>The downloads still to come, in order: the bundle's key, the part, and whether it may use a network that costs money.</summary>
    public IEnumerable<(string Key, DownloadType Type, bool IsEnsured)> Queue => _downloadQueue.Select(static entry => (entry.bundleInfo.key, entry.type, entry.ensureDownload));

    /// <summary>Whether there is a network that doesn't charge for data.</summary>
    public static bool CanAutoDownload() => Platform.GetNetworkStatus() == EPlatform_Network_Status.Network_Status_OK_WIFI;

    public static string GenerateDownloadURL(string file) => $"{ServerTunablesManager.GetBaseURL()}bundles/{file}";

    /// <summary>Whether a bundle's levels are on their way; not while they wait for a network that costs nothing.</summary>
    public bool IsDownloadingLevels(string key) => _currentHead is { type: DownloadType.Levels } head && head.bundleInfo.key == key;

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
        StartDownloads();
    }

    /// <summary>Ends the running transfer, and keeps the queue for the next start.</summary>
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

    /// <summary>Sorts the queue and starts it. A running transfer ends only when something more urgent has come before it.</summary>
    private void StartDownloads()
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
            // A listener may restart the queue, which must not happen inside the queue's own task.
            bool isThere = error is null;
            Host.Post(() => Announce(next, isThere));
        }
        _downloading = null;
    }

    /// <summary>Puts a downloaded part to use; returns what is wrong with it, or null.</summary>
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

    /// <summary>Adds a part's scenes to the content by name, in place of those that an earlier file of the same address had added.</summary>
    private void AddScenes(string address, string text)
    {
        JsonObject scenes = ContentFile.Parse("a bundle", address, text).Json;
        UnloadAssetBundle(address);
        _bundles[address] = [.. scenes.Select(static scene => scene.Key)];
        foreach ((string name, JsonNode? scene) in scenes) Host.Content.AddedScenes[name] = scene?.ToJsonString() ?? "{}";
    }

    private void UnloadAssetBundle(string address)
    {
        if (!_bundles.Remove(address, out List<string>? scenes)) return;
        foreach (string name in scenes) Host.Content.AddedScenes.Remove(name);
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
