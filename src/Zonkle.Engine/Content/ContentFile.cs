using System.Text.Json;
using System.Text.Json.Nodes;

namespace Zonkle.Engine.Content;

/// <summary>One parsed JSON file and the name that errors give it.</summary>
public sealed class ContentFile(string name, string path, JsonObject json)
{
    private static readonly JsonDocumentOptions Options = new()
    {
        AllowDuplicateProperties = false,
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    public string Name { get; } = name;

    public string Path { get; } = path;

    public JsonObject Json { get; } = json;

    public static ContentFile Read(string name, string path)
    {
        try
        {
            JsonNode? json = JsonNode.Parse(File.ReadAllText(path), null, Options);
            return new ContentFile(name, path, json as JsonObject ?? throw new ContentException(path, "top", "expected an object { ... }."));
        }
        catch (JsonException exception)
        {
            throw new ContentException(path, $"line {exception.LineNumber + 1}", exception.Message);
        }
    }
}

/// <summary>A scene that was read and prepared but not built yet.</summary>
public sealed record SceneFile(ContentFile File);
