/*
 * Turns the command line into one object that the rest of the program reads. Parse walks the
 * arguments once from left to right: help and links stand alone, while every other option takes
 * the argument after it as its value. Number and Numbers check the numeric values except the seed.
 * A repeated option overwrites its earlier value, but touches, back presses and screenshots gather
 * in lists. Any mistake ends the parse with a FormatException, whose message Program prints above
 * the help text.
 */
using System.Globalization;
using System.Numerics;

namespace Zonkle.Desktop;

/// <summary>What the program was asked for on its command line.</summary>
internal sealed record Options
{
    public const string Help = """
        usage: zonkle [OPTION ...] [LINK]

          LINK                  a link like reduzir://facebook; a game that runs already follows it
          --scene NAME          start with a scene or level of the content folder, or with one dialog
                                of its templates, like dialogs/settings
          --seed N              draw the same random numbers each time, on the same day
          --data DIR            keep saves and settings here
          --size WxH            size of the window in pixels, like 540x960
          --speed N             let time run N times as fast
          --click X,Y@SECONDS   press and release there (several allowed); in pixels of the
                                1080 x 1920 screen from its upper left, whatever the window's size
          --drag X,Y,X,Y@SECONDS
                                press at the first point, move to the second and let go (several allowed)
          --back SECONDS        press Escape (several allowed)
          --screenshot FILE --at SECONDS
                                save a PNG of the window at that time (several allowed)
          --record-sound FILE   write what sounds to a WAV file instead of playing it, and a list of it
                                to a text file beside it; works without a sound device
          --quit-after SECONDS  end by itself
          --help                show this text
        """;

    public string? Scene { get; private set; }

    /// <summary>
    /// Null lets GameWindow seed the engine from the tick count; with a number the engine's clock
    /// follows the seed too.
    /// </summary>
    public int? Seed { get; private set; }

    public string DataFolder { get; private set; } = Engine.Files.DataFolder.OfUser();

    public (int Width, int Height)? Size { get; private set; }

    /// <summary>
    /// GameWindow divides its waiting time by this, so Parse lets no 0 through.
    /// </summary>
    public float Speed { get; private set; } = 1f;

    /// <summary>
    /// Counted on the game's clock. The end still waits for screenshots that are due later, and
    /// message boxes stay closed in such a run. By itself it doesn't make the run scripted.
    /// </summary>
    public float? QuitAfter { get; private set; }

    /// <summary>
    /// When set, GameWindow neither prepares nor starts the sound device.
    /// </summary>
    public string? RecordSound { get; private set; }

    public bool WantsHelp { get; private set; }

    /// <summary>The link that the system opened with this program.</summary>
    public string? Link { get; private set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>When the back key is pressed.</summary>
    public List<float> Backs { get; } = [];

    public List<Screenshot> Screenshots { get; } = [];

    /// <summary>The command line plays the game, perhaps with nobody at the window.</summary>
    public bool IsScripted => Touches.Count + Backs.Count + Screenshots.Count > 0;

    /// <summary>Reads the arguments; a mistake is told as a <see cref="FormatException"/>.</summary>
    public static Options Parse(ReadOnlySpan<string> arguments)
    {
        var options = new Options();
        for (int i = 0; i < arguments.Length; i++)
        {
            string name = arguments[i];
            if (name is "--help" or "-h")
            {
                // The loop goes on, so a mistake further along is still reported instead of the
                // help.
                options.WantsHelp = true;
                continue;
            }
            if (name.Contains("://"))
            {
                options.Link = name;
                continue;
            }
            // An unknown word at the very end fails here too, before the switch could name it,
            // hence the double wording.
            if (i + 1 >= arguments.Length) throw new FormatException($"{name}: not an option, or its value is missing.");
            // Stepping past the value keeps it from being read as an option or link, even if it
            // contains "://".
            string value = arguments[++i];
            switch (name)
            {
                case "--scene": options.Scene = value; break;
                case "--seed":
                    options.Seed = int.TryParse(value, CultureInfo.InvariantCulture, out int seed) ? seed : throw new FormatException($"{name}: '{value}' is no whole number.");
                    break;
                case "--data": options.DataFolder = Path.GetFullPath(value); break;
                case "--size":
                    float[] size = Numbers(name, value, 'x');
                    // With both sides at least 1, cutting off the fraction below can't give 0:
                    // 540.9x960 becomes 540 by 960.
                    if (size.Min() < 1f) throw new FormatException($"{name}: there is no window of {value}.");
                    options.Size = ((int)size[0], (int)size[1]);
                    break;
                case "--speed":
                    options.Speed = Number(name, value);
                    if (options.Speed is 0f or > 1000f) throw new FormatException($"{name}: time can't run {value} times as fast.");
                    break;
                case "--record-sound": options.RecordSound = Path.GetFullPath(value); break;
                case "--quit-after": options.QuitAfter = Number(name, value); break;
                case "--click":
                    // Both ends of the touch are the same point, so 540,960@2 presses there from
                    // second 2 to 2.1.
                    float[] click = Numbers(name, value, ',', '@');
                    options.Touches.Add(new Touch(new Vector2(click[0], click[1]), new Vector2(click[0], click[1]), click[2], 0.1f));
                    break;
                case "--drag":
                    // The finger glides for half a second: with 100,200,300,400@2 it is at 200,300
                    // at second 2.25.
                    float[] drag = Numbers(name, value, ',', ',', ',', '@');
                    options.Touches.Add(new Touch(new Vector2(drag[0], drag[1]), new Vector2(drag[2], drag[3]), drag[4], 0.5f));
                    break;
                case "--back": options.Backs.Add(Number(name, value)); break;
                // Taken at second 1 unless --at follows. The full path also gives Script a folder
                // to create when only a bare file name was typed.
                case "--screenshot": options.Screenshots.Add(new Screenshot(Path.GetFullPath(value), 1f)); break;
                // Changes the latest screenshot only, so each --at belongs after its own
                // --screenshot. Without one the guard fails and the next case reports it.
                case "--at" when options.Screenshots.Count > 0:
                    options.Screenshots[^1] = options.Screenshots[^1] with { Seconds = Number(name, value) };
                    break;
                case "--at": throw new FormatException("--at: name the --screenshot first.");
                default: throw new FormatException($"{name}: there is no such option.");
            }
        }
        return options;
    }

    /// <summary>
    /// The invariant culture wants a point for decimals on every system, and "1,5" is refused. NaN
    /// fails the comparison and is refused as well.
    /// </summary>
    private static float Number(string name, string value) =>
        float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && number >= 0f
            ? number
            : throw new FormatException($"{name}: '{value}' is no number of 0 or more.");

    /// <summary>
    /// Splits at any of the separators and expects one part more than there are separators. That is
    /// why --drag lists the comma three times: four separators, five numbers.
    /// </summary>
    private static float[] Numbers(string name, string value, params char[] separators)
    {
        string[] parts = value.Split(separators);
        return parts.Length == separators.Length + 1
            ? [.. parts.Select(part => Number(name, part))]
            : throw new FormatException($"{name}: '{value}' is not written as --help shows it.");
    }

    /// <summary>A press on a screen of 1080 x 1920, y down: from one point to another in so many seconds.</summary>
    public readonly record struct Touch(Vector2 From, Vector2 To, float Seconds, float Length);

    public readonly record struct Screenshot(string File, float Seconds);
}
