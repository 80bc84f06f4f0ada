using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zonkle.ArtPacker;

/// <summary>Which group of which drawing becomes which sprite: content/art/sprites.json and the tables that lie beside single drawings, NAME.sprites.json.</summary>
internal sealed record SpriteTable(SpriteSheet[] Sheets)
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    public static SpriteTable ReadAll(string artDirectory) =>
        new([.. Directory.GetFiles(artDirectory, "*sprites.json").Order(StringComparer.Ordinal).SelectMany(file => Read(file).Sheets).SelectMany(s => Expand(s, artDirectory))]);

    /// <summary>A sheet whose file has a star stands for many drawings: in its other names the star becomes what it stood for.</summary>
    private static IEnumerable<SpriteSheet> Expand(SpriteSheet sheet, string artDirectory)
    {
        if (sheet.File.IndexOf('*') is not (>= 0 and var star)) return [sheet];
        var tail = sheet.File.Length - star - 1;
        return Directory.GetFiles(artDirectory, sheet.File).Order(StringComparer.Ordinal).Select(path =>
        {
            var file = Path.GetRelativePath(artDirectory, path).Replace('\\', '/');
            var part = file[star..^tail];
            return sheet with
            {
                File = file,
                Page = sheet.Page.Replace("*", part),
                Sprites = sheet.Sprites.ToDictionary(s => s.Key.Replace("*", part), s => s.Value with { Group = s.Value.Group?.Replace("*", part) }),
            };
        });
    }

    private static SpriteTable Read(string file)
    {
        using var stream = File.OpenRead(file);
        return JsonSerializer.Deserialize<SpriteTable>(stream, Options) ?? throw new ArtException($"{file} is empty.");
    }
}

/// <summary>One SVG file, or several ("sceneries/harbour-*.svg"). Sprites with the same <see cref="Page"/> name share textures, so that they draw together.</summary>
internal sealed record SpriteSheet(string File, string Page, Dictionary<string, SpriteEntry> Sprites)
{
    /// <summary>Design pixels for each unit of the drawing.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Texels for each unit of the drawing. 4/3 is sharp where the sprite is shown at its drawn size in a 1440 x 2560 window.</summary>
    public float Density { get; init; } = 4 / 3f;
}

internal sealed record SpriteEntry
{
    /// <summary>The group's id; the sprite's own name if it isn't given.</summary>
    public string? Group { get; init; }

    /// <summary>Point of the drawing that the sprite is placed and turned by; the group's data-joint, or its origin, if it isn't given.</summary>
    public float[]? Pivot { get; init; }

    /// <summary>[x, y, width, height] of the sprite for layout; what is drawn may stick out of it (a shadow) or leave room.</summary>
    public float[]? Box { get; init; }

    /// <summary>[x, y, width, height]: exactly this piece of the drawing, margins included. For sprites that are tiled or laid over a mesh.</summary>
    public float[]? Crop { get; init; }

    /// <summary>
    /// [x, y, width, height]: only what lies in this piece of the drawing. Pieces side by side fit together; one without
    /// anything in it makes no sprite.
    /// </summary>
    public float[]? Cut { get; init; }

    /// <summary>[left, top, right, bottom] of <see cref="Box"/> that keep their size when the sprite is stretched.</summary>
    public float[]? Borders { get; init; }

    public float? Density { get; init; }

    /// <summary>Gives the sprite a texture of its own without any margin, which may repeat or scroll without end.</summary>
    public bool Repeat { get; init; }

    /// <summary>Texts in the pictures are samples and left out, since texts are drawn live; true keeps those that are part of the drawing.</summary>
    public bool Text { get; init; }
}

/// <summary>A mistake in the art or its table, told without a stack trace.</summary>
internal sealed class ArtException(string message) : Exception(message);
