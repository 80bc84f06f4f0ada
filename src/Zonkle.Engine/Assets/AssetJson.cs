/*
 * Converts the atlas and font files to and from JSON with generated metadata, which AtlasFile and
 * FontFile pass to Read and Write; malformed JSON reaches their callers as a ContentException.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Zonkle.Engine.Content;

namespace Zonkle.Engine.Assets;

/// <summary>Readers generated at build time: the atlas is read at every start, where reflection would be felt.</summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull)]
[JsonSerializable(typeof(AtlasFile))]
[JsonSerializable(typeof(FontFile))]
internal sealed partial class AssetJson : JsonSerializerContext
{
    internal static T Read<T>(Stream json, JsonTypeInfo<T> type)
    {
        try
        {
            // Null comes only from a file holding the JSON literal null; a stream without any
            // bytes throws JsonException instead and lands in the catch.
            return JsonSerializer.Deserialize(json, type) ?? throw new ContentException(typeof(T).Name, "top", "the file is empty");
        }
        catch (JsonException exception)
        {
            // Path points at the failing element, such as $.pages[0].width, but may be null.
            // Stream errors pass through unwrapped.
            throw new ContentException(typeof(T).Name, exception.Path ?? "top", exception.Message);
        }
    }

    /// <summary>
    /// Null members are left out, so a sprite without Borders gets no "borders" key and reads back
    /// as null.
    /// </summary>
    internal static void Write<T>(Stream json, T file, JsonTypeInfo<T> type) => JsonSerializer.Serialize(json, file, type);
}
