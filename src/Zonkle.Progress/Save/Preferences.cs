namespace Zonkle.Progress.Save;

/// <summary>The player's named on/off settings.</summary>
public static class Preferences
{
    public const string tapToShoot = "Tap to shoot";
    public const string zoomOnHold = "Zoom on hold";
    public const string enableSound = "Enable sound";
    public const string enableMusic = "Enable music";
    public const string showFullGuide = "Show full guide";
    public const string decelerateOnSlowPan = "Decelerate on slow pan";
    public const string decelerateOnSlowWheelPan = "Decelerate on slow wheel pan";
    public const string useSmallerBall = "Use smaller ball";
    public const string showFramerate = "Show framerate";
    public const string showDebugDisplay = "Show debug display";
    public const string autoCompleteTransactions = "Auto-complete transactions";
    public const string detailedScoreInfoLogs = "Detailed score info logs";
    public const string drawHitBoxes = "Draw hit boxes";
    public const string getLivesNotifications = "Get full lives notifications";
    public const string getChallengeNotifications = "Get challenge notifications";

    // Off until the player agrees: getChallengeNotifications has no default.
    private static readonly (string Key, bool Value)[] Defaults =
    [
        (tapToShoot, true),
        (zoomOnHold, true),
        (enableSound, true),
        (enableMusic, true),
        (showFullGuide, false),
        (decelerateOnSlowPan, true),
        (decelerateOnSlowWheelPan, true),
        (useSmallerBall, false),
        (showFramerate, false),
        (showDebugDisplay, false),
        (autoCompleteTransactions, false),
        (detailedScoreInfoLogs, false),
        (drawHitBoxes, false),
        (getLivesNotifications, false),
    ];

    private static readonly PerHost<Action<string, bool>?> PreferenceSet = new();

    /// <summary>A preference was set: its name and new value.</summary>
    public static event Action<string, bool>? OnPreferenceSet
    {
        add => PreferenceSet.Value += value;
        remove => PreferenceSet.Value -= value;
    }

    /// <summary>The stored value; a name never stored reads false.</summary>
    public static bool GetPreference(string key) => Owner().GetPreference(key);

    /// <summary>The same as <see cref="GetPreference"/>, for names that read as a question.</summary>
    public static bool Should(string key) => GetPreference(key);

    public static void SetPreference(string key, bool value)
    {
        PersistedDataManager owner = Owner();
        owner.SetPreference(key, value);
        owner.Save();
        PreferenceSet.Value.Raise(key, value);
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
        PersistedDataManager owner = PersistedDataManager.instance;
        if (owner.GetPreferencesCount() == 0)
        {
            SetDefaultPreferences(owner);
            owner.Save();
        }
        return owner;
    }
}
