using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Zonkle.Engine.Assets;

/// <summary>Readers generated at build time: the atlas is read at every start, where reflection would be felt.</summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull)]
[JsonSerializable(typeof(AtlasFile))]
[JsonSerializable(typeof(FontFile))]
internal sealed partial class AssetJson : JsonSerializerContext
{
    internal static T Read<T>(Stream json, JsonTypeInfo<T> type) =>
        JsonSerializer.Deserialize(json, type) ?? throw new InvalidDataException($"The file holds no {typeof(T).Name}.");

    internal static void Write<T>(Stream json, T file, JsonTypeInfo<T> type) => JsonSerializer.Serialize(json, file, type);
}
