namespace Zonkle.Services.ZibSdk.Json;

/// <summary>Writes itself whole, its key included.</summary>
public interface ISerializableJson
{
    void Write(JsonStringer json, string? key);
}

/// <summary>Writes its members; the braces around them are written for it.</summary>
public interface ISerializableJsonObject
{
    void WriteObject(JsonStringer json);
}
