using Zonkle.Engine.Files;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save.Calden;

/// <summary>
/// Stores one kind of record for all accounts of the player. When the service holds a newer copy, both are merged, the
/// game goes on with the result, and that is stored.
/// </summary>
public sealed class Persistor<T> where T : PersistableData, new()
{
    private const string CHANGE_NUMBER_VERSION = "v2";

    /// <summary>
    /// Key of the marks in a stored record. Every copy that is sent gets a mark, and names it before those of all copies
    /// that were merged into it. If the answer to a save was lost, this computer finds the save's mark in the service's
    /// record, and knows from which of its copies other computers went on.
    /// </summary>
    private const string MarksKey = "marks";

    private const int MostMarks = 200;

    /// <summary>
    /// Takes the place of a change number after a deletion that wasn't answered, or not for all accounts: nobody knows
    /// whether the record still exists. The next save goes out as that of a new player, so that the service takes it or
    /// returns what it has to merge.
    /// </summary>
    private const int Unsure = -1;

    private readonly MotraHttpStringPoster _poster;
    private readonly string _serverUri;
    private readonly ResolveCallback _resolveFunc;
    private readonly Action<T> _loadAction;
    private readonly Func<bool> _isFileKept;
    private readonly IntervalChecker _intervalChecker;
    private readonly ChangeNumberStorage _changeNumbers;
    private readonly string _folder;
    private readonly SentCopies _sent;

    /// <summary>The service's last copy for each type of account: the records of two accounts may differ.</summary>
    private readonly Dictionary<string, T> _lastSaves = [];

    /// <summary>The marks of all records that have come from the service; they go out with the next save.</summary>
    private List<string> _marks = [];

    /// <summary>How long the service wants to be left alone after a save.</summary>
    private TimeSpan _interval = TimeSpan.FromMinutes(4);

    /// <param name="isFileKept">False while the save file can't be written.</param>
    public Persistor(MotraHttpStringPoster poster, string persistentDataPath, string serverUri, ResolveCallback resolve, Action<T> load, Func<bool> isFileKept)
    {
        (_poster, _folder, _serverUri, _resolveFunc, _loadAction, _isFileKept) = (poster, persistentDataPath, serverUri, resolve, load, isFileKept);
        _intervalChecker = new IntervalCheckerImpl(poster.Host.Clock);
        _changeNumbers = new ChangeNumberStorage(persistentDataPath, CHANGE_NUMBER_VERSION, typeof(T).Name + "changenumber.txt");
        _sent = new SentCopies(Path.Combine(persistentDataPath, typeof(T).Name + "sent.txt"), isFileKept);
        ReadLastSave("");
        // Earlier versions had one file for all accounts.
        if (_lastSaves.TryGetValue("", out T? common)) _lastSaves[Account.FacebookType] = common;
        ReadLastSave(Account.FacebookType);
    }

    /// <summary>
    /// Merges the service's copy with the player's present data, given the save that both go back to; null gives up.
    /// The data that was sent doesn't count: the player went on while the request was under way.
    /// </summary>
    public delegate T? ResolveCallback(T lastSuccessfulSave, T dataOnServer);

    /// <summary>
    /// Saves for all accounts in one request, or deletes their records. A save calls back at least once, when all are
    /// done; a deletion once, and succeeds only if all are gone.
    /// </summary>
    public void saveMultiple(IReadOnlyList<Account> accounts, T data, Action<CaldenResponseStatus, string> onComplete, bool deleteFlag)
    {
        if (!deleteFlag && _intervalChecker.tooSoon(_interval))
        {
            onComplete(CaldenResponseStatus.RequestLimitExceeded, "");
            return;
        }
        JsonMap sent = ObjectParser.toJsonDictionary(data);
        var request = new JsonMap
        {
            ["dto"] = sent,
            ["playerData"] = accounts.Select(account => Describe(account, data, _changeNumbers.Read(account), deleteFlag)).ToList(),
            ["execute"] = "save",
        };
        if (!deleteFlag) Mark(sent, accounts);
        string networkError = "";
        Post(request, onComplete, answer =>
        {
            if (deleteFlag)
            {
                EndDeletion(accounts, PersistorResponse<T>.ReadAll(answer), networkError, onComplete);
                return;
            }
            List<PersistorResponse<T>> responses = PersistorResponse<T>.ReadAll(answer);
            if (responses.Find(static response => response.Status is CaldenResponseStatus.ServerError or CaldenResponseStatus.AuthenticationError) is { } refusal)
            {
                onComplete(refusal.Status, refusal.Status.ToString());
                return;
            }
            // A merge sends another request. Only when all accounts are done may the owner save again, or end the program.
            int open = responses.Count(response => accounts.Any(account => account.Id == response.AccountNumber));
            var ends = new List<(CaldenResponseStatus Status, string Text)>();
            // Merges come first: they must know whether the player has started over, and a finished save clears that note.
            // Deletions come last: they make him start over.
            foreach (PersistorResponse<T> response in responses
                .OrderBy(static response => response.Status == CaldenResponseStatus.DeleteSuccess).ThenByDescending(static response => response.Status))
            {
                _interval = TimeSpan.FromSeconds(response.deltaInterval);
                if (accounts.FirstOrDefault(account => account.Id == response.AccountNumber) is not { } account) continue;
                if (response.Status == CaldenResponseStatus.NeedsResolve) data = Resolve(account, response, data, End);
                else Finish(account, response, sent, End);
            }
            if (open == 0) onComplete(CaldenResponseStatus.ServerError, networkError);

            void End(CaldenResponseStatus status, string text)
            {
                ends.Add((status, text));
                if (ends.Count == open) ends.ForEach(end => onComplete(end.Status, end.Text));
            }
        }, error => networkError = error);
    }

    /// <summary>
    /// Whether a deletion from this computer had no clear answer. The player was told that it failed, so he goes on,
    /// whatever the service has done.
    /// </summary>
    public bool IsUnsureOf(Account account) => _changeNumbers.Read(account) == Unsure;

    /// <summary>Lets the next save go out at once.</summary>
    public void ClearInterval() => _intervalChecker.Clear();

    /// <summary>
    /// The player starts over. The service has deleted the records of some accounts, which begin anew; what it still has
    /// of the others is replaced with the next save.
    /// </summary>
    public void Forget(IEnumerable<Account> deleted)
    {
        foreach (Account account in deleted) _changeNumbers.Write(account, 0);
        _sent.StartOver();
        foreach (string type in (ReadOnlySpan<string>)["", Account.FacebookType]) File.Delete(LastSavePathOf(type));
        _lastSaves.Clear();
        _marks = [];
    }

    /// <summary>Sends a request. Whatever the answer holds, the save comes to an end.</summary>
    private void Post(JsonMap request, Action<CaldenResponseStatus, string> onComplete, Action<string> handle, Action<string>? errorCallback = null) =>
        _poster.UploadString(_serverUri, JsonText.Write(request), answer =>
        {
            try
            {
                handle(answer);
            }
            catch (Exception exception)
            {
                ZDebug.LogException(exception);
                onComplete(CaldenResponseStatus.ServerError, "");
            }
        }, errorCallback);

    private void EndDeletion(
        IReadOnlyList<Account> accounts, List<PersistorResponse<T>> responses, string networkError, Action<CaldenResponseStatus, string> onComplete)
    {
        foreach (Account account in accounts) _changeNumbers.Write(account, Unsure);
        PersistorResponse<T>[] gone = [.. responses.Where(response => response.lastDeletedDate != 0 && accounts.Any(account => account.Id == response.AccountNumber))];
        if (gone.Length == accounts.Count) onComplete(CaldenResponseStatus.DeleteSuccess, $"{gone[0].lastDeletedDate}");
        else onComplete(CaldenResponseStatus.DeleteFailure, networkError == "" ? "Server Error" : networkError);
    }

    private void Finish(Account account, PersistorResponse<T> response, JsonMap sent, Action<CaldenResponseStatus, string> onComplete)
    {
        ZDebug.Log($"handleSuccess response string \t{response}");
        if (response.Status == CaldenResponseStatus.DeleteSuccess)
        {
            // The record was deleted, and what was sent wasn't kept. The next save begins a new one, which can't have been
            // deleted yet: a service that still says so is broken, and would make the player start over without end.
            bool isNew = _changeNumbers.Read(account) == 0;
            _changeNumbers.Write(account, 0);
            onComplete(isNew ? CaldenResponseStatus.ServerError : response.Status, account.Id);
            return;
        }
        // From now on this computer saves under the account's new name: the deletion that changed the name is no longer to be followed.
        if (account.AccountType != "" && response.maskedId is { Length: > 0 } name && name != DeletedAccountInfo.GetLocalMaskedID())
            new DeletedAccountInfo(name, response.lastDeletedDate).WriteDeletedAccountInfo();
        Remember(account, response.cn, sent);
        _sent.EndStart();
        _intervalChecker.setLastEventTime();
        onComplete(CaldenResponseStatus.Success, "");
    }

    /// <summary>
    /// Keeps the service's copy as the base of the next merge. The number is written last: without it that copy is only
    /// merged once more.
    /// </summary>
    private void Remember(Account account, long changeNumber, JsonMap onServer)
    {
        _lastSaves[account.AccountType] = Copy(onServer);
        // While the save file can't be written, neither is this copy: the next start would compare the old save file with it,
        // and take the old values for changes.
        if (!_isFileKept()) return;
        onServer[MarksKey] = _marks;
        string path = LastSavePathOf(account.AccountType);
        try
        {
            SafeFile.Write(path, JsonText.Write(onServer));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"{path} can't be written: {exception.Message}");
        }
        _sent.Forget(account);
        _changeNumbers.Write(account, changeNumber);
    }

    /// <summary>
    /// Merges the service's copy and saves the result. Returns what the player goes on with, so that the next account
    /// gets the same.
    /// </summary>
    private T Resolve(Account account, PersistorResponse<T> response, T data, Action<CaldenResponseStatus, string> onComplete)
    {
        ZDebug.Log($"handleResolve response string \t{response}");
        // After a new start the service's old progress doesn't count. But a record whose change number is 0 began anew,
        // too, and holds only new progress.
        bool isKnown = _changeNumbers.Read(account) != 0;
        bool isLeftBehind = _sent.AreAllOld && isKnown;
        List<string> marks = ReadMarks(response.Record);
        string? unanswered = _sent.FindLast(account, marks, JsonText.Write(ObjectParser.toJsonDictionary(response.dto!)));
        // The last copy that this computer and the service had in common.
        T last = JsonText.TryParseMap(unanswered, out JsonMap? copy) ? Copy(copy)
            : isKnown && _lastSaves.TryGetValue(account.AccountType, out T? known) ? known : new T();
        JsonMap before = ObjectParser.toJsonDictionary(last);
        // Fields that the record lacks count as unchanged.
        T theirs = Copy(before);
        ObjectParser.setObjectFieldsFromJsonDictionary(theirs, response.Record);
        // Kept as JSON, since the merge changes the copy.
        JsonMap onServer = ObjectParser.toJsonDictionary(theirs);
        if (!isLeftBehind && JsonText.Write(onServer) != JsonText.Write(before))
        {
            if (_resolveFunc(last, theirs) is not { } merged)
            {
                onComplete(CaldenResponseStatus.ServerError, "");
                return data;
            }
            _loadAction(merged);
            data = merged;
        }
        AddMarks(marks);
        Remember(account, response.cn, onServer);
        Save(account, data, response.cn, onComplete);
        return data;
    }

    private void Save(Account account, T data, long changeNumber, Action<CaldenResponseStatus, string> onComplete)
    {
        JsonMap sent = ObjectParser.toJsonDictionary(data);
        JsonMap request = Describe(account, data, changeNumber, isDeletion: null);
        request.Insert(0, "dto", sent);
        request["execute"] = "save";
        if (_intervalChecker.tooSoon(_interval))
        {
            onComplete(CaldenResponseStatus.RequestLimitExceeded, "");
            return;
        }
        Mark(sent, [account]);
        Post(request, onComplete, answer =>
        {
            PersistorResponse<T> response = PersistorResponse<T>.Read(answer);
            _interval = TimeSpan.FromSeconds(response.deltaInterval);
            if (response.Status == CaldenResponseStatus.NeedsResolve)
            {
                // Another computer has saved during the merge, or the service is broken and always claims so: the owner tries later.
                _intervalChecker.setLastEventTime();
                onComplete(CaldenResponseStatus.RequestLimitExceeded, "");
            }
            else if (response.Status is CaldenResponseStatus.ServerError or CaldenResponseStatus.AuthenticationError) onComplete(response.Status, "");
            else Finish(account, response, sent, onComplete);
        });
    }

    /// <summary>Remembers what goes out until an answer comes.</summary>
    private void Mark(JsonMap sent, IEnumerable<Account> accounts)
    {
        // Marks sort by their time; the "t" makes them count as later than the random ones of earlier versions.
        string mark = $"t{Guid.CreateVersion7():N}";
        _sent.Add(accounts, mark, JsonText.Write(sent));
        sent[MarksKey] = _marks.Prepend(mark).ToList();
    }

    private static T Copy(JsonMap record)
    {
        var copy = new T();
        ObjectParser.setObjectFieldsFromJsonDictionary(copy, (JsonMap)JsonText.Parse(JsonText.Write(record))!);
        return copy;
    }

    /// <summary>
    /// Adds marks, and drops the oldest of too many. If newer ones could go, computers that know different marks would
    /// send each other the old ones again and again, until the latest are lost.
    /// </summary>
    private void AddMarks(List<string> marks) => _marks = [.. marks.Union(_marks).OrderDescending(StringComparer.Ordinal).Take(MostMarks)];

    private static List<string> ReadMarks(JsonMap record) => [.. (record.GetList(MarksKey) ?? []).OfType<string>()];

    private static JsonMap Describe(Account account, T data, long changeNumber, bool? isDeletion)
    {
        var description = new JsonMap
        {
            ["account"] = account.Id,
            ["bucket"] = data.getServerBucket(),
            ["cn"] = Math.Max(0, changeNumber),
            ["idtype"] = account.AccountType,
            ["access"] = account.Token,
        };
        if (isDeletion is not null) description["delete"] = isDeletion;
        return description;
    }

    private string LastSavePathOf(string accountType) => Path.Combine(_folder, typeof(T).Name + accountType + "lastsave.txt");

    private void ReadLastSave(string accountType)
    {
        string path = LastSavePathOf(accountType);
        try
        {
            if (!JsonText.TryParseMap(SafeFile.Read(path), out JsonMap? map)) return;
            AddMarks(ReadMarks(map));
            _lastSaves[accountType] = Copy(map);
        }
        catch (Exception exception)
        {
            // The next merge has to do without the last save.
            ZDebug.LogWarning($"{path} is passed over: {exception.Message}");
        }
    }
}
