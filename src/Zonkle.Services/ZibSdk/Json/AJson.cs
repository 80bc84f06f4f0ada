using System.Text;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>
/// Reads the replies of the service libraries: strict about their form, which must be one object or array, and
/// lenient about what stands in it.
/// </summary>
public static class AJson
{
    /// <exception cref="ArgumentException">The text is no JSON object or array.</exception>
    public static JsonResult ParseString(string str) => JsonParser.Parse(JsonLexer.ProcessString(str));

    public static JsonResult ParseBuffer(byte[] bytes)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        return ParseBuffer(bytes, 0, bytes.Length);
    }

    public static JsonResult ParseBuffer(byte[] bytes, int index, int count) => ParseString(Encoding.UTF8.GetString(bytes, index, count));

    /// <summary>Reads a stream in memory whole, any other from where it stands.</summary>
    public static JsonResult ParseStream(Stream stream)
    {
        ArgumentNullException.ThrowIfNull(stream);
        if (stream is MemoryStream memory) return ParseBuffer(memory.ToArray());
        using var copy = new MemoryStream();
        stream.CopyTo(copy, 65536);
        return ParseBuffer(copy.ToArray());
    }

    public static JsonResult ParseFile(string fileName)
    {
        using FileStream file = File.OpenRead(fileName);
        return ParseStream(file);
    }

    public static string Type(JsonResult json) => json switch
    {
        { HasValue: false } => "none",
        { IsNull: true } => "null",
        { IsObject: true } => "object",
        { IsArray: true } => "array",
        { IsString: true } => "string",
        { IsNumber: true } => "number",
        _ => "boolean",
    };

    /// <summary>Plain dictionaries, lists, texts, decimals and booleans.</summary>
    public static object? ToObject(JsonResult json)
    {
        if (json.IsObject) return json.AsDictionary().ToDictionary(member => member.Key, member => ToObject(member.Value));
        if (json.IsArray) return json.AsList().Select(ToObject).ToList();
        if (json.IsNumber) return json.AsDecimal();
        if (json.IsBoolean) return json.AsBoolean();
        return json.AsString();
    }
}
