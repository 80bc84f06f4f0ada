using Zonkle.Progress.Save.Calden;

namespace Zonkle.Progress.Save;

/// <summary>
/// The end of an account: the service deletes both of its records, and only then does this computer forget the player.
/// Until the program ends nothing of him is kept or sent any more.
/// </summary>
public sealed partial class PersistedDataManager
{
    private enum Deletion
    {
        None,

        /// <summary>The service was asked. A save after the request would bring everything back.</summary>
        Asked,

        Done,
    }

    private Deletion _deletion;

    /// <summary>The account is gone, or still there; the text tells when, or what went wrong.</summary>
    public static event Action<bool, string>? OnDeleteComplete
    {
        add => DeleteCompleted.Value += value;
        remove => DeleteCompleted.Value -= value;
    }

    private static PerHost<Action<bool, string>?> DeleteCompleted { get; } = new();

    /// <summary>Asks the service to delete everything of the player; <see cref="OnDeleteComplete"/> tells the end.</summary>
    public void DoOnlineDelete()
    {
        if (_deletion is Deletion.Asked or Deletion.Done) return;
        _deletion = Deletion.Asked;
        if (!ConnectToService())
        {
            // Without a service only this computer has anything of the player. While it can't read his data, it doesn't know who he is.
            Host.Post(() => EndDeletion([(IsPlayerKnown ? CaldenResponseStatus.DeleteSuccess : CaldenResponseStatus.ServerError, "")]));
            return;
        }
        // A save that is still under way would store the change number of a record that no longer exists.
        this.InvokeWhenConditionIsTrue(Send, () => !IsSavingOnline);

        void Send()
        {
            List<Account> accounts = GetOnlineAccounts();
            GatherPersistedData();
            var answers = new List<(CaldenResponseStatus Status, string Text)>();
            _privateDataPersistor!.saveMultiple(accounts, _data.GetPrivateData(), OnAnswered, deleteFlag: true);
            _publicDataPersistor!.saveMultiple(accounts, _data.GetPublicData(), OnAnswered, deleteFlag: true);

            void OnAnswered(CaldenResponseStatus status, string text)
            {
                answers.Add((status, text));
                if (answers.Count == 2) EndDeletion(answers);
            }
        }
    }

    /// <summary>Closes the game for good: whoever starts it next is new.</summary>
    public void ClearAppData() => Host.Quit();

    private void EndDeletion(List<(CaldenResponseStatus Status, string Text)> answers)
    {
        // Anything but a success is a failure: the player goes on as he was, and what he has is sent again.
        int failed = answers.FindIndex(static answer => answer.Status != CaldenResponseStatus.DeleteSuccess);
        if (failed >= 0)
        {
            _deletion = Deletion.None;
            _isServerOld = true;
            DeleteCompleted.Value.Raise(false, answers[failed].Status == CaldenResponseStatus.DeleteFailure ? answers[failed].Text : "Server Error");
            return;
        }
        _deletion = Deletion.Done;
        DeletePlatform_AllRegistryEntry();
        SetupNewPersistedData(false);
        OwnFiles.Erase(Host.Data, isLast: false);
        Host.Ended += () => OwnFiles.Erase(Host.Data, isLast: true);
        DeleteCompleted.Value.Raise(true, answers[0].Text);
    }
}
