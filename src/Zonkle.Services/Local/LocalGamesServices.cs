using Zonkle.Engine.Json;

namespace Zonkle.Services.Local;

/// <summary>
/// Stands in for the games services: everybody is signed in until he signs out. It keeps the highest progress of each
/// achievement, hangs out a pennant for a new one, and shows them all.
/// </summary>
public sealed class LocalGamesServices : Component
{
    private const string SignedOutKey = "signedOut", ProgressKey = "progress";
    private const int Complete = 100;

    private readonly LocalService _service = new("games");
    private bool _hasTried;

    public static LocalGamesServices Instance => AppWide<LocalGamesServices>.GetOrCreate("LocalGamesServices");

    public bool IsSignedIn { get; private set; }

    /// <summary>Signing in includes the permission to report progress.</summary>
    public bool HasPermission => IsSignedIn;

    private JsonMap Progress
    {
        get
        {
            if (_service.Kept.GetMap(ProgressKey) is { } known) return known;
            var made = new JsonMap();
            _service.Kept[ProgressKey] = made;
            return made;
        }
    }

    /// <summary>The first call in a run, which nobody asked for, doesn't sign in a player who has signed out.</summary>
    public void SignIn(Action<bool> answered)
    {
        bool isAsked = _hasTried;
        _hasTried = true;
        _service.Answer(() =>
        {
            IsSignedIn = !LocalService.IsOffline && (isAsked || !_service.Kept.ContainsKey(SignedOutKey));
            if (IsSignedIn && _service.Kept.Remove(SignedOutKey)) _service.Keep();
            answered(IsSignedIn);
        });
    }

    public void SignOut()
    {
        IsSignedIn = false;
        _service.Kept[SignedOutKey] = true;
        _service.Keep();
    }

    public void Increment(string identifier, int steps, Action<bool> answered)
    {
        int before = ProgressOf(identifier), now = Math.Clamp(steps, before, Complete);
        if (now > before)
        {
            Progress[identifier] = (long)now;
            _service.Keep();
            if (now == Complete) IGameSide.Current.ShowNewAchievement(identifier);
        }
        _service.Answer(() => answered(true));
    }

    /// <summary>In percent.</summary>
    public int ProgressOf(string identifier) => Progress.TryGetValue(identifier, out object? percent) && percent is long whole ? (int)whole : 0;

    public void ShowAchievements() => IGameSide.Current.ShowAchievements();
}
