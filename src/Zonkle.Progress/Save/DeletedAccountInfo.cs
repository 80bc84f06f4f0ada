using Zonkle.Engine.Files;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save;

/// <summary>Remembers which deletion of the player's account this computer has already followed.</summary>
/// <param name="LastDeltedDate">As the service gave it; 0 when it gave none.</param>
public sealed record DeletedAccountInfo(string MaskedId, ulong LastDeltedDate)
{
    private const string FileName = "deletedAccountInfo.txt";

    private static string FilePath => EngineHost.Current.Data.PathOf(FileName);

    /// <summary>The account's name after that deletion; "" when there was none.</summary>
    public static string GetLocalMaskedID()
    {
        try
        {
            return JsonText.TryParseMap(SafeFile.Read(FilePath), out JsonMap? info) ? info.GetText(nameof(MaskedId)) ?? "" : "";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    public void WriteDeletedAccountInfo()
    {
        try
        {
            SafeFile.Write(FilePath, JsonText.Write(new JsonMap { [nameof(LastDeltedDate)] = LastDeltedDate, [nameof(MaskedId)] = MaskedId }));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError($"Unable to write DeletedAccountinfo to: {FilePath}, error: {exception.Message}");
        }
    }
}
