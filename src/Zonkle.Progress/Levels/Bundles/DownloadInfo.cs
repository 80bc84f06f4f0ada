namespace Zonkle.Progress.Levels.Bundles;

/// <summary>A part of a bundle that waits for its download.</summary>
public sealed class DownloadInfo(BundleInfo bundleInfo, DownloadInfo.DownloadType type)
{
    /// <summary>The parts, in the order in which they are downloaded.</summary>
    public enum DownloadType { Manifest = 0, Metamap = 1, Levels = 2 }

    /// <summary>Manifests go first, since they tell which levels there are.</summary>
    private const int ManifestDownloadPriority = -1000;

    public BundleInfo bundleInfo { get; } = bundleInfo;

    public DownloadType type { get; } = type;

    /// <summary>Lower ones come first.</summary>
    public int priority { get; set; }

    /// <summary>Whether the part is downloaded even where the network costs money.</summary>
    public bool ensureDownload { get; set; }

    public string file => type switch
    {
        DownloadType.Manifest => bundleInfo.manifestFile,
        DownloadType.Metamap => bundleInfo.metamapFile,
        _ => bundleInfo.levelsFile,
    };

    public (int, DownloadType) Order => (priority + (type == DownloadType.Manifest ? ManifestDownloadPriority : 0), type);
}
