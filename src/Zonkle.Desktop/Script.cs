using System.Numerics;
using Raylib_cs;
using Zonkle.Desktop.Drawing;
using Zonkle.Engine;
using Zonkle.Engine.Input;

namespace Zonkle.Desktop;

/// <summary>Clicks, keys, pictures and the end that were ordered on the command line, each at its time of the game's own clock.</summary>
internal sealed class Script(Options options, EngineHost host)
{
    /// <summary>Keeps clear of the fingers that the window itself reports.</summary>
    private const int Finger = 9;

    /// <summary>The finger is seen this long after it has lifted.</summary>
    private const float LiftSeconds = 0.1f;

    private readonly InputState input = host.Service<InputState>();
    private readonly List<Options.Screenshot> pictures = [.. options.Screenshots.OrderBy(static picture => picture.Seconds)];
    private readonly Queue<float> backs = new(options.Backs.Order());
    private bool pressing;

    public bool IsOver => options.QuitAfter is { } end && host.Clock.RealTime >= end && pictures.Count == 0;

    public bool WantsPicture => pictures.Count > 0 && host.Clock.RealTime >= pictures[0].Seconds;

    public void PressButtons()
    {
        double now = host.Clock.RealTime;
        bool wasPressing = pressing;
        pressing = false;
        foreach (Options.Touch touch in options.Touches)
        {
            double held = now - touch.Seconds;
            if (held < 0 || held >= touch.Length + LiftSeconds) continue;
            pressing = held < touch.Length;
            Vector2 place = Vector2.Lerp(touch.From, touch.To, MathF.Min((float)held / touch.Length, 1f));
            if (pressing || wasPressing) input.SetPointer(Finger, ToPixels(place), pressing);
        }
        if (!backs.TryPeek(out float back) || now < back) return;
        backs.Dequeue();
        input.PressBack();
    }

    public unsafe void TakePictures(RaylibDisplay display)
    {
        while (WantsPicture)
        {
            string file = pictures[0].File;
            pictures.RemoveAt(0);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            var image = new Image
            {
                Data = Rlgl.ReadScreenPixels(display.Width, display.Height),
                Width = display.Width,
                Height = display.Height,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            };
            bool saved = Raylib.ExportImage(image, file);
            Raylib.UnloadImage(image);
            if (!saved) throw new IOException($"'{file}' could not be written.");
        }
    }

    /// <summary>The screen of 1080 x 1920 lies in the middle of the window, as large as fits.</summary>
    private Vector2 ToPixels(Vector2 point)
    {
        var window = new Vector2(host.Display.Width, host.Display.Height);
        Vector2 offset = (point - new Vector2(540f, 960f)) * host.Display.PixelScale;
        return window * 0.5f + offset with { Y = -offset.Y };
    }
}
