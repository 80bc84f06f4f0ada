using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zonkle.Progress.Levels.Bundles;

/// <summary>What a bundle brings: levels for the list, and perhaps a piece of the map.</summary>
public sealed record BundleManifest
{
    /// <summary>A manifest may hold entries for later versions of the game that this one doesn't know.</summary>
    private static readonly JsonSerializerOptions Options = new(LevelList.Options) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Skip, RespectNullableAnnotations = true };

    /// <summary>The scene that is added to the map; "" for none.</summary>
    public string metamapScene { get; init; } = "";

    /// <summary>The listed level after which those of the bundle stand.</summary>
    public string insertLevelsAfter { get; init; } = "";

    public List<LevelInfo> levelNames { get; init; } = [];

    /// <exception cref="JsonException">It isn't a manifest.</exception>
    public static BundleManifest Read(string text)
    {
        BundleManifest manifest = JsonSerializer.Deserialize<BundleManifest>(text, Options) ?? throw new JsonException("It is empty.");
        // A scene's name is also its path, and these names come from outside the game.
        if (manifest.levelNames.Exists(static level => level?.sceneName.All(char.IsAsciiLetterOrDigit) != true)) throw new JsonException("A level in it has no proper name.");
        return manifest;
    }
}
