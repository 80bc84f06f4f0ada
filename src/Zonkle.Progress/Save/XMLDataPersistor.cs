/*
 * Reads old save data from an XML file into Data and can delete that file, but refuses to write
 * it. Load doesn't remove anything: Delete is a separate call, to be made once the data is kept
 * elsewhere.
 */
using System.Xml;
using System.Xml.Serialization;
using Zonkle.Engine.Files;

namespace Zonkle.Progress.Save;

/// <summary>The file of the game's first layout: read once, taken over, and removed.</summary>
public sealed class XMLDataPersistor(DataFolder folder) : IDataPersistor
{
    private const int LongestFile = 10_000_000;

    /// <summary>
    /// A document with a DTD, or one longer than LongestFile characters, makes the reader throw,
    /// which Load reports as a failure.
    /// </summary>
    private static readonly XmlReaderSettings Settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        MaxCharactersInDocument = LongestFile,
    };

    public PersistedData? Data { get; private set; }

    private string FilePath => folder.PathOf("persistedData.xml");

    public bool Save() =>
        throw new NotSupportedException("This format for save data is not supported anymore. Please use PersistedDataJson instead");

    public bool Load()
    {
        // Cleared first, so that a failed second load doesn't leave the earlier data behind.
        Data = null;
        if (!File.Exists(FilePath)) return false;
        try
        {
            using XmlReader reader = XmlReader.Create(FilePath, Settings);
            // XmlSerializer wraps most reading errors in an InvalidOperationException, hence that
            // type in the filter below.
            Data = new XmlSerializer(typeof(PersistedData)).Deserialize(reader) as PersistedData;
        }
        catch (Exception exception) when (exception is InvalidOperationException or XmlException or IOException or UnauthorizedAccessException)
        {
            ZDebug.LogError("Failed to load data from " + FilePath);
        }
        return Data is not null;
    }

    public void Delete() => File.Delete(FilePath);
}
