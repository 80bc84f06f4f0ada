namespace Zonkle.Game.Save;

/// <summary>The player's named on/off settings.</summary>
public static class Preferences
{
    public const string TapToShoot = "Tap to shoot";
    public const string ZoomOnHold = "Zoom on hold";
    public const string EnableSound = "Enable sound";
    public const string EnableMusic = "Enable music";
    public const string ShowFullGuide = "Show full guide";
    public const string DecelerateOnSlowPan = "Decelerate on slow pan";
    public const string DecelerateOnSlowWheelPan = "Decelerate on slow wheel pan";
    public const string UseSmallerBall = "Use smaller ball";
    public const string ShowFramerate = "Show framerate";
    public const string ShowDebugDisplay = "Show debug display";
    public const string AutoCompleteTransactions = "Auto-complete transactions";
    public const string DetailedScoreInfoLogs = "Detailed score info logs";
    public const string DrawHitBoxes = "Draw hit boxes";
    public const string GetLivesNotifications = "Get full lives notifications";
    public const string GetChallengeNotifications = "Get challenge notifications";

    // Off until the player agrees: GetChallengeNotifications has no default.
    private static readonly (string Key, bool Value)[] Defaults =
    [
        (TapToShoot, true),
        (ZoomOnHold, true),
        (EnableSound, true),
        (EnableMusic, true),
        (ShowFullGuide, false),
        (DecelerateOnSlowPan, true),
        (DecelerateOnSlowWheelPan, true),
        (UseSmallerBall, false),
        (ShowFramerate, false),
        (ShowDebugDisplay, false),
        (AutoCompleteTransactions, false),
        (DetailedScoreInfoLogs, false),
        (DrawHitBoxes, false),
        (GetLivesNotifications, false),
    ];

    /// <summary>A preference was set: its name and new value.</summary>
    public static event Action<string, bool>? OnPreferenceSet;

    /// <summary>The stored value; a name never stored reads false.</summary>
    public static bool GetPreference(string key) => Owner().GetPreference(key);

    /// <summary>The same as <see cref="GetPreference"/>, for names that read as a question.</summary>
    public static bool Should(string key) => GetPreference(key);

    public static void SetPreference(string key, bool value)
    {
        PersistedDataManager owner = Owner();
        owner.SetPreference(key, value);
        owner.Save();
        OnPreferenceSet?.Invoke(key, value);
    }

    public static void Toggle(string key) => SetPreference(key, !GetPreference(key));

    /// <summary>Every stored name with its value, as a copy.</summary>
    public static Dictionary<string, bool> GetPreferences() => Owner().GetPreferences();

    /// <summary>Stores the defaults in new save data, without saving or telling anybody.</summary>
    internal static void SetDefaultPreferences(PersistedDataManager owner)
    {
        foreach ((string key, bool value) in Defaults) owner.SetPreference(key, value);
    }

    /// <summary>An empty table gets its defaults before its first use; otherwise a game without settings would start mute.</summary>
    private static PersistedDataManager Owner()
    {
        PersistedDataManager owner = PersistedDataManager.Instance;
        if (owner.GetPreferencesCount() == 0)
        {
            SetDefaultPreferences(owner);
            owner.Save();
        }
        return owner;
    }
}
