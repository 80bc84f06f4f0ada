using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;
using Svg.Skia.TypefaceProviders;

namespace Zonkle.ArtPacker;

/// <summary>An SVG file whose groups can be drawn one by one, each in its own coordinates.</summary>
internal sealed partial class Drawing
{
    /// <summary>Groups may reach this far from their origin.</summary>
    public const int Reach = 4096;

    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";
    private static readonly XNamespace XLink = "http://www.w3.org/1999/xlink";

    private readonly string _file;
    private readonly Dictionary<string, XElement> _byId = [];
    private readonly CustomTypefaceProvider[] _fonts;
    private readonly ConcurrentDictionary<(string Id, bool WithText), Lazy<SKSvg>> _pictures = [];

    public Drawing(string file, CustomTypefaceProvider[] fonts)
    {
        _file = file;
        _fonts = fonts;
        foreach (var element in XDocument.Load(file).Descendants())
            if (element.Attribute("id")?.Value is { } id && !_byId.TryAdd(id, element))
                throw new ArtException($"{Path.GetFileName(file)}: two elements have the id \"{id}\".");
    }

    /// <summary>
    /// The picture of one group, shifted by <see cref="Reach"/> both ways. Transforms on and around the group only
    /// arrange the sheet and are left out.
    /// </summary>
    public SKPicture Draw(string id, bool withText) => _pictures.GetOrAdd((id, withText), key => new(() => Record(key.Id, key.WithText))).Value.Picture!;

    private SKSvg Record(string id, bool withText)
    {
        var group = new XElement(Find(id));
        group.Attribute("transform")?.Remove();
        group.Attribute("display")?.Remove();
        if (!withText) group.Descendants(Svg + "text").Remove();

        var needed = new Dictionary<string, XElement>();
        Collect(group, needed);
        if (!withText) foreach (var part in needed.Values) part.Descendants(Svg + "text").Remove();

        var root = new XElement(Svg + "svg",
            new XAttribute(XNamespace.Xmlns + "xlink", XLink),
            new XAttribute("width", 2 * Reach), new XAttribute("height", 2 * Reach),
            new XAttribute("viewBox", $"{-Reach} {-Reach} {2 * Reach} {2 * Reach}"),
            new XElement(Svg + "defs", needed.Values), group);

        var svg = new SKSvg();
        if (withText) foreach (var font in _fonts) svg.Settings.TypefaceProviders!.Insert(0, font);
        if (svg.FromSvg(root.ToString(SaveOptions.DisableFormatting)) is null)
            throw new ArtException($"{Path.GetFileName(_file)}: the group \"{id}\" cannot be drawn.");
        return svg;
    }

    /// <summary>The point a movable part turns about, as the drawing itself tells it.</summary>
    public SKPoint Joint(string id)
    {
        if (Find(id).Attribute("data-joint")?.Value.Split(' ') is not { Length: 2 } joint) return default;
        return new(float.Parse(joint[0], CultureInfo.InvariantCulture), float.Parse(joint[1], CultureInfo.InvariantCulture));
    }

    private XElement Find(string id) =>
        _byId.GetValueOrDefault(id) ?? throw new ArtException($"{Path.GetFileName(_file)}: no element has the id \"{id}\".");

    /// <summary>Clip paths and shared shapes that the element refers to, and what those refer to.</summary>
    private void Collect(XElement element, Dictionary<string, XElement> needed)
    {
        foreach (var attribute in element.DescendantsAndSelf().Attributes())
        {
            var id = attribute.Name.LocalName == "href" ? attribute.Value.TrimStart('#') : Reference().Match(attribute.Value).Groups[1].Value;
            if (id.Length == 0 || needed.ContainsKey(id)) continue;
            var part = new XElement(Find(id));
            needed.Add(id, part);
            Collect(part, needed);
        }
    }

    [GeneratedRegex(@"url\(#([^)]+)\)")]
    private static partial Regex Reference();
}
