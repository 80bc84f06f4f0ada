using System.Net.Mime;
using System.Runtime.InteropServices;
using System.Text;
using Zonkle.Engine.Logging;
using Zonkle.Engine.Net;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for a crash reporter. What fails in a run is described in one file of the data folder's "crashes", with
/// what the game had logged before. The next start sends it to the address that "crashServer" in services.json names.
/// </summary>
public sealed class LocalCrashReporter
{
    private const int MostLines = 30;
    private const int MostReportsInARun = 10;
    private const int MostFiles = 20;
    private const float PostTimeoutSeconds = 15f;

    private static readonly PerHost<LocalCrashReporter> Instances = new(host => new LocalCrashReporter(host));

    private readonly EngineHost _host;

    /// <summary>What was logged since the last report. Guards the file too: entries come on any thread.</summary>
    private readonly Queue<string> _lines = new();

    private readonly string _filePath;
    private int _reports;

    private LocalCrashReporter(EngineHost host)
    {
        _host = host;
        _filePath = Path.Combine(Folder, $"{host.Clock.UtcNow:yyyy-MM-dd HH.mm.ss}.txt");
    }

    public static LocalCrashReporter Instance => Instances.Value;

    /// <summary>
    /// While false, nothing is described or sent. Descriptions that exist are deleted if the player refuses.
    /// </summary>
    public bool IsCollectionEnabled
    {
        get;
        set
        {
            if (PlayerConsent.Current.Refuses && Directory.Exists(Folder)) LocalService.Drop(Directory.GetFiles(Folder, "*.txt"));
            if (field == value) return;
            field = value;
            if (value) Log.Written += Hear;
            else Log.Written -= Hear;
            if (value) SendEarlierReports();
        }
    }

    private string Folder => _host.Data.PathOf("crashes");

    /// <summary>Answers later with what is missing, or null when all is there.</summary>
    public void CheckAndFixDependencies(Action<string?> answered)
    {
        string? missing = null;
        try
        {
            Directory.CreateDirectory(Folder);
            foreach (string file in Directory.GetFiles(Folder).Order().SkipLast(MostFiles)) File.Delete(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            missing = exception.Message;
        }
        _host.Post(() => answered(missing));
    }

    /// <summary>Describes the failure by which the program ends.</summary>
    public void ReportEnd(Exception exception)
    {
        if (IsCollectionEnabled) Report("The game ended by this", exception.ToString());
    }

    private void Hear(LogEntry entry)
    {
        if (entry.Kind == LogKind.Exception) Report($"The game went on after this in {entry.Context ?? "no component"}", $"{entry.Text}\n{entry.Stack}");
        lock (_lines)
        {
            _lines.Enqueue($"{_host.Clock.UtcNow:HH:mm:ss} [{entry.Kind}] {entry.Text}");
            if (_lines.Count > MostLines) _lines.Dequeue();
        }
    }

    private void Report(string title, string failure)
    {
        lock (_lines)
        {
            if (_reports++ >= MostReportsInARun) return;
            var text = new StringBuilder();
            if (_reports == 1)
            {
                text.AppendLine($"{Product.Name} {Platform.GetBundleVersion()} on {RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}");
                text.AppendLine();
            }
            text.AppendLine($"{title}, at {_host.Clock.UtcNow:yyyy-MM-dd HH:mm:ss} UTC in the scene '{_host.Scenes.CurrentName}', {_host.Clock.RealTime:0} s after the start:");
            text.AppendLine(failure);
            text.AppendLine(_lines.Count > 0 ? "Logged before:" : "Nothing was logged before.");
            foreach (string line in _lines) text.AppendLine(line);
            text.AppendLine();
            _lines.Clear();
            try
            {
                File.AppendAllText(_filePath, text.ToString());
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // The console shows the failure, too.
            }
        }
    }

    private void SendEarlierReports()
    {
        string address = ServiceSettings.Get("crashServer");
        if (address.Length == 0) return;
        foreach (string file in Directory.GetFiles(Folder))
        {
            if (file == _filePath) continue;
            var request = new WebRequest(address, "POST", File.ReadAllBytes(file))
            {
                Headers = { ["Content-Type"] = MediaTypeNames.Text.Plain }, TimeoutSeconds = PostTimeoutSeconds,
            };
            request.Completed += answer =>
            {
                if (answer.Error is null) File.Delete(file);
            };
            request.Send(_host);
        }
    }
}
