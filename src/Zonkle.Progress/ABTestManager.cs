using System.Globalization;
using Zonkle.Engine.Logging;
using Zonkle.Progress.Save;
using Zonkle.Progress.Tunables;

namespace Zonkle.Progress;

/// <summary>
/// Hands test variables to the components that take part. The game has no source of such data: whoever adds one
/// calls <see cref="OnGetUserResourcesDiffResult"/> or <see cref="OnGetUserResourcesDiffError"/>.
/// </summary>
public sealed partial class ABTestManager : Component
{
    public const string GlobalLevelTunablesPrefix = "global_level_tunables";
    public const string CurrentLevelResourceIDSuffix = "_tunables";
    public const string ABTestIDTag = "ab_test_id";

    /// <summary>How many seconds of real time a level, or a component, waits for test data.</summary>
    private const double LongestWait = 3;

    /// <summary>Whether variables meant for every level count.</summary>
    public bool globalTestsEnabled = true;

    private readonly Dictionary<string, Dictionary<string, string>> _testData = [];
    private readonly List<ABTestable> _testables = [];
    private readonly List<string> _takenTests = [];
    private bool _hasReceivedData;
    private bool _requestingData;

    /// <summary>Test data has arrived, its request failed, or tests are off for this player.</summary>
    public event Action? OnReceivedData;

    /// <summary>The ids of the tests that the player takes part in, as told for this level.</summary>
    public IReadOnlyList<string> takenTests => _takenTests;

    /// <summary>Made of the scene's name, which is known before anything else of the level: its components ask for their variables while it is built.</summary>
    private string CurrentLevelResourceID => Host.Scenes.CurrentName + CurrentLevelResourceIDSuffix;

    /// <summary>Whether the wait for test data is over, so that the current level may start.</summary>
    public bool HasReceivedData() => _hasReceivedData;

    /// <summary>Until test data have come, or have taken too long.</summary>
    public Wait UntilDataAreKnown()
    {
        double latest = Clock.RealTime + LongestWait;
        return Wait.Until(() => _hasReceivedData || Clock.RealTime >= latest);
    }

    public override void OnCreate()
    {
        RegisterTestable(LifeManager.instance);
        StartLevel(Host.Scenes.CurrentName);
    }

    public override void OnSceneLoaded(string sceneName) => StartLevel(sceneName);

    // Testables

    /// <summary>Takes a component in, once, and gives it what is known for it.</summary>
    public void RegisterTestable(ABTestable testable)
    {
        if (!_testables.Contains(testable)) _testables.Add(testable);
        ApplyTests(testable);
    }

    public void UnregisterTestable(ABTestable testable) => _testables.Remove(testable);

    public void ApplyTests(ABTestable testable)
    {
        if (_testData.TryGetValue(testable.GetABTestResourceID() ?? CurrentLevelResourceID, out Dictionary<string, string>? variables))
            testable.ApplyABTestVariables(variables);
    }

    public bool TryGetVariable(string resourceID, string variable, out string? returnValue)
    {
        returnValue = _testData.GetValueOrDefault(resourceID)?.GetValueOrDefault(variable);
        return returnValue is not null;
    }

    // Data

    /// <summary>Whether this player belongs to the share that takes part, decided by the last two digits of the id.</summary>
    public static bool CanDoABTests()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return true;
        float share = GameDataTunables.GetABTestsPopulationThrottle();
        string digits = PersistedDataManager.instance.GetPlayerID()[^2..];
        return int.Parse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture) / 255f <= share;
    }

    public void OnGetUserResourcesDiffResult(
        Dictionary<string, Dictionary<string, string>> newData,
        Dictionary<string, Dictionary<string, string>>? oldData = null,
        Dictionary<string, Dictionary<string, string>>? abTestData = null)
    {
        _takenTests.Clear();
        foreach ((string resource, Dictionary<string, string> variables) in newData)
        {
            bool isGlobal = resource.StartsWith(GlobalLevelTunablesPrefix, StringComparison.Ordinal);
            if (isGlobal && !globalTestsEnabled) continue;
            if (variables.Remove(ABTestIDTag, out string? test)) _takenTests.Add(test);
            if (!_testData.TryAdd(resource, variables))
                foreach ((string name, string value) in variables) _testData[resource][name] = value;
            if (isGlobal || resource.StartsWith(CurrentLevelResourceID, StringComparison.Ordinal)) IntegrateLevelTunables(CurrentLevelResourceID);
        }
        _hasReceivedData = true;
        _requestingData = false;
        foreach (ABTestable testable in _testables.ToArray()) ApplyTests(testable);
        OnReceivedData.Raise();
    }

    /// <summary>A failure counts as an answer: those who wait go on.</summary>
    public void OnGetUserResourcesDiffError(string error)
    {
        _hasReceivedData = true;
        _requestingData = false;
        OnReceivedData.Raise();
        Log.Warning("ERROR - OnGetUserResourcesDiffError: " + error);
    }

    /// <summary>Adds to a level's own variables those for every level, and those of resources whose name begins with the level's. Its own win.</summary>
    private void IntegrateLevelTunables(string level)
    {
        _testData.TryAdd(level, []);
        Dictionary<string, string> own = _testData[level];
        foreach ((string resource, Dictionary<string, string> variables) in _testData)
        {
            if (resource == level) continue;
            if (!resource.StartsWith(GlobalLevelTunablesPrefix, StringComparison.Ordinal) && !resource.StartsWith(level, StringComparison.Ordinal)) continue;
            foreach ((string name, string value) in variables) own.TryAdd(name, value);
        }
    }

    private void StartLevel(string sceneName)
    {
        _takenTests.Clear();
        if (!CanDoABTests())
        {
            _hasReceivedData = true;
            OnReceivedData.Raise();
        }
        else if (!_requestingData)
        {
            _requestingData = true;
            if (sceneName != LevelManager.MetamapSceneName) _hasReceivedData = false;
        }
    }
}
