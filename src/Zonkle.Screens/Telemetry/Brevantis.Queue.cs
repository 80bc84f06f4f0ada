/*
 * Holds the waiting records in a list and mirrors it to a file as JSON. State changes drive the
 * file: setQueueState loads it on leaving Uninitialized and writes it on entering Saved. Loading
 * and saving both cut the list to MaxQueueSize, so between them it may be longer.
 */
using Zonkle.Engine.Json;
using Zonkle.Services.Local;

namespace Zonkle.Screens.Telemetry;

/// <summary>The records that wait to be sent, and the file that keeps them from run to run.</summary>
public sealed partial class Brevantis
{
    private const string METRICS_QUEUE_FILE = "metrics_data_v1.bin";
    private const int MaxQueueSize = 6;

    /// <summary>The oldest first.</summary>
    private List<JsonMap> _metricsQueue = [];

    private EQueueState _queueState = EQueueState.Uninitialized;

    private enum EQueueState
    {
        Nil = 0,

        /// <summary>The file wasn't read yet.</summary>
        Uninitialized = 1,

        /// <summary>Changed since the file was written.</summary>
        Dirty = 2,

        Saved = 3,
    }

    private string QueuePath => Host.Data.PathOf(METRICS_QUEUE_FILE);

    /// <summary>
    /// Loading comes first, so that a save straight from Uninitialized writes the last run's
    /// records back along with the new ones. Asking for the present state does nothing: to write
    /// again, set Dirty and then Saved.
    /// </summary>
    private void setQueueState(EQueueState state)
    {
        if (state == _queueState) return;
        if (_queueState == EQueueState.Uninitialized) loadMetricsQueue();
        _queueState = state;
        if (state == EQueueState.Saved) saveMetricsQueue();
    }

    private void DropWhatIsRefused()
    {
        if (!PlayerConsent.Current.Refuses) return;
        // List and file go together, as either one left over would bring the records back, by the
        // next save or the next load.
        _metricsQueue.Clear();
        LocalService.Drop(QueuePath);
    }

    private void ensureQueueLimit()
    {
        // With 8 records the surplus is 2 and the first two go, the oldest; with 6 or fewer
        // nothing happens.
        int surplus = _metricsQueue.Count - MaxQueueSize;
        if (surplus <= 0) return;
        ZDebug.LogWarning($"Removing {surplus} messages from the metrics queue.");
        _metricsQueue.RemoveRange(0, surplus);
    }

    private void saveMetricsQueue()
    {
        ensureQueueLimit();
        ZDebug.Log($"Saving metrics to file: {_metricsQueue.Count}");
        try
        {
            File.WriteAllText(QueuePath, JsonText.Write(_metricsQueue));
        }
        catch (ArgumentException exception)
        {
            ZDebug.LogWarning($"Error saving to offline metrics store: {exception.Message}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"Error saving offline metrics store: {exception.Message}");
        }
    }

    /// <summary>Puts what the last run left before what has come since.</summary>
    private void loadMetricsQueue()
    {
        try
        {
            if (!File.Exists(QueuePath)) File.WriteAllText(QueuePath, "");
            if (JsonText.Parse(File.ReadAllText(QueuePath)) is not List<object?> list) throw new FormatException("the file holds no list");
            List<JsonMap> kept = [.. list.OfType<JsonMap>()];
            ZDebug.Log($"Loaded metrics from file: {kept.Count}");
            // Reached only once the whole text has parsed, so a broken file leaves the records in
            // memory as they were.
            _metricsQueue = [.. kept, .. _metricsQueue];
            ensureQueueLimit();
        }
        catch (FormatException exception)
        {
            ZDebug.LogWarning($"Error reading from offline metrics store: {exception.Message}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogWarning($"Error loading offline metrics store: {exception.Message}");
        }
    }
}
