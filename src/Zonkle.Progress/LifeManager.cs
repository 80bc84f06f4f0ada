using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Progress;

/// <summary>
/// The player's lives. A level never completed costs one when it is lost; they come back one by one. Nothing runs
/// meanwhile: the save data holds when the next one is due, and whoever asks is credited what came due since.
/// </summary>
public sealed class LifeManager : ABTestable
{
    private const int DefaultMaxLives = 5;
    private const int MostLives = 99;
    private const int DefaultLifeRewards = 1;
    private const int DefaultLifeRefillTimeMinutes = 30;

    private const string ABTestVariableLifeRechargeAbsolute = "life_recharge";
    private const string ABTestVariableLifeMaxCountRelative = "life_max_count_adjustment";

    private static readonly PerHost<LifeManager> Instances = new(host => new LifeManager(host));

    private readonly EngineHost _host;

    /// <summary>Seconds until a missing life is back.</summary>
    private float _lifeRefillTime = DefaultLifeRefillTimeMinutes * 60f;

    /// <summary>Lives that an A/B test adds to the maximum.</summary>
    private static readonly PerHost<int> LifeMaxCountAdjustment = new();

    private LifeManager(EngineHost host)
    {
        _host = host;
        UpdateLocalNotification();
    }

    public static LifeManager instance => Instances.Value;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private DateTime Now => _host.Clock.UtcNow;

    public static int CalculateMaxLives() =>
        Math.Clamp(ServerTunablesManager.QueryInt("maxLives", DefaultMaxLives), 1, MostLives)
        + LifeMaxCountAdjustment.Value
        + (ISocialLogin.Current.CurrentAccount is not null ? GetFBLifeReward() : 0);

    /// <summary>How many lives a social login adds.</summary>
    public static int GetFBLifeReward()
    {
        ISocialLogin social = ISocialLogin.Current;
        return social.incentivisedLoginEnabled ? Math.Max(social.incentivisedValue, Math.Min(ServerTunablesManager.QueryInt("fbLifeReward", DefaultLifeRewards), MostLives)) : 0;
    }

    /// <summary>The player's lives, with those that have come due since.</summary>
    public int GetLifeCount()
    {
        CheckForNextLife();
        return Saved.GetLifeCount();
    }

    /// <summary>Whether the player may start a level that can cost a life; unlimited lives count even if he had none left before.</summary>
    public bool HasLife() => GetLifeCount() > 0 || Saved.GetUnlimitedLivesActive();

    /// <summary>The player has a life, or the level needs none since it was scored before.</summary>
    public bool CanPlayLevel(string levelName) => HasLife() || Saved.GetLevelMaxScore(levelName) > 0;

    /// <summary>Credits the lives that came due; true when there were any.</summary>
    public bool CheckForNextLife()
    {
        if (Saved.GetLifeCount() >= CalculateMaxLives()) return false;
        float elapsed = (float)(Now - GetNextLifeTime()).TotalSeconds;
        if (elapsed < 0f) return false;
        AddLives((int)MathF.Floor(elapsed / _lifeRefillTime) + 1, _lifeRefillTime - elapsed % _lifeRefillTime);
        return true;
    }

    /// <summary>When the next missing life is due. After the clock was set back nobody waits for more than one refill.</summary>
    private DateTime GetNextLifeTime()
    {
        DateTime latest = Now.AddSeconds(_lifeRefillTime);
        if (Saved.GetNextLifeTime() > latest) Saved.RecordLifeData(Saved.GetLifeCount(), latest);
        return Saved.GetNextLifeTime();
    }

    public TimeSpan GetTimeUntilNextLife()
    {
        TimeSpan left = GetNextLifeTime() - Now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    /// <summary>Minutes and seconds, like "07:05". Credits a life that came due first.</summary>
    public string GetTimeUntilNextLifeString()
    {
        CheckForNextLife();
        TimeSpan left = GetTimeUntilNextLife();
        return $"{left.Minutes:D2}:{left.Seconds:D2}";
    }

    /// <summary>What stands beside the number of lives: the time until the next one, or that there are no more to come.</summary>
    public string GetCounterText() =>
        GetLifeCount() < CalculateMaxLives() ? GetTimeUntilNextLifeString() : SharedManagers.localizationManager.GetLocalizedString("LIFE_HUD_FULL_ID");

    /// <summary>Gives lives up to the maximum; the next one is due after a full refill unless told otherwise.</summary>
    public void AddLives(int deltaLives, float timeUntilNextLife = float.NaN)
    {
        if (float.IsNaN(timeUntilNextLife))
        {
            // What came due during a level isn't lost with the wait that begins anew.
            CheckForNextLife();
            timeUntilNextLife = _lifeRefillTime;
        }
        int count = Math.Min(CalculateMaxLives(), Saved.GetLifeCount() + deltaLives);
        if (count != Saved.GetLifeCount()) Saved.RecordLifeData(count, Now.AddSeconds(timeUntilNextLife));
        UpdateLocalNotification();
    }

    /// <summary>
    /// Whether losing the loaded level costs a life: not once it (or the last of its series) was completed, nor while
    /// lives are unlimited.
    /// </summary>
    public bool LossCostsLife()
    {
        LevelManager levels = SharedManagers.levelManager;
        string level = _host.Scenes.CurrentName;
        return !levels.HasCompletedLevel(levels.GetFinalLevelInSeries(level) ?? level) && !Saved.GetUnlimitedLivesActive();
    }

    /// <summary>A loss of the loaded level would leave the player without lives: he couldn't start over.</summary>
    public bool IsLastLifeAtStake() => GetLifeCount() == 1 && LossCostsLife();

    /// <summary>Takes a life for the loaded level if its loss costs one.</summary>
    public void DecrementLifeCount()
    {
        if (LossCostsLife()) OnLivesLost(Saved.GetLifeCount(), Math.Max(0, Saved.GetLifeCount() - 1));
    }

    /// <summary>Lives were lost, here or on another computer. A player who had them all waits a full refill for the next one.</summary>
    public void OnLivesLost(int before, int left)
    {
        Saved.RecordLifeData(left, before >= CalculateMaxLives() ? Now.AddSeconds(_lifeRefillTime) : GetNextLifeTime());
        UpdateLocalNotification();
    }

    /// <summary>Brings a count outside 0 to the maximum back into it.</summary>
    public void ClampLifeCount()
    {
        int count = Math.Clamp(Saved.GetLifeCount(), 0, CalculateMaxLives());
        if (count != Saved.GetLifeCount()) Saved.RecordLifeData(count, GetNextLifeTime());
    }

    /// <summary>Schedules the reminder for the moment when all lives are back, or cancels it.</summary>
    public void UpdateLocalNotification()
    {
        LocalNotificationManager notifications = LocalNotificationManager.GetInstance();
        notifications.CancelLocalNotficationCategory(NotificationCategory.LivesFull);
        int missing = CalculateMaxLives() - Saved.GetLifeCount();
        if (missing <= 0 || !Preferences.GetPreference(Preferences.getLivesNotifications)) return;
        DateTime full = GetNextLifeTime().AddSeconds(_lifeRefillTime * (missing - 1));
        notifications.ScheduleLocalNotification(NotificationCategory.LivesFull, (int)(full - Now).TotalSeconds);
    }

    // A/B tests

    /// <summary>Lives take the test variables that belong to no level.</summary>
    public string GetABTestResourceID() => "";

    /// <summary>A test changes either the refill time or the maximum.</summary>
    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableLifeRechargeAbsolute, out string? recharge))
        {
            int minutes = DefaultLifeRefillTimeMinutes;
            ABTestManager.TryConvertValueAbsolute(recharge, ref minutes, 1);
            _lifeRefillTime = minutes * 60f;
        }
        else if (variables.TryGetValue(ABTestVariableLifeMaxCountRelative, out string? adjustment))
        {
            ABTestManager.TryConvertValueAbsolute(adjustment, ref LifeMaxCountAdjustment.Value, 0);
        }
    }

    // The social network

    public void OnFBInit() => ClampLifeCount();

    /// <summary>The first login gives its reward once; a logout takes the larger maximum away again.</summary>
    public void OnFBLoginChanged(bool loggedIn)
    {
        if (loggedIn)
        {
            if (Saved.GetLifeReward() > 0) return;
            int reward = GetFBLifeReward();
            AddLives(reward);
            Saved.SetLifeReward(reward);
        }
        ClampLifeCount();
    }

    // The Master heart makes lives unlimited until the last level is won. Dialogs name an earlier level as its end, and a later one as the player gets on.

    /// <summary>The number of the level that dialogs name as the heart's end, as the map shows it.</summary>
    public int GetMasterHeartExpirationLevel(bool atCrewGate) => Math.Min(SharedManagers.levelManager.GetLevelNumberOfNextSeries(atCrewGate) + 2, LastLevelNumber);

    public int GetMasterHeartRemainingLevelCount(bool atCrewGate) =>
        SharedManagers.levelManager.GetLevelNumberOfNextSeries(atCrewGate) + (atCrewGate ? 0 : 1) - SharedManagers.levelManager.GetUnlockedLevelNumber();

    /// <summary>Whether to warn the player that the heart ends, which it does only with the last level.</summary>
    public bool IsMasterHeartEnding(int warningLevels) =>
        Saved.GetUnlimitedLivesActive() && GetMasterHeartExpirationLevel(true) == LastLevelNumber && GetMasterHeartRemainingLevelCount(true) <= warningLevels;

    private static int LastLevelNumber => SharedManagers.levelManager.GetLevelNumber(SharedManagers.levelManager.levelNames[^1].sceneName) + 1;
}
