using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save.Calden;

/// <summary>What the service says about one account's record.</summary>
public sealed class PersistorResponse<T> where T : PersistableData, new()
{
    /// <summary>The name by which the service knows the account.</summary>
    public string? maskedId;

    /// <summary>The service's own copy, which is newer than the one that was sent.</summary>
    public T? dto;

    /// <summary>The record's change number from now on.</summary>
    public long cn;

    /// <summary>Seconds to wait before the next save.</summary>
    public long deltaInterval;

    /// <summary>Not 0 when the account's data was deleted.</summary>
    public ulong lastDeletedDate;

    private readonly JsonMap _entry = [];

    public PersistorResponse(object? entry)
    {
        if (entry is not JsonMap map)
        {
            Status = CaldenResponseStatus.ServerError;
            return;
        }
        _entry = map;
        if (map.GetText("rwkError") == "noFbAuth")
        {
            Status = CaldenResponseStatus.AuthenticationError;
            return;
        }
        AccountNumber = map.GetText("account") ?? "";
        ObjectParser.setObjectFieldsFromJsonDictionary(this, map);
        // Without a change number nothing was saved since the deletion.
        bool isGone = lastDeletedDate != 0 && cn == 0;
        Status = dto is not null ? CaldenResponseStatus.NeedsResolve : isGone ? CaldenResponseStatus.DeleteSuccess : CaldenResponseStatus.Success;
    }

    /// <summary>The service's copy as it came.</summary>
    public JsonMap Record => _entry.GetMap("dto") ?? [];

    public string AccountNumber { get; } = "";

    public CaldenResponseStatus Status { get; }

    /// <summary>All that the service said, for the log.</summary>
    public override string ToString() => JsonText.Write(_entry);

    /// <summary>The entries of an answer for several accounts, up to the first that can't be read.</summary>
    public static List<PersistorResponse<T>> ReadAll(string text)
    {
        var responses = new List<PersistorResponse<T>>();
        try
        {
            if (text != "" && JsonText.Parse(text) is List<object?> entries)
                foreach (object? entry in entries) responses.Add(new PersistorResponse<T>(entry));
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or InvalidCastException)
        {
            ZDebug.Log("Calden: error deserializing response" + exception.Message);
        }
        return responses;
    }

    /// <summary>An answer for one account.</summary>
    public static PersistorResponse<T> Read(string text)
    {
        try
        {
            return new PersistorResponse<T>(JsonText.Parse(text));
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or InvalidCastException)
        {
            ZDebug.Log($"<<Calden>> Calden: error deserializing response <<single>>{exception.Message}\n\ncall stack{exception.StackTrace}");
            return new PersistorResponse<T>(null);
        }
    }
}
