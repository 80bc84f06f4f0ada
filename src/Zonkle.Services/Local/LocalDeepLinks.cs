using Zonkle.Engine.Logging;

namespace Zonkle.Services.Local;

/// <summary>
/// Links that the system opens with this game, like "reduzir://facebook". The program started with one leaves it in the
/// data folder, where the running game finds it: often that is the same program, sometimes one that runs already.
/// </summary>
[SystemClass("com.qz.android_platform.DeepLinkController")]
public sealed class LocalDeepLinks : IFrameService
{
    private const string FileName = "link.txt";
    private const int LongestLink = 2000;
    private const double SecondsBetweenLooks = 0.5;

    /// <summary>How long a running game may take to answer: it may still be starting from a slow disk.</summary>
    private const int PatienceMilliseconds = 10_000;

    private readonly HashSet<string> _schemes = [];
    private readonly Dictionary<string, string> _methods = [];

    private EngineHost _host = null!;
    private string? _receiver;
    private Uri? _waiting;
    private double _nextLook;

    public FrameStage Stage => FrameStage.Input;

    private static LocalDeepLinks Here => EngineHost.Current.Service<LocalDeepLinks>();

    public static void RegisterDeepLinkObject(string objectName) => Here._receiver = objectName;

    public static void RegisterDeepLinkScheme(string scheme) => Here._schemes.Add(scheme);

    public static void RegisterDeepLinkCommand(string command, string method) => Here._methods[command] = method;

    /// <summary>Leaves a link for the game that uses this data folder, or "", which only calls its window forward.</summary>
    public static bool Leave(string dataFolder, string link)
    {
        string path = Path.Combine(dataFolder, FileName);
        // Each start writes a file of its own, since an impatient player may start the game several times at once.
        string temporary = $"{path}.{Path.GetRandomFileName()}";
        try
        {
            File.WriteAllText(temporary, link);
            File.Move(temporary, path, overwrite: true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The link can't be handed over: {exception.Message}");
            return false;
        }
    }

    /// <summary>
    /// Leaves a link for a game that runs already, and waits for it; false when the game doesn't answer, or has ended.
    /// </summary>
    public static bool Call(string dataFolder, string link, Func<bool> hasEnded)
    {
        if (!Leave(dataFolder, link)) return false;
        string path = Path.Combine(dataFolder, FileName);
        bool isTaken = false;
        SpinWait.SpinUntil(() => (isTaken = !File.Exists(path)) || hasEnded(), PatienceMilliseconds);
        if (!isTaken) File.Delete(path);
        return isTaken;
    }

    public void Attach(EngineHost host) => _host = host;

    public void RunFrame()
    {
        if (_host.Clock.RealTime < _nextLook) return;
        _nextLook = _host.Clock.RealTime + SecondsBetweenLooks;
        string path = _host.Data.PathOf(FileName);
        if (File.Exists(path)) Take(path);
        // In a level, and until the game is ready for it, the link waits.
        if (_waiting is null || _receiver is null || SystemSide.Find(_host, _receiver) is null) return;
        SystemSide.Send(_host, _receiver, _methods[_waiting.Host], Uri.UnescapeDataString(_waiting.PathAndQuery.TrimStart('/')));
        _waiting = null;
    }

    /// <summary>Anybody can write a link: only what was registered is followed.</summary>
    private void Take(string path)
    {
        try
        {
            string text = File.ReadAllText(path);
            File.Delete(path);
            _host.Display.ComeForward();
            if (text.Length == 0) return;
            if (text.Length <= LongestLink && Uri.TryCreate(text, UriKind.Absolute, out Uri? link) && _schemes.Contains(link.Scheme) && _methods.ContainsKey(link.Host)) _waiting = link;
            else Log.Warning("The game was opened with a link that it doesn't know.");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be read now: {exception.Message}");
        }
    }
}
