// Packs content/art and content/fonts into textures: run by the build whenever they or this program change.
using System.Diagnostics;
using SkiaSharp;
using Zonkle.ArtPacker;
using Zonkle.Engine.Assets;

if (args.Length < 2)
{
    Console.Error.WriteLine("usage: Zonkle.ArtPacker ROOT OUTPUT [--sheet FILE.png [PART-OF-NAME]]");
    return 2;
}
var (root, output) = (Path.GetFullPath(args[0]), Path.GetFullPath(args[1]));
var (artDirectory, fontDirectory) = (Path.Combine(root, "content", "art"), Path.Combine(root, "content", "fonts"));

try
{
    // The lock file lies in this directory. Without it, opening the lock would fail with an
    // IOException and be retried for minutes.
    Directory.CreateDirectory(output);
    using (PackingLock.Take(output))
    {
        var watch = Stopwatch.StartNew();
        // Also part of the fonts' stamp below, so a change to the program's sources packs the
        // fonts anew even if no typeface changed.
        var program = InputStamp.OfProgram(root);
        var fonts = Directory.GetFiles(fontDirectory, "*.ttf");
        var packer = new AtlasPacker(artDirectory, output, fonts, program);
        var atlas = packer.Pack();
        using (var file = File.Create(Path.Combine(output, AtlasFile.FileName))) atlas.Write(file);
        // The function runs only if no readable record with this stamp and all its pictures is
        // there; otherwise the fonts come from an earlier build.
        var text = PackedPart<FontFile>.Get(output, "fonts", InputStamp.Of([program, InputStamp.OfFiles(fonts)]), () =>
        {
            var packed = new FontPacker(fontDirectory, output).Pack();
            return (packed, packed.Pages.Select(p => p.File));
        }).Content;
        using (var file = File.Create(Path.Combine(output, FontFile.FileName))) text.Write(file);
        var pages = atlas.Pages.SelectMany(p => new[] { p.File, p.SmallFile }).Concat(text.Pages.Select(p => p.File)).ToHashSet();
        // Pages no longer in use go, such as fonts-1.png once the fonts fit on one page. Outside
        // the lock this could delete what another build has just written.
        foreach (var old in Directory.GetFiles(output, "*.png")) if (!pages.Contains(Path.GetFileName(old))) File.Delete(old);
        if (packer.DrawnPages > 0) Console.WriteLine($"Packed {packer.DrawnPages} of {atlas.Pages.Length} pages with {atlas.Sprites.Count} sprites in {watch.Elapsed.TotalSeconds:0.0} s.");
    }
    if (Array.IndexOf(args, "--sheet") is > 0 and var at && at + 1 < args.Length)
    {
        using var file = File.OpenRead(Path.Combine(output, AtlasFile.FileName));
        using var typeface = SKTypeface.FromFile(Path.Combine(fontDirectory, "Fredoka-600.ttf"));
        ContactSheet.Write(args[at + 1], AtlasFile.Read(file), output, typeface, args.Length > at + 2 ? args[at + 2] : "");
    }
    return 0;
}
catch (ArtException mistake)
{
    // The form in which a build lists errors.
    Console.Error.WriteLine($"content/art: error ART1: {mistake.Message}");
    // Only mistakes in the art end here, with exit code 1; other exceptions go up with their stack
    // trace.
    return 1;
}
