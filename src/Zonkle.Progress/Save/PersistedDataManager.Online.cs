using Zonkle.Progress.Save.Calden;

namespace Zonkle.Progress.Save;

/// <summary>
/// The copy of the save data at the studio's service, for players with several computers. It follows every save of the
/// file as soon as the service allows. Without an address in the settings there is none.
/// </summary>
public sealed partial class PersistedDataManager
{
    private const string ServerKey = "onlineSaveServer";

    private Persistor<PrivatePersistedData>? _privateDataPersistor;
    private Persistor<PublicPersistedData>? _publicDataPersistor;
    private Loader<PrivatePersistedData>? _sanityCheckLoader;

    // An online save runs until both records were answered.
    private bool _inProgressPrivateSync;
    private bool _inProgressPublicSync;

    /// <summary>The last online save got no answer that could be used. Another one goes out with the next change, and when the player leaves.</summary>
    private bool _hasOnlineSaveFailed;

    /// <summary>The service was asked whether the account was deleted on another computer. A save before the answer would bring it back.</summary>
    private bool _isCheckingDeletion;

    /// <summary>Progress from another computer has joined the player's own.</summary>
    public event Action? OnPrivateDataLoaded;

    /// <summary>The service hasn't answered for both records yet.</summary>
    public bool IsSavingOnline => _inProgressPrivateSync || _inProgressPublicSync || _isCheckingDeletion;

    /// <summary>"" when there is no service, or none that may know of the player.</summary>
    public static string GetServerURL() => PlayerConsent.Current.MaySaveOnline ? ServiceSettings.Get(ServerKey) : "";

    /// <summary>Lets the next online save go out at once.</summary>
    public void ClearCaldenThrottles()
    {
        _privateDataPersistor?.ClearInterval();
        _publicDataPersistor?.ClearInterval();
    }

    /// <summary>All accounts that an online save goes to, the social one first.</summary>
    public List<Account> GetOnlineAccounts()
    {
        var accounts = new List<Account>();
        if (ISocialLogin.Current.CurrentAccount is { } account)
        {
            accounts.Add(account);
            SetFBID(account.Id, account.Token);
        }
        accounts.Add(Account.CreateNoAuth(_data.playerID!));
        return accounts;
    }

    /// <summary>The social account that was last logged in, also before the network has answered in this run.</summary>
    public List<Account> GetLoggedInAccounts()
    {
        if (string.IsNullOrEmpty(_data.playerFBID) || string.IsNullOrEmpty(_data.playerFBToken)) return [];
        Account stored = Account.CreateFacebook(_data.playerFBID, _data.playerFBToken);
        if (ISocialLogin.Current.CurrentAccount is not { } current || current == stored) return [stored];
        SetFBID(current.Id, current.Token);
        return [current];
    }

    /// <summary>Remembers who is logged in; null for nobody.</summary>
    public void SetFBID(string? fbid, string? token)
    {
        if (fbid == _data.playerFBID && token == _data.playerFBToken) return;
        OnAccountChanging.Raise(_data.playerFBID ?? "", "");
        (_data.playerFBID, _data.playerFBToken) = (fbid, token);
        Save();
    }

    public void SetAppleID(string appleid)
    {
        if (appleid == _data.appleID) return;
        OnAccountChanging.Raise("", _data.appleID ?? "");
        _data.appleID = appleid;
        Save();
    }

    /// <summary>Gives the name by which the service knows the player's social account, once it has answered; "" for none.</summary>
    public IEnumerator<Wait> GetOnlineMaskedID(Action<string> callback)
    {
        string? maskedId = null;
        AskForMaskedId(found => maskedId = found);
        yield return Wait.Until(() => maskedId is not null);
        callback(maskedId!);
    }

    /// <summary>
    /// Whether the save file and this computer's id can be read. Otherwise the game runs on makeshift data: nothing of
    /// it may reach the service, and nothing that the service has may be lost on it.
    /// </summary>
    private bool IsPlayerKnown => !_jsonPersistor.IsOutOfReach && Host.Data.IsDeviceKnown;

    /// <summary>Starts to use the service as soon as the player is known and has said that he is no child.</summary>
    private void GoOnline()
    {
        if (!PlayerConsent.Current.MaySaveOnline || !IsPlayerKnown) return;
        PlayerConsent.Current.Changed -= GoOnline;
        if (_deletion == Deletion.None) CheckForDeletedAccount();
    }

    private void DoOnlineSave(bool deleteFlag)
    {
        _isServerOld = false;
        if (_deletion != Deletion.None || !ConnectToService()) return;
        if (IsSavingOnline)
        {
            _isServerOld = true;
            return;
        }
        _inProgressPrivateSync = _inProgressPublicSync = true;
        _hasOnlineSaveFailed = false;
        try
        {
            List<Account> accounts = GetOnlineAccounts();
            GatherPersistedData();
            _privateDataPersistor!.saveMultiple(accounts, _data.GetPrivateData(), (status, account) =>
            {
                _inProgressPrivateSync = false;
                OnSaveComplete(status);
                // The account was deleted on another computer. If there is a social one, only that counts.
                if (status == CaldenResponseStatus.DeleteSuccess && account == accounts[0].Id) ResetData([]);
            }, deleteFlag);
            _publicDataPersistor!.saveMultiple(accounts, _data.GetPublicData(), (status, _) =>
            {
                _inProgressPublicSync = false;
                OnSaveComplete(status);
            }, deleteFlag);
        }
        catch (Exception exception)
        {
            // A failed online save must not keep the save file from being written.
            ZDebug.LogError("DoOnlineSave Error : " + exception);
            _inProgressPrivateSync = _inProgressPublicSync = false;
        }
    }

    private void OnSaveComplete(CaldenResponseStatus status)
    {
        switch (status)
        {
            case CaldenResponseStatus.AuthenticationError when ISocialLogin.Current.CurrentAccount is not null:
                ZDebug.LogWarning(">>>>> OnSaveComplete: " + status);
                ISocialLogin.Current.FBLogout();
                Tell("LoggedOutTitle", "LoggedOutText");
                break;
            case CaldenResponseStatus.RequestLimitExceeded or CaldenResponseStatus.DeleteSuccess:
                // Nothing was kept: the save routine asks again until the service allows it.
                _isServerOld = true;
                break;
            case CaldenResponseStatus.ServerError:
                _hasOnlineSaveFailed = true;
                break;
        }
    }

    /// <summary>Asked at the end of the program until it is true. What changed during an online save goes out with another one.</summary>
    private bool HasServerEverything()
    {
        if (IsSavingOnline || _deletion == Deletion.Asked) return false;
        if (_isServerOld) DoOnlineSave(false);
        return !IsSavingOnline;
    }

    /// <summary>
    /// Makes the connection if there is none yet. False when the settings name no service, before the player is known,
    /// and while nothing of him may be kept there. What is there from before can be deleted all the same.
    /// </summary>
    private bool ConnectToService()
    {
        if (!PlayerConsent.Current.MaySaveOnline && !(_deletion == Deletion.Asked && OwnFiles.HasLastSaves(Host.Data))) return false;
        if (_privateDataPersistor is not null) return true;
        if (ServiceSettings.Get(ServerKey) is not { Length: > 0 } address || !IsPlayerKnown) return false;
        var poster = MotraHttpStringPoster.GetInstance();
        _privateDataPersistor = new(poster, Host.Data.Path, address, ResolvePrivateDataCallback, LoadPrivateDataCallback, IsFileKept);
        _publicDataPersistor = new(poster, Host.Data.Path, address, static (_, onServer) => onServer, static _ => { }, IsFileKept);
        _sanityCheckLoader = new(poster, address);
        return true;

        bool IsFileKept() => !_jsonPersistor.HasSaveFailed;
    }

    private PrivatePersistedData? ResolvePrivateDataCallback(PrivatePersistedData last, PrivatePersistedData onServer)
    {
        if (_deletion != Deletion.None) return null;
        GatherPersistedData();
        return PrivatePersistedData.ResolveDataCallback(last, _data.GetPrivateData(), onServer);
    }

    private void LoadPrivateDataCallback(PrivatePersistedData merged)
    {
        int lives = _data.lifeCount;
        (LoadProblem problem, string step) = (LoadProblem.OnlineLoading, "loading");
        try
        {
            _data.LoadPrivateData(merged);
            (problem, step) = (LoadProblem.OnlineMigration, "migrating");
            _data = Migrate(_data);
        }
        catch (Exception exception)
        {
            ZDebug.LogException(exception);
            OnLoadFailed.Raise(problem, merged.schemaVersion);
            ZDebug.LogError($"<PersistedDataManager> Exception encountered while {step} user data");
        }
        CachePersistedData();
        // The hearts, or the wish to be reminded of them, may have changed elsewhere.
        if (_data.lifeCount < lives) LifeManager.instance.OnLivesLost(lives, _data.lifeCount);
        else LifeManager.instance.UpdateLocalNotification();
        _isFileOld = true;
        DoLocalSave(false, false);
        OnPrivateDataLoaded.Raise();
    }

    /// <summary>The service knows nothing of these accounts any more, and neither does this computer.</summary>
    private void StartOver(IEnumerable<Account> deleted)
    {
        _privateDataPersistor?.Forget(deleted);
        _publicDataPersistor?.Forget(deleted);
        DeleteData(false);
    }

    // A deletion on another computer

    /// <summary>
    /// A player who deleted his account elsewhere starts anew here, too, once for each deletion. For everybody else an
    /// online save follows: it brings what he has won elsewhere, and sends what he won here right before the game last
    /// ended.
    /// </summary>
    private void CheckForDeletedAccount()
    {
        if (!ConnectToService()) return;
        List<Account> social = GetLoggedInAccounts();
        if (social.Count == 0)
        {
            _isServerOld = true;
            return;
        }
        // The record under this computer's own id may have been deleted with the account, or not: the service is asked for both.
        Account[] accounts = [.. social, Account.CreateNoAuth(_data.playerID!)];
        _isCheckingDeletion = true;
        _sanityCheckLoader!.load([.. accounts.Select(static account => account.Id)], (CaldenResponseStatus _, Dictionary<string, string> maskedIds) =>
        {
            _isCheckingDeletion = false;
            string maskedId = maskedIds.GetValueOrDefault(social[0].Id, "");
            if (maskedId == "" || maskedId == DeletedAccountInfo.GetLocalMaskedID() || _privateDataPersistor!.IsUnsureOf(social[0]))
            {
                _isServerOld = true;
                return;
            }
            ZDebug.Log("YES DELETE ACCOUNT \t" + maskedId);
            new DeletedAccountInfo(maskedId, 0).WriteDeletedAccountInfo();
            ResetData(accounts.Where(account => maskedIds.GetValueOrDefault(account.Id, "") != ""));
        });
    }

    /// <summary>Gives "" when nobody is or was logged in, and when the service doesn't know.</summary>
    private void AskForMaskedId(Action<string> answered)
    {
        string[] ids = [.. GetLoggedInAccounts().Select(static account => account.Id)];
        if (ids.Length == 0 || !ConnectToService())
        {
            answered("");
            return;
        }
        _sanityCheckLoader!.load(ids, (CaldenResponseStatus _, Dictionary<string, string> maskedIds) =>
            answered(ids.Select(id => maskedIds.GetValueOrDefault(id, "")).FirstOrDefault(static id => id != "", "")));
    }
}
