/*
 * Counts accepted messages by type and friend, and turns the counters into XML text and back.
 * MessageLimitManager keeps one tracker for what was really accepted, and fills a second one
 * through CopyData to try out what it could offer. It calls CheckForReset before it relies on the
 * counts, because nothing here drops old ones by itself. Read builds a tracker from the text that
 * Write makes, and throws rather than return half of the counters.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using static Zonkle.Services.MessageData;

namespace Zonkle.Screens.Messages;

/// <summary>How many messages of each type the player accepted from each friend since the counters began.</summary>
public sealed class MessageCountTracker(DateTime? lastResetTime = null)
{
    private const int LongestFile = 1_000_000;

    /// <summary>
    /// A text with a DTD, or with more than LongestFile characters, ends in an XmlException while
    /// it is loaded.
    /// </summary>
    private static readonly XmlReaderSettings Settings = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null, MaxCharactersInDocument = LongestFile };

    private readonly OrderedDictionary<(RequestType Type, string FriendID), int> _accepted = [];

    /// <summary>Null when it can't be read.</summary>
    private DateTime? _lastResetTime = lastResetTime;

    public void CopyData(MessageCountTracker other)
    {
        _lastResetTime = other._lastResetTime;
        _accepted.Clear();
        // The entries are copied one by one, so counting on in this tracker leaves the other as it
        // was.
        foreach ((var key, int count) in other._accepted) _accepted.Add(key, count);
    }

    /// <summary>Gifts, or answered requests.</summary>
    public int GetTotalAccepted(bool grants) => _accepted.Where(entry => MessageManager.IsMessageGrant(entry.Key.Type) == grants).Sum(static entry => entry.Value);

    public int GetAcceptedMessageCount(RequestType type, string friendID) => _accepted.TryGetValue((type, friendID), out int count) ? count : 0;

    public void IncrementMessageCount(RequestType type, string friendID) => _accepted[(type, friendID)] = GetAcceptedMessageCount(type, friendID) + 1;

    /// <summary>Starts over when the period has passed. One that begins in the far future was written by a wrong clock.</summary>
    public bool CheckForReset(DateTime now, TimeSpan period)
    {
        // Duration drops the sign, so a start in the future counts by its distance too. With a
        // period of 24 hours, a start 23 hours ago or 2 hours ahead keeps the counters; 25 hours
        // ago or 30 hours ahead clears them. A null start clears them as well.
        if (_lastResetTime is { } last && (now - last).Duration() <= period) return false;
        _lastResetTime = now;
        _accepted.Clear();
        return true;
    }

    // The file

    /// <exception cref="XmlException">The text is no XML.</exception>
    /// <exception cref="FormatException">It holds something else than counters.</exception>
    public static MessageCountTracker Read(string text)
    {
        using var reader = XmlReader.Create(new StringReader(text), Settings);
        XElement root = XDocument.Load(reader).Root!;
        // An unreadable time doesn't spoil the file: the counters are loaded, but the next
        // CheckForReset clears them.
        var tracker = new MessageCountTracker(SavedTime.TryReadUtc(root.Attribute("lastResetTimeString")?.Value, out DateTime time) ? time : null);
        tracker.SyncData(root.Elements("DataList").Elements("DataEntry"));
        return tracker;
    }

    private void SyncData(IEnumerable<XElement> serializableData)
    {
        foreach (XElement entry in serializableData)
        {
            string name = entry.Attribute("requestTypeString")?.Value ?? "", friendID = entry.Attribute("friendID")?.Value ?? "";
            // Enum.Parse alone would also take numbers and lists with commas; only the exact names
            // are let through.
            if (!Enum.GetNames<RequestType>().Contains(name)) throw new FormatException($"'{name}' is no kind of message.");
            // Digits only: a sign, a space or a missing value is a FormatException, a number
            // beyond int an OverflowException.
            int count = int.Parse(entry.Attribute("value")?.Value ?? "", NumberStyles.None, CultureInfo.InvariantCulture);
            if (!_accepted.TryAdd((Enum.Parse<RequestType>(name), friendID), count)) throw new FormatException($"{name} of {friendID} is counted twice.");
        }
    }

    public string Write()
    {
        var root = new XElement(
            nameof(MessageCountTracker),
            new XAttribute(XNamespace.Xmlns + "xsi", "http://www.w3.org/2001/XMLSchema-instance"),
            new XAttribute(XNamespace.Xmlns + "xsd", "http://www.w3.org/2001/XMLSchema"),
            new XAttribute("lastResetTimeString", _lastResetTime is { } last ? SavedTime.ToText(last) : ""),
            new XElement("DataList", _accepted.Select(static entry => new XElement(
                "DataEntry", new XAttribute("requestTypeString", entry.Key.Type), new XAttribute("friendID", entry.Key.FriendID), new XAttribute("value", entry.Value)))));
        // XElement writes no XML declaration of its own, so it is put in front here.
        return $"<?xml version=\"1.0\" encoding=\"utf-8\"?>\n{root}\n";
    }
}
