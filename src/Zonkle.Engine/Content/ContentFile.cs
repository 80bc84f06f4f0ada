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

    public static ContentFile Read(string name, string path) => Parse(name, path, File.ReadAllText(path));

    /// <param name="name">What the game calls it.</param>
    /// <param name="path">Where the text comes from.</param>
    /// <param name="text">The JSON.</param>
    public static ContentFile Parse(string name, string path, string text)
    {
        try
        {
            JsonNode? json = JsonNode.Parse(text, null, Options);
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
